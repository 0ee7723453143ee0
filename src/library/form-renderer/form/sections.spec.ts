import { Definition, Field, FieldType, FormStyle } from '@sdk';
import { page } from 'vitest/browser';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { showForm } from '../testing/show-form';

const text = (label: string): Field => ({ type: FieldType.Text, identifier: label, label });

/** The first section is filled in at the start, the second by the boss once it is sent. */
const twoStages = (first: Partial<Field> = {}): Definition => ({
  identifier: 'visit',
  settings: { isNavigationEnabled: true },
  fields: [
    {
      type: FieldType.Section,
      label: 'Work',
      transitions: [{ source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' }],
      fields: [text('task'), { type: FieldType.Group, label: 'Details', fields: [text('detail')] }],
      ...first,
    },
    {
      type: FieldType.Section,
      label: 'Review',
      role: 'Boss',
      transitions: [{ source: 'Sent', target: 'Done', action: 'Close', actionLabel: 'Close' }],
      fields: [text('verdict')],
    },
  ],
});

const sent = () => ({ task: 'Dig', _state: 'Sent', _history: [{ state: 'Start', action: 'Send' }] });
const withStyle = (formStyle: FormStyle) => [{ provide: ThemeProvider, useValue: { theme: { formStyle } } }];

describe('A section', () => {
  const field = (name: string) => page.getByRole('textbox', { name });
  const button = (name: string) => page.getByRole('button', { name });
  const header = (name: string) => page.getByRole('banner').filter({ hasText: name });

  it('that is left reads as a summary', async () => {
    await showForm(twoStages(), { record: sent(), roles: ['Boss'] });
    await expect.element(page.getByRole('definition').filter({ hasText: 'Dig' })).toBeVisible();
    await expect.element(field('task')).not.toBeInTheDocument();
    await expect.element(field('verdict')).toBeEnabled();
  });

  it('that is left keeps its fields, disabled, in the full style', async () => {
    const providers = withStyle(FormStyle.FullForm);
    await showForm(twoStages(), { record: sent(), roles: ['Boss'], providers });
    await expect.element(field('task')).toBeDisabled();
    await expect.element(field('task')).toHaveValue('Dig');
  });

  it('of others does not show before its time, and cannot be filled in then', async () => {
    await showForm(twoStages(), { roles: ['Clerk'] });
    await expect.element(field('task')).toBeEnabled();
    await expect.element(page.getByText('Review')).not.toBeInTheDocument();
    await showForm(twoStages(), { record: sent(), roles: ['Clerk'] });
    await expect.element(page.getByRole('heading', { name: 'Review' })).not.toBeInTheDocument();
  });

  it.each<[string, Partial<Field>, boolean]>([
    ['without a template', {}, true],
    ['with one', { templateConfig: {} }, false],
    ['that asks for it', { templateConfig: { expandWhenInactive: true } }, true],
  ])('that is left starts open or closed: %s', async (_, first, isOpen) => {
    await showForm(twoStages(first), { record: sent(), roles: ['Boss'] });
    const toggle = header('Work').getByRole('button');
    await expect.element(toggle).toHaveAttribute('aria-expanded', String(isOpen));
  });

  it('opens when the user goes to it, or to a group right inside', async () => {
    await page.viewport(1200, 800);
    onTestFinished(() => page.viewport(414, 896));
    await showForm(twoStages({ templateConfig: {} }), { record: sent(), roles: ['Boss'] });
    const toggle = header('Work').getByRole('button');
    await button('Review').click();
    await expect.element(toggle).toHaveAttribute('aria-expanded', 'false');
    await button('Details').click();
    await expect.element(toggle).toHaveAttribute('aria-expanded', 'true');
  });
});
