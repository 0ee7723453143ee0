/*
 * Drives whole forms with repeats in a real browser and checks the record, the screen and the
 * focus. The tests build their lists from tools and mostly start from a fresh copy of stored. The
 * groups go from repeats as forms, over changes between views and tables, to the editor of a
 * single item. Tests that change the viewport or the emulated media put them back when they
 * finish, because the tests share one page.
 */
import type {} from '@vitest/browser-playwright';
import { Definition, Field, FieldTemplate, FieldType, FormData } from '@sdk';
import { cdp, page, userEvent } from 'vitest/browser';
import { AtWork } from '@library/foundation/device/at-work';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { press, write } from '../../testing/fill-in';
import { showForm } from '../../testing/show-form';

const { Section, Repeat, Text, Number, Bool, ImageList } = FieldType;
const { Form, HorizontalTable, HorizontalTableMobile, VerticalTable, VerticalTableMobile } = FieldTemplate;

/**
 * Members replace the defaults as a whole, so a test that passes fields loses the four given here.
 * Defect is required but shows just for a broken tool, which lets a test make an answer missing by
 * setting isBroken.
 */
const tools = (members: Partial<Field> = {}): Field => ({
  type: Repeat,
  identifier: 'tools',
  label: 'Tools',
  itemLabel: 'Tool',
  fields: [
    { type: Text, identifier: 'name', label: 'Name', isRequired: true },
    { type: Number, identifier: 'count', label: 'How many' },
    { type: Bool, identifier: 'isBroken', label: 'Broken' },
    { type: Text, identifier: 'defect', label: 'Defect', showIf: 'isBroken == true', isRequired: true },
  ],
  ...members,
});

const [saw, axe] = [
  { _id: 'a', name: 'Saw', count: 2 },
  { _id: 'b', name: 'Axe', count: 1 },
];

/**
 * A copy for each call, so that a form that changes its record cannot reach saw and axe, which the
 * tests compare with.
 */
const stored = (): FormData => structuredClone({ tools: [saw, axe] });
/**
 * Locators look up their element at each use, so one constant serves before, during and after a
 * dialog.
 */
const dialog = page.getByRole('dialog');
const row = (text: string) => page.getByRole('row').filter({ hasText: text });

describe('A repeat as forms', () => {
  it('has an item in the record while it is being filled in', async () => {
    const { page: host } = await showForm([tools({ maxLength: 2 })]);
    await press('action_add Tools');
    expect(document.activeElement?.ariaLabel).toBe('Tool 1');
    await write('Name', 'Saw');
    // The new item has an _id that nobody typed, and the questions without an answer leave no keys
    // behind.
    expect(host.record()['tools']).toEqual([{ _id: expect.any(String), name: 'Saw' }]);
    await press('action_add Tools');
    // Two items reach the maxLength of 2.
    await expect.element(page.getByRole('button', { name: 'action_add Tools' })).toBeDisabled();
    await press('action_remove Tool 2');
    await expect.poll(() => host.record()['tools']).toMatchObject([{ name: 'Saw' }]);
    // Tool 2 had no answers, so it went without a question.
    expect(dialog.elements()).toEqual([]);
  });

  it('tells that it is empty also where nobody can add to it', async () => {
    // An autofilled list offers no add button, yet its required error must still show, or the user
    // could not tell why sending fails.
    await showForm([tools({ isRequired: true, autofill: '[]' })]);
    await press('Send');
    await expect.element(page.getByText('form_repeat_field_error_required')).toBeVisible();
    await expect.element(page.getByRole('button', { name: /action_add/ })).not.toBeInTheDocument();
  });

  it('tells at once that its last item was needed', async () => {
    await showForm([tools({ isRequired: true, template: Form })], { record: { tools: [saw] } });
    const error = page.getByText('form_repeat_field_error_required');
    await expect.element(error).not.toBeInTheDocument();
    await press('action_remove Tool 1');
    await press('action_confirm');
    // The error shows without a press on Send, and the focus moves to the add button because the
    // removed item can no longer hold it.
    await expect.element(error).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'action_add Tools' })).toHaveFocus();
    await press('action_add Tools');
    await expect.element(error).not.toBeInTheDocument();
  });
});

describe('A repeat', () => {
  it('has its items again when it shows again', async () => {
    const kind: Field = { type: Text, identifier: 'kind', label: 'Kind' };
    const list = tools({ showIf: "kind == 'x'" });
    const { page: host } = await showForm([kind, list], { record: { kind: 'x', ...stored() } });
    await write('Kind', 'y');
    // While the list is hidden its items are out of the record, so they must be kept elsewhere to
    // come back below.
    await expect.poll(() => host.record()['tools']).toBeUndefined();
    await write('Kind', 'x');
    await expect.element(page.getByRole('heading', { name: 'Tools' })).toBeVisible();
    await expect.element(page.getByRole('heading', { name: 'Tool 1' })).toBeVisible();
  });

  it('keeps its items and its rules when another view shows them', async () => {
    const list = tools({ template: VerticalTable, isRequired: true });
    // Registered before the viewport changes, so that the size is put back even if the test fails
    // halfway.
    onTestFinished(() => page.viewport(414, 896));
    await page.viewport(1000, 800);
    const { page: host } = await showForm([list], {
      record: { tools: [{ ...saw }] },
      providers: [WindowResizeEventHandler],
    });
    await expect.element(page.getByRole('rowheader', { name: 'Name' })).toBeVisible();
    // At 1000 pixels the list was a table with row headers; 700 brings another view, which has to
    // carry on with the same item and the same rule.
    await page.viewport(700, 800);
    await press('action_remove Tool 1');
    await press('action_confirm');
    await expect.element(page.getByText('form_repeat_field_error_required')).toBeVisible();
    await press('Send');
    // Send must still be refused: the required rule has survived the change of view.
    expect(host.submissions).toEqual([]);
  });

  it('takes what is typed and uploaded before another view takes the place of its forms', async () => {
    const photos: Field = { type: ImageList, identifier: 'photos', label: 'Photos' };
    const fields = [...tools().fields!, photos];
    // A placeholder until the upload starts; then it becomes the function that resolves it, so the
    // test decides when the file arrives.
    let arrive = (_: { id: string }) => undefined as void;
    const upload = () => new Promise<{ id: string }>((resolve) => (arrive = resolve));
    onTestFinished(() => page.viewport(414, 896));
    const { page: host } = await showForm([tools({ template: HorizontalTable, fields })], {
      record: { tools: [{ ...saw }] },
      settings: { uploader: { upload } },
      providers: [WindowResizeEventHandler],
    });
    await userEvent.upload(page.getByLabelText(/upload/), new File(['x'], 'a.png', { type: 'image/png' }));
    // Puts the focus into a number that holds 2 before the window grows, so the form is in use
    // when the table is due.
    await page.getByLabelText('How many').click();
    await page.viewport(1000, 800);
    // Gives the resize time to take effect. The key 5 afterwards must still reach the input and
    // make 25 out of 2.
    await new Promise((resolve) => setTimeout(resolve, 600));
    await userEvent.keyboard('5');
    (document.activeElement as HTMLElement).blur();
    await expect.element(row('Saw')).toBeVisible();
    // The forms are gone but their upload is still running, so sending has to wait for it.
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeDisabled();
    arrive({ id: 'p' });
    const item = { ...saw, count: 25, photos: [{ name: 'a.png', id: 'p' }] };
    await expect.poll(() => host.record()['tools']).toEqual([item]);
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
  });

  it.each([Form, HorizontalTableMobile, VerticalTableMobile])(
    'asks before an answer is deleted, and goes on where it stood, as %s',
    async (template) => {
      const { page: host } = await showForm([tools({ template })], { record: stored() });
      const remove = page.getByRole('button', { name: /action_remove/ }).first();
      // This click opens the question; the next one is forced because the dialog may cover the
      // button by then, and it must neither confirm nor delete.
      await remove.click();
      // The second of two quick taps.
      await remove.click({ force: true });
      await press('action_cancel');
      expect(host.record()).toMatchObject(stored());
      await remove.click();
      await press('action_confirm');
      await expect.poll(() => host.record()['tools']).toEqual([axe]);
      // The focus has to stay inside the group; if it went down with the deleted item, a keyboard
      // user would start again from the top of the page.
      await expect.poll(() => document.activeElement?.closest('kn-repeat-group')).toBeTruthy();
    },
  );

  it('may stand in an item of another', async () => {
    const inner = tools({ template: HorizontalTableMobile });
    const outer: Field = {
      type: Repeat,
      identifier: 'rooms',
      label: 'Rooms',
      itemLabel: 'Room',
      fields: [inner],
    };
    const { page: host } = await showForm([outer], { record: { rooms: [{ _id: 'r', ...stored() }] } });
    // Opens the editor of the inner list, whose confirmation must write into the item of the outer
    // one. Room r and the saw stay as they were, and just the name of the axe changes.
    await row('Axe').click();
    await write('Name', 'Adze');
    await press('action_confirm');
    await expect.element(row('Adze')).toBeVisible();
    expect(host.record()['rooms']).toEqual([{ _id: 'r', tools: [saw, { ...axe, name: 'Adze' }] }]);
  });
});

describe('A repeat as a table', () => {
  const table = (members?: Partial<Field>) => tools({ template: HorizontalTableMobile, ...members });

  it('is printed with all its columns, or as forms where the page is too narrow', async () => {
    // Hides the count column on a narrow screen. Print ignores this, as nobody can open the item
    // on paper to see the rest.
    const templateConfig = { hideFromColumnsOnMobile: ['count'] };
    // Fifteen columns do not fit a page of 700 pixels, so this list is expected as forms,
    // recognised by the heading 'Wide 1'.
    const wide = Array.from({ length: 15 }, (_, index) => ({
      type: Text,
      identifier: `w${index}`,
      label: 'W',
    }));
    const lists = [
      table({ templateConfig }),
      { ...table(), identifier: 'wide', itemLabel: 'Wide', fields: wide },
    ];
    onTestFinished(() => page.viewport(414, 896));
    await page.viewport(700, 900);
    const record = { ...stored(), wide: [{ _id: 'w', w0: 'Wall' }] };
    await showForm(lists, { record, settings: { print: true } });
    await expect.element(page.getByRole('columnheader', { name: 'How many' })).toBeVisible();
    await expect.element(page.getByRole('heading', { name: 'Wide 1' })).toBeVisible();
  });

  it('stands whole on paper also when the browser prints the page', async () => {
    const fields = Array.from({ length: 9 }, (_, index) => ({
      type: Text,
      identifier: `w${index}`,
      label: `W${index}`,
    }));
    // Resets the media as well as the size, since emulated print would otherwise carry over to the
    // next tests.
    onTestFinished(async () => {
      await page.viewport(414, 896);
      await cdp().send('Emulation.setEmulatedMedia', { media: '' });
    });
    await page.viewport(700, 900);
    await showForm([table({ fields })], { record: { tools: [{ _id: 'w', w8: 'Wall' }] } });
    const cell = page.getByText('Wall');
    await expect.element(cell).toBeInTheDocument();
    // Switches the media after the form is drawn, as a browser does when it prints; the form's own
    // print setting is not used here.
    await cdp().send('Emulation.setEmulatedMedia', { media: 'print' });
    const list = cell.element().closest('kn-repeat-table')!;
    // Equal widths mean that nothing sticks out sideways, where paper could not scroll to it.
    expect(list.scrollWidth).toBe(list.clientWidth);
    // Each cell brings its column's name along in a pseudo element. The quotes belong to the
    // computed value of content.
    expect(getComputedStyle(cell.element().closest('td')!, '::before').content).toBe('"W8"');
  });

  it.each([HorizontalTableMobile, VerticalTableMobile])('shows where a wide %s goes on', async (template) => {
    // Six fields and six items make the table too wide whichever of the two run across.
    const fields = ['a', 'b', 'c', 'd', 'e', 'f'].map((identifier) => ({
      type: Text,
      identifier,
      label: 'Walls',
    }));
    const tools = ['1', '2', '3', '4', '5', '6'].map((_id) => ({ _id, a: 'Harbour' }));
    await showForm([table({ template, fields })], { record: { tools } });
    const shadow = () => document.querySelector('.shadow');
    await expect.poll(shadow).not.toBeNull();
    // Far more than there is to scroll; the browser stops at the end, where the shadow has to go.
    document.querySelector('.kn-sideways')!.scrollLeft = 5000;
    await expect.poll(shadow).toBeNull();
  });

  it('takes over an item when its editor says so', async () => {
    const { page: host } = await showForm([table({ sort: 'name' })], { record: stored() });
    await press('action_add Tools');
    await write('Name', 'Drill');
    // The editor works apart from the record, so until it is confirmed the list still has its two
    // tools.
    expect(host.record()).toMatchObject(stored());
    await press('action_confirm');
    await expect.element(row('Drill')).toBeVisible();
    // Sorted by name when the item is taken over: saw, axe and the new Drill become Axe, Drill,
    // Saw.
    expect(host.record()['tools']).toEqual([axe, { _id: expect.any(String), name: 'Drill' }, saw]);
  });

  it('opens one editor, however often a row is pressed', async () => {
    await showForm([table()], { record: stored() });
    // Taken as a plain element because its click runs at once. Two such clicks in a row leave no
    // time for drawing in between.
    const saw = row('Saw').element() as HTMLElement;
    // A busy device hands out both presses before it draws.
    saw.click();
    saw.click();
    // One cancel has to close everything; a second editor would leave a dialog behind.
    await press('action_cancel');
    await expect.element(dialog).not.toBeInTheDocument();
  });

  it('loses one row by a double click, also on a busy device', async () => {
    // The call returns its own clean-up, which is run when the test finishes.
    onTestFinished(AtWork.dropStrayPresses());
    const { page: host } = await showForm([table()], {
      record: { tools: [...'abc'].map((_id) => ({ _id })) },
    });
    // Once a is gone, b moves up and is Tool 1 under the same pointer. The second click of the
    // pair must not take it too. The items have no answers, so no question stands between the
    // clicks.
    await page.getByRole('button', { name: 'action_remove Tool 1' }).dblClick();
    expect(host.record()['tools']).toEqual([{ _id: 'b' }, { _id: 'c' }]);
  });

  it.each([
    [HorizontalTableMobile, () => row('Saw')],
    [VerticalTableMobile, () => page.getByRole('cell', { name: 'Saw' })],
  ])('leads a press on an item of its %s into the first question of it', async (template, item) => {
    // The row or cell itself is pressed, and the focus must land in Name without a further key.
    await showForm([tools({ template })], { record: stored() });
    await item().click();
    await expect.element(page.getByLabelText('Name')).toHaveFocus();
  });

  it('asks before it forgets what was typed', async () => {
    const { page: host } = await showForm([table()], { record: stored() });
    await row('Saw').click();
    // Nothing was typed yet, so cancel closes without a question.
    await press('action_cancel');
    await expect.element(dialog).not.toBeInTheDocument();

    // The second round opens the row by keyboard, which needs the row to take the focus.
    (row('Saw').element() as HTMLElement).focus();
    await userEvent.keyboard('{Enter}');
    await write('Name', 'Plane');
    await userEvent.keyboard('{Escape}');
    // Answering no goes back to the editor with the typed text intact; the later yes drops it.
    await press('no_label');
    await expect.element(page.getByLabelText('Name')).toHaveValue('Plane');
    await press('action_close');
    await press('yes_label');
    await expect.element(dialog).not.toBeInTheDocument();
    expect(host.record()).toMatchObject(stored());
    // The last report of edits is false, so typing that was dropped does not leave the form marked
    // as changed.
    expect(host.edits.at(-1)).toBe(false);
  });

  it('is checked like one that is filled in, and shows in which item something is missing', async () => {
    // A broken saw makes Defect show and be required, but its answer is missing. The table has no
    // input for it and must block sending all the same.
    const record = { tools: [{ ...saw, isBroken: true }, axe] };
    const { page: host } = await showForm([table()], { record });
    await press('Send');
    expect(host.submissions).toEqual([]);
    await row('Saw').click();
    await expect.element(dialog.getByText('validator_value_required')).toBeVisible();
    await write('Defect', 'Blunt');
    await press('action_confirm');
    await press('Send');
    expect(host.submissions).toHaveLength(1);
  });
});

describe('The editor of an item', () => {
  it('loses nothing that is hidden later, also when it was only looked at', async () => {
    const accident: Field = { type: Text, identifier: 'accident', label: 'Accident' };
    // Depends on a question outside the list, so it can be hidden after the editor has long been
    // closed.
    const depth: Field = { type: Text, identifier: 'depth', label: 'Depth', showIf: '$root.accident' };
    const wounds: Field = { type: Repeat, identifier: 'wounds', label: 'Wounds', fields: [depth] };
    const people = tools({ template: HorizontalTableMobile, fields: [...tools().fields!, wounds] });
    const injured = { ...saw, wounds: [{ _id: 'w', depth: '2 cm' }] };
    const { page: host } = await showForm([accident, people], {
      record: structuredClone({ accident: 'fall', tools: [injured] }),
    });
    await row('Saw').click();
    // Confirmed without a change. Even so the item has to stay tied to its hidden answers, or the
    // depth would not return below.
    await press('action_confirm');
    await write('Accident', '');
    await press('Send');
    const [{ data, done }] = host.submissions;
    // What is hidden is not sent, though the form still remembers it.
    expect(JSON.stringify(data)).not.toContain('2 cm');
    done();
    await write('Accident', 'fall');
    // With the accident filled in again, the depth is back in the record exactly as it was stored.
    await expect.poll(() => host.record()['tools']).toEqual([injured]);
  });

  it('leaves the item to all that show it, also when it was only looked at', async () => {
    // Both lists have the identifier tools and so share the same items, one as a table and one as
    // forms.
    const lists = [tools({ template: HorizontalTableMobile }), tools()];
    const { page: host } = await showForm(lists, { record: { tools: [{ ...saw }] } });
    await row('Saw').click();
    await press('action_confirm');
    // Typed into the forms after the editor was confirmed. If confirming had put a copy in the
    // item's place, this name would miss the record.
    await write('Name', 'Plane');
    await expect.poll(() => host.record()['tools']).toEqual([{ ...saw, name: 'Plane' }]);
  });

  it('waits for its own files, and for no others', async () => {
    // Collects one function for each upload in the order they started, so a file arrives when the
    // test calls its entry. The file's name becomes its id.
    const arrivals: (() => void)[] = [];
    const upload = ({ name: id }: File) =>
      new Promise<{ id: string }>((resolve) => arrivals.push(() => resolve({ id })));
    const photos: Field = { type: ImageList, identifier: 'photos', label: 'Photos' };
    const list = tools({ template: HorizontalTableMobile, fields: [photos] });
    const { page: host } = await showForm([photos, list], { settings: { uploader: { upload } } });
    const choose = (name: string) =>
      userEvent.upload(page.getByLabelText(/upload/).last(), new File(['x'], name, { type: 'image/png' }));
    const confirm = page.getByRole('button', { name: 'action_confirm' });
    await choose('slow.png');
    await press('action_add Tools');
    // slow.png is still on its way, but it belongs to the form and must not hold up the editor.
    await expect.element(confirm).toBeEnabled();
    await choose('own.png');
    await expect.element(confirm).toBeDisabled();
    // Entry 1 is own.png. Entry 0, slow.png, is never resolved, so the item is taken over while
    // the form still waits.
    arrivals[1]();
    await confirm.click();
    expect(host.record()['tools']).toMatchObject([{ photos: [{ id: 'own.png' }] }]);
  });

  it('only shows what nobody may change', async () => {
    const list = tools({ template: HorizontalTableMobile, isReadOnly: true });
    await showForm([list], { record: stored() });
    await row('Saw').click();
    await expect.element(page.getByLabelText('Name')).toBeDisabled();
    // Without anything to take over there is just a way to close, and it asks nothing.
    await expect.element(page.getByRole('button', { name: 'action_confirm' })).not.toBeInTheDocument();
    await press('action_close');
    await expect.element(dialog).not.toBeInTheDocument();
  });

  it('goes with the form that it belongs to', async () => {
    const { page: host } = await showForm([tools({ template: HorizontalTableMobile })], { record: stored() });
    await row('Saw').click();
    await expect.element(dialog).toBeVisible();
    // A new object with the same content counts as another record. An editor left open would go on
    // changing an item of the old one.
    host.record.set({ ...host.record() });
    await expect.element(dialog).not.toBeInTheDocument();
  });

  // Each flag is the validate setting of one action. A single action that does not ask for
  // validation is enough to let an incomplete item through, while a form without actions does want
  // its answers.
  it.each<[string, (boolean | undefined)[], boolean]>([
    ['every action does', [true, true], true],
    ['the form offers no action', [], true],
    ['one action does not', [true, false], false],
    ['nobody says so', [undefined], false],
  ])('wants the required answers when %s', async (_, flags, isWanted) => {
    await showForm(withActions(tools({ template: HorizontalTableMobile }), flags));
    await press('action_add Tools');
    await press('action_confirm');
    // Name is required and empty, so the dialog stays open where answers are wanted and closes
    // where they are not.
    await expect.poll(() => dialog.elements().length).toBe(isWanted ? 1 : 0);
  });
});

/**
 * Makes one transition for each flag and hangs them on a section around the field. With no flags
 * the section is left out too, so the form has no action at all.
 */
function withActions(field: Field, flags: (boolean | undefined)[]): Definition {
  const transitions = flags.map((validate, index) => ({
    ...{ source: 'Start', target: 'End', action: `${index}`, validate },
  }));
  const section = { type: Section, transitions, fields: [field] };
  return { identifier: 'visit', fields: flags.length ? [section] : [field] };
}

it.each([Form, HorizontalTableMobile, VerticalTableMobile])(
  'A saved list stays the same as %s',
  async (template) => {
    // The list sorts by name, but the record starts with the saw before the axe, so a view that
    // stored its sorted order would be noticed.
    const { page: host, fixture } = await showForm([tools({ template, sort: 'name' })], { record: stored() });
    fixture.destroy();
    // Compared as text because that also catches a changed order of keys, which toEqual would let
    // pass.
    expect(JSON.stringify(host.record()['tools'])).toBe(JSON.stringify([saw, axe]));
  },
);
