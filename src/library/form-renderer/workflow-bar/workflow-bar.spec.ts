/*
 * Tests the bar of form actions in a real browser, on forms that showForm renders and that press
 * and write operate. The cases cover whose buttons appear, which error is named and when, and how
 * the bar floats over a long form on small viewports. Results are read from the page or from the
 * host's arrays of submissions and cancels.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Definition, Field, FieldTemplate, FieldType } from '@sdk';
import { page } from 'vitest/browser';
import { press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const name = { type: FieldType.Text, identifier: 'name', label: 'Name', isRequired: true };
/**
 * A form with sections drops the "Save" button but keeps "Leave", as the tests on the long form
 * show.
 */
const config = { optionalCancelButtonLabel: 'Leave', optionalSubmitButtonLabel: 'Save' };

/** Handing over is always at hand; sending and closing are not. */
const long: Definition = {
  identifier: 'visit',
  fields: [
    {
      type: FieldType.Section,
      label: 'Work',
      transitions: [
        { source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' },
        {
          ...{ source: 'Start', target: 'Over', action: 'Hand over', actionLabel: 'Hand over' },
          hasPersistentVisibility: true,
        },
        { source: 'Over', target: 'Done', action: 'Close', actionLabel: 'Close' },
      ],
      fields: Array.from({ length: 30 }, (_, index) => ({
        type: FieldType.Text,
        identifier: `text${index}`,
      })),
    },
  ],
};

describe('The actions of a form', () => {
  const button = (label: string) => page.getByRole('button', { name: label });

  it('are those of its host where it has no sections', async () => {
    const { page: host } = await showForm({ identifier: 'note', fields: [name] }, { config });
    await press('Save');
    expect(host.submissions).toEqual([]);
    // No translations are loaded, so messages appear as their keys.
    await expect.element(page.getByText('validator_value_required')).toBeVisible();
    await write('Name', 'Ann');
    await press('Save');
    const [{ data }] = host.submissions;
    // The submission carries data that equals the host's record but is another object.
    expect([data === host.record(), data]).toEqual([false, host.record()]);
    await press('Leave');
    expect(host.cancels).toHaveLength(1);
  });

  it('are those of the workflow where it has some', async () => {
    await showForm([name], { config });
    // Waiting for "Send" comes first: before the form is rendered, the absence of "Save" would
    // prove nothing.
    await expect.element(button('Send')).toBeVisible();
    await expect.element(button('Save')).not.toBeInTheDocument();
  });

  it('say nothing of errors while a draft is on its way', async () => {
    const send = { source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' };
    // With validate: false the draft goes through although the required name is still empty.
    const draft = { ...send, action: 'Draft', actionLabel: 'Draft', validate: false };
    const work = { type: FieldType.Section, transitions: [send, draft], fields: [name] };
    const { page: host } = await showForm({ identifier: 'visit', fields: [work] });
    const refusal = page.getByText('form_error_transition_invalid');
    await press('Send');
    await expect.element(refusal).toBeVisible();
    await press('Draft');
    // Nobody calls done() here, so the submission is still on its way when the refusal has to
    // disappear.
    expect(host.submissions).toHaveLength(1);
    await expect.element(refusal).not.toBeInTheDocument();
  });

  it.each<[string, Partial<Field>]>([
    ['never shows it', { template: FieldTemplate.Hidden }],
    ['shows a text in its place', { type: FieldType.Content }],
    ['has nothing to choose it from', { type: FieldType.Lookup }],
    ['has no input for it', { type: FieldType.LinkList }],
    ['does not know it', { type: 'Hologram' as FieldType }],
  ])('name the question that is wrong where the form %s', async (_, field) => {
    // The case is spread last, so it overrides the type or adds a template while the question
    // stays required and empty.
    const code = { ...name, identifier: 'code', label: 'Site code', ...field };
    await showForm([name, { type: FieldType.Group, fields: [code] }]);
    const texts = { form_error_question_hidden: 'Not shown: {{question}}, {{error}}' };
    // Has to follow showForm, which resets TestBed: a service fetched earlier would not be the one
    // that the form uses.
    TestBed.inject(TranslateService).setTranslation('en', texts);
    TestBed.inject(TranslateService).use('en');
    await press('Send');
    // While the visible name is wrong too, the general message stands. Once it is filled in, the
    // hidden question is the one left to name.
    await expect.element(page.getByText('form_error_transition_invalid')).toBeVisible();
    await write('Name', 'Ann');
    await press('Send');
    await expect.element(page.getByText('Not shown: Site code, validator_value_required')).toBeVisible();
  });

  it.each([
    ['a phone', 414, 896],
    ['a turned one', 844, 390],
  ])('float over a long form as one button on %s, and come back at its end', async (_, width, height) => {
    // Registered before anything can fail, so the viewport is restored for the next test in any
    // case.
    onTestFinished(() => page.viewport(414, 896));
    await page.viewport(width, height);
    const { page: host, fixture } = await showForm(long, { config });
    const menu = () => page.getByRole('button', { name: 'action_show_more' });
    await menu().click();
    // "Send" lacks hasPersistentVisibility, so the menu of the floating bar must not offer it.
    await expect
      .element(page.getByRole('dialog').getByRole('button', { name: 'Send' }))
      .not.toBeInTheDocument();
    await press('action_close');
    // Closing the menu without a choice is no cancelling.
    expect(host.cancels).toHaveLength(0);
    await menu().click();
    await page.getByRole('dialog').getByRole('button', { name: 'Leave' }).click();
    // The bar emits only after the modal's result has arrived, which takes a moment after the
    // click; hence the polling.
    await expect.poll(() => host.cancels).toHaveLength(1);
    const inputs: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('input')];
    // The last of the thirty inputs stands near the end of the form, where the bar stops floating
    // and shows all its actions.
    inputs.at(-1)!.scrollIntoView();
    await expect.element(button('Send')).toBeVisible();
    await expect.element(menu()).not.toBeInTheDocument();

    // The focus is put on a button that disappears once the bar floats again. It must then move to
    // the menu button instead of getting lost.
    (button('Hand over').element() as HTMLElement).focus();
    inputs[0].scrollIntoView();
    await expect.element(menu()).toHaveFocus();
    await menu().click();
    await page.getByRole('dialog').getByRole('button', { name: 'Hand over' }).click();
    await expect.poll(() => host.submissions).toHaveLength(1);
    host.submissions[0].done();
    // The next state has nothing that floats: its actions are there at once.
    await expect.element(button('Close')).toBeVisible();
  });
});
