/*
 * Shows forms made of sections in a real browser and checks what becomes of a section before,
 * during and after its stage, and how the list of parts works beside the form or in a drawer. Most
 * tests vary one definition of two stages: the state in the record says which stage is on, and the
 * roles say whether the user may fill it in. Positions and widths are measured on the page, so the
 * viewport matters. It is shared between tests, and those that change it go back to 414 by 896 at
 * the end.
 */
import { Definition, Field, FieldTemplate, FieldType, FormData, FormStyle } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { FormRevisionStorage } from '@library/form-engine/revisions/form-revision-storage';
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

/**
 * Sent is the source of the second transition, so with this record Work has been left and Review
 * is on.
 */
const sent = () => ({ task: 'Dig', _state: 'Sent', _history: [{ state: 'Start', action: 'Send' }] });
const withStyle = (formStyle: FormStyle) => [{ provide: ThemeProvider, useValue: { theme: { formStyle } } }];

it('the list beside a long form reaches its last part, and follows the user', async () => {
  onTestFinished(() => page.viewport(414, 896));
  // Wide enough for the list to stand beside the form, and too low for its thirty parts: the last
  // entry has to start out of sight.
  await page.viewport(1100, 520);
  const parts = Array.from({ length: 30 }, (_, index) => text(`Answer ${index}`));
  const fields = parts.map((part, index) => ({
    type: FieldType.Group,
    label: `Part ${index}`,
    fields: [part],
  }));
  await showForm(twoStages({ fields }));
  const entries = () => [...document.querySelectorAll('kn-nav button')];
  // More than thirty, because the section itself has an entry besides its parts.
  await expect.poll(() => entries().length).toBeGreaterThan(30);
  // Asks the browser what lies on top at a point just inside the entry. Outside the viewport that
  // is null, and under something else it is the other element, so an entry that is scrolled away
  // or covered does not count as seen.
  const isSeen = (entry: Element) => {
    const { left, top, height } = entry.getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + height / 2) === entry;
  };
  const last = entries().find(({ textContent }) => textContent.trim() === 'Part 29') as HTMLElement;
  expect(isSeen(last)).toBe(false);
  last.click();
  await expect.poll(() => isSeen(last)).toBe(true);
});

it.each([
  [1100, true, '0px'],
  [1100, false, '100px'],
  [1500, false, '100px'],
  [1640, false, '0px'],
])(
  'at %i px, with a list beside it: %s, a form ends %s above the edge for messages',
  async (width, isLong, end) => {
    const { style } = document.documentElement;
    onTestFinished(async () => {
      style.removeProperty('--kn-toasts');
      await page.viewport(414, 896);
    });
    await page.viewport(width, 520);
    // Stands in for messages 100 px high. The property sits on the root element, which outlives
    // the form, hence its removal in the cleanup.
    style.setProperty('--kn-toasts', '100px');
    await showForm({ ...twoStages(), settings: { isNavigationEnabled: isLong } });
    const panel = document.querySelector('kn-panel .kn-scrolls')!;
    // The form leaves room below only where messages could cover it. At 1100 px the list makes the
    // difference, 0px with it and 100px without; without a list, 1500 px still needs the room and
    // 1640 px does not.
    await expect.poll(() => getComputedStyle(panel).paddingBottom).toBe(end);
  },
);

it.each([
  [1017, 'in a drawer', 768],
  [1018, 'beside it', 682],
  [1287, 'beside it', 768],
  [1400, 'beside it', 992],
])('on a page of %i px the list of a form stands %s, and the form takes %i px', async (width, place, own) => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(width, 520);
  await showForm(twoStages());
  const widthOfForm = () => document.querySelector('kn-form .form')!.clientWidth;
  const drawers = () => document.querySelectorAll('kn-drawer').length;
  // Both numbers are polled as one pair, as they change together. At 1017 px it is [1, 768]; one
  // pixel more removes the drawer, and the list beside the form leaves it 682 px: [0, 682].
  await expect.poll(() => [drawers(), widthOfForm()]).toEqual([place === 'beside it' ? 0 : 1, own]);
});

it.each([
  ['on a phone', 414],
  ['on a desktop', 1100],
])('the part that is picked in the list takes the focus %s, and nothing covers it', async (_, width) => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(width, 896);
  await showForm(twoStages());
  // Below 1018 px the list is in a drawer and has to be opened first. At 1100 px its entries are
  // there already.
  if (width < 1018) await page.getByRole('button', { name: /form_navigation_label/ }).click();
  const entry = page.getByRole('listitem').getByRole('button', { name: 'Details' });
  await expect.element(entry).toBeVisible();
  (entry.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Two tabs lead from the picked part to its field. This works only if the focus went to the part
  // in the form and did not stay in the list or return to the button of the drawer.
  await userEvent.keyboard('{Tab}{Tab}');
  await expect.element(page.getByRole('textbox', { name: 'detail' })).toHaveFocus();
});

describe('A section', () => {
  const field = (name: string) => page.getByRole('textbox', { name });
  const button = (name: string) => page.getByRole('button', { name });
  const header = (name: string) => page.getByRole('banner').filter({ hasText: name });

  it('that is left reads as a summary, with the place that only the device has filled in', async () => {
    // Without visible fields there is nothing for the user to type, yet the summary must show the
    // stored place, with the latitude 45 as 45.00.
    const place = { type: FieldType.GeoLocation, identifier: 'place', label: 'Place', visibleFields: [] };
    const record = { ...sent(), place: { lat: 45, lng: 7 } };
    await showForm(twoStages({ fields: [text('task'), place] }), { record, roles: ['Boss'] });
    for (const hasText of ['Dig', '45.00']) {
      await expect.element(page.getByRole('definition').filter({ hasText })).toBeVisible();
    }
    await expect.element(field('task')).not.toBeInTheDocument();
    await expect.element(field('verdict')).toBeEnabled();
  });

  it('that is left offers nothing to answer, and marks nothing as required', async () => {
    const options = [
      { identifier: 'a', name: 'Sand' },
      { identifier: 'b', name: 'Clay' },
    ];
    const kind = { type: FieldType.Choice, identifier: 'ground', label: 'Ground', options };
    const helpers = {
      type: FieldType.Repeat,
      identifier: 'helpers',
      template: FieldTemplate.HorizontalTableMobile,
    };
    const depth = { ...kind, identifier: 'depth', label: 'Depth' };
    // Three cases in one section: ground is answered, depth is not, and the table has a required
    // column. The blank one must not show the text for nothing selected, and the column must read
    // exactly Name, without the asterisk.
    const fields = [kind, depth, { ...helpers, fields: [{ ...text('Name'), isRequired: true }] }];
    const record = { ...sent(), ground: 'b', helpers: [{ _id: '1', Name: 'Ann' }] };
    const visit = twoStages({ fields });
    await showForm({ ...visit, settings: { requiredSuffix: '*' } }, { record, roles: ['Boss'] });
    const answer = page.getByRole('definition').filter({ hasText: /^Clay/ });
    await expect.element(answer).toBeVisible();
    await expect.element(answer.getByRole('button')).not.toBeInTheDocument();
    await expect.element(page.getByText(CommonTK.LabelNothingSelected)).not.toBeVisible();
    await expect.element(page.getByRole('columnheader', { name: 'Name', exact: true })).toBeVisible();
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
    // The stage of the boss has come now, but the clerk lacks the role, so its heading stays away
    // for him.
    await showForm(twoStages(), { record: sent(), roles: ['Clerk'] });
    await expect.element(page.getByRole('heading', { name: 'Review' })).not.toBeInTheDocument();
  });

  it.each<[string, Partial<Field>, boolean]>([
    ['without a template', {}, true],
    ['with one', { templateConfig: {} }, false],
    ['that asks for it', { templateConfig: { expandWhenInactive: true } }, true],
  ])('that is left starts open or closed: %s', async (_, first, isOpen) => {
    // An empty templateConfig is enough to close a section that is left; without one, or with
    // expandWhenInactive, it starts open.
    await showForm(twoStages(first), { record: sent(), roles: ['Boss'] });
    const toggle = header('Work').getByRole('button');
    await expect.element(toggle).toHaveAttribute('aria-expanded', String(isOpen));
  });

  it('that shows late what was answered at its end leaves the next one under the finger', async () => {
    const onTheWay = Array.from({ length: 9 }, (_, index) => text(`reason ${index}`));
    const asked = { type: FieldType.ActionGroup, showOn: 'Send', fields: onTheWay };
    // Holds the revisions back until the test calls answer, so that they arrive after the form has
    // been drawn and measured.
    const { promise: revisions, resolve: answer } = Promise.withResolvers<FormData[]>();
    const known = { id: '1', _bucket: 'visits', _action: 'Send', _lastModifiedAt: '2027-01-02T10:00:00Z' };
    const record = { ...sent(), ...known, 'reason 8': 'Rain' };
    const storage = {
      clear: () => undefined,
      revisions: undefined as FormData[] | undefined,
      // The revisions appear on the storage only once the promise has settled; until then they are
      // undefined, as while loading.
      loadRevisionsByFormData: async () => void (storage.revisions = await revisions),
    };
    await showForm(twoStages({ fields: [text('task'), asked] }), {
      record,
      roles: ['Boss'],
      providers: [{ provide: FormRevisionStorage, useValue: storage }],
    });
    const place = () => Math.round(field('verdict').element().getBoundingClientRect().top);
    const before = place();
    // The finger goes down before the revisions arrive and is not lifted. The late answer adds
    // height above the verdict, which must stay where it is all the same.
    window.dispatchEvent(new PointerEvent('pointerdown'));
    answer([record]);
    await expect.element(page.getByText('Rain')).toBeInTheDocument();
    await expect.poll(place).toBe(before);
  });

  it('opens when the user goes to it, or to a group right inside', async () => {
    await page.viewport(1200, 800);
    onTestFinished(() => page.viewport(414, 896));
    // The empty templateConfig lets Work start closed, so that opening it can be observed at all.
    await showForm(twoStages({ templateConfig: {} }), { record: sent(), roles: ['Boss'] });
    const toggle = header('Work').getByRole('button');
    // Going to the other section must leave Work closed. Details is a group inside Work and could
    // not be seen in a closed section, so going there has to open it.
    await button('Review').click();
    await expect.element(toggle).toHaveAttribute('aria-expanded', 'false');
    await button('Details').click();
    await expect.element(toggle).toHaveAttribute('aria-expanded', 'true');
  });
});
