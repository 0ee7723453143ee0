/*
 * Shows small forms in a real browser, answers them as a user would, by label, role and keyboard,
 * and compares what ends up in the record of the host page. The record matters more than the
 * looks: the same click may have to store a truth value, an identifier, a whole record or a list.
 * Data sources and uploaders are replaced by functions whose promises the tests settle themselves,
 * so that failures and late arrivals come at a chosen moment. Whatever is changed outside the
 * form, such as the console or AtWork.rest, is put back when the test finishes.
 */
import { ErrorType, Field, FieldTemplate, FieldType, KnRequestError } from '@sdk';
import { AtWork } from '@library/foundation/device/at-work';
import { page, userEvent } from 'vitest/browser';
import { choose, press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const { Bool, Carousel, Choice, Content, Cost, FileList, MultiChoice, Repeat, Survey, Text } = FieldType;
const sizes = [
  { identifier: 's', name: 'Small' },
  { identifier: 'l', name: 'Large' },
];
/**
 * What is passed as more is spread last and wins: options: [] takes the place of the two sizes,
 * which the tests with a data source rely on.
 */
const choice = (template?: FieldTemplate, more: Partial<Field> = {}): Field => ({
  ...{ type: Choice, identifier: 'size', label: 'Size', options: sizes, template },
  ...more,
});
const radio = (name: string) => page.getByRole('radio', { name });

describe('A question', () => {
  it('of yes and no stores a truth value, by whatever names', async () => {
    // Neither name says yes or no, so the identifier decides: 'true' becomes true, and 'other'
    // becomes false instead of being stored as a string.
    const options = [
      { identifier: 'true', name: 'Fits' },
      { identifier: 'other', name: 'Does not' },
    ];
    const field = {
      type: Bool,
      identifier: 'fits',
      label: 'Boots',
      template: FieldTemplate.Buttons,
      options,
    };
    const { page: host } = await showForm([field]);
    await choose('Boots', 'Does not');
    expect(host.record()['fits']).toBe(false);
    await choose('Boots', 'Fits');
    expect(host.record()['fits']).toBe(true);
  });

  it('with options of its own stores what identifies them', async () => {
    const { page: host } = await showForm([choice(FieldTemplate.Radio)]);
    await choose('Size', 'Large');
    expect(host.record()['size']).toBe('l');
  });

  it('that must be answered is a list to choose from where the form does not say how it looks', async () => {
    const { page: host } = await showForm([choice(undefined, { isRequired: true })]);
    await userEvent.selectOptions(page.getByRole('combobox', { name: 'Size' }), 'Large');
    expect(host.record()['size']).toBe('l');
  });

  it('with options of a data source stores the whole record, and can try again', async () => {
    const seeds = ['Oak', 'Ash'].map((name) => ({ _id: name.toLowerCase(), _display: name }));
    // The value for one call goes before the general one, whatever the order of the chain: the
    // first call fails, and the retry gets the seeds.
    const getOptions = vi.fn().mockResolvedValue(seeds).mockRejectedValueOnce(new Error('No answer'));
    const dataLoaderFactory = { create: () => ({ getOptions }) as never };
    const error = vi.spyOn(console, 'error').mockReturnValue();
    onTestFinished(() => error.mockRestore());
    const field = choice(FieldTemplate.Radio, { options: [], dataSourceConfig: 'collection:trees' });
    const { page: host } = await showForm([field], { settings: { dataLoaderFactory } });
    await expect.element(page.getByText('No answer')).toBeVisible();
    await press('action_retry');
    await choose('Size', 'Ash');
    // The whole seed is expected, { _id: 'ash', _display: 'Ash' }, where a question with its own
    // options would store just the identifier.
    expect(host.record()['size']).toEqual(seeds[1]);
    await expect.element(page.getByText('No answer')).not.toBeInTheDocument();
  });

  it('gets its options once there is a network again, and moves nothing under a finger by that', async () => {
    // AtWork.rest is static and thus shared with other tests, so its old value is kept here for
    // the cleanup.
    const { rest } = AtWork;
    AtWork.rest = 200;
    const error = vi.spyOn(console, 'error').mockReturnValue();
    onTestFinished(() => {
      AtWork.rest = rest;
      error.mockRestore();
    });
    const seeds = ['Oak', 'Ash', 'Elm', 'Fir', 'Yew'].map((name) => ({ _id: name, _display: name }));
    // The type of the error counts: a failed connection is what the online event further down is
    // expected to make good, without a press on retry.
    const failure = new KnRequestError('No network', ErrorType.Connection);
    const getOptions = vi.fn().mockResolvedValue(seeds).mockRejectedValueOnce(failure);
    const dataLoaderFactory = { create: () => ({ getOptions }) as never };
    const trees = choice(FieldTemplate.Radio, { options: [], dataSourceConfig: 'collection:trees' });
    const notes = { type: FieldType.Text, identifier: 'notes', label: 'Notes' };
    await showForm([trees, notes], { settings: { dataLoaderFactory } });
    await expect.element(page.getByText('No network')).toBeVisible();
    // Notes stands below the trees, so its top edge shows any change in the height of the question
    // above it.
    const place = () => page.getByLabelText('Notes').element().getBoundingClientRect().top;
    const before = place();
    // Who draws a signature next has the focus here until then.
    (page.getByRole('button', { name: 'action_retry' }).element() as HTMLElement).focus();
    // No pointerup follows yet, so a finger counts as resting on the page while the options
    // arrive.
    dispatchEvent(new Event('pointerdown'));
    dispatchEvent(new Event('online'));
    await expect.element(page.getByText('Oak')).toBeVisible();
    // Waits well beyond the rest of 200 ms set above. Notes must still be in its old place then,
    // because the finger is down; the options are already there, but may take their room only
    // after pointerup.
    await new Promise((resolve) => setTimeout(resolve, 500));
    expect(place()).toBe(before);
    dispatchEvent(new Event('pointerup'));
    await expect.poll(place).not.toBe(before);
  });

  it('that takes several answers finds them by typing, as chips', async () => {
    const field = { ...choice(FieldTemplate.Chips), type: MultiChoice };
    const { page: host } = await showForm([field]);
    // The blank in front and the capitals are on purpose: ' LAR' still has to find Large.
    await page.getByLabelText('Size').fill(' LAR');
    await page.getByRole('option', { name: 'Large' }).click();
    expect(host.record()['size']).toEqual(['l']);
    // The rest is offered at each visit, also when nothing was typed.
    for (const _ of [1, 2, 3]) {
      // Leaving the field first makes the next click a new visit. Three rounds show that the offer
      // does not wear out after the first.
      await userEvent.tab();
      await page.getByLabelText('Size').click();
      await expect.element(page.getByRole('option', { name: 'Small' })).toBeVisible();
    }
  });

  it('that takes few answers takes no more as chips, until one of them goes', async () => {
    const field = { ...choice(FieldTemplate.Chips), type: MultiChoice, maxLength: 1 };
    const { page: host } = await showForm([field]);
    const search = page.getByLabelText('Size', { exact: true });
    await search.fill('Lar');
    // Enter takes the option that is marked as selected, so the key must wait until the search has
    // marked Large.
    await expect.element(page.getByRole('option', { name: 'Large', selected: true })).toBeVisible();
    await userEvent.keyboard('{Enter}');
    await expect.element(search).toBeDisabled();
    // With maxLength 1 the list is full after the first Enter. A second one must neither add Small
    // nor take Large away again.
    await userEvent.keyboard('{Enter}');
    expect(host.record()['size']).toEqual(['l']);
    // The disabled search cannot hold the focus, yet the keyboard user must not be thrown back to
    // the start of the page: one Tab leads to the button that frees the place.
    await userEvent.keyboard('{Tab}');
    const remove = page.getByRole('button', { name: 'action_remove Large' });
    await expect.element(remove).toHaveFocus();
    await remove.click();
    await search.click();
    await page.getByRole('option', { name: 'Small' }).click();
    expect(host.record()['size']).toEqual(['s']);
  });

  it.each([
    [undefined, '$'],
    ['GBP', 'GBP'],
  ])('about money in %s shows %s before the amount', async (currency, sign) => {
    // Without a currency the sign is a dollar; a given code is shown as it stands, GBP and not a
    // pound sign.
    await showForm([{ type: Cost, identifier: 'price', label: 'Price', currency }]);
    await expect.element(page.getByText(sign, { exact: true })).toBeVisible();
  });

  it('whose answer can be scanned takes the text of a barcode as typed', async () => {
    const text = { type: FieldType.Text, identifier: 'code', label: 'Code', dataCapture: { barcode: true } };
    const { page: host } = await showForm([text]);
    await press('scan_barcode_label');
    await page.getByRole('dialog').getByRole('textbox').fill('4006381');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByLabelText('Code')).toHaveValue('4006381');
    // Besides the text, the scan must leave exactly two entries in host.edits, false and then
    // true.
    expect([host.record()['code'], host.edits]).toEqual(['4006381', [false, true]]);
  });

  it('of several lines keeps them, and takes scans in where the cursor is', async () => {
    const notes = {
      type: FieldType.MultiText,
      identifier: 'notes',
      label: 'Notes',
      dataCapture: { barcode: true },
    };
    const { page: host } = await showForm([notes], { record: { notes: 'Boxes:\nall dry' } });
    // Waiting for the dialog to go keeps two scans apart: the next press has to reach the button
    // in the form, and the text has to be in the field by then.
    const scan = async (code: string) => {
      await press('scan_barcode_label');
      await page.getByRole('dialog').getByRole('textbox').fill(code);
      await userEvent.keyboard('{Enter}');
      await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    };
    // The cursor has not been placed in the field yet, so the code goes to the very end, with a
    // blank before it.
    await scan('4006');
    expect(host.record()['notes']).toBe('Boxes:\nall dry 4006');
    const field = page.getByLabelText('Notes').element() as HTMLTextAreaElement;
    // 'Boxes:' has six characters, so 6 is the end of the first line. The first scan inserts ' 17'
    // and has to leave the cursor behind it, at 9; only then does ' 18' follow on the same line
    // instead of landing before 17.
    field.setSelectionRange(6, 6);
    await scan('17');
    await scan('18');
    expect(host.record()['notes']).toBe('Boxes: 17 18\nall dry 4006');
  });

  it.each<[string, Partial<Field>]>([
    ['boxes', {}],
    ['chips', { template: FieldTemplate.Chips }],
  ])('that took one answer once shows it among several today: %s', async (_, more) => {
    const record = { size: 's' };
    const after = { type: FieldType.Text, identifier: 'after', label: 'After' };
    const field = { type: MultiChoice, identifier: 'size', label: 'Size', options: sizes, ...more };
    const { page: host } = await showForm([field, after], { record });
    await expect.element(page.getByLabelText('After')).toBeVisible();
    // Showing the single 's' as one of several must not rewrite the record. It becomes a list with
    // the first change by the user, who then keeps the old answer: ['s', 'l'].
    expect(host.record()['size']).toBe('s');
    if (more.template) {
      await page.getByLabelText('Size').fill('Lar');
      await page.getByRole('option', { name: 'Large' }).click();
    } else await page.getByText('Large').click();
    expect(host.record()['size']).toEqual(['s', 'l']);
  });

  describe('with files', () => {
    const plans = { type: FileList, identifier: 'plans', label: 'Plans' };
    const send = page.getByRole('button', { name: 'Send' });

    it('lets nobody act before they have arrived', async () => {
      // The function that settles the upload is put here once upload is called, so arrive may be
      // called only after a file has been chosen. Until then it does nothing.
      let arrive: (file: { id: string }) => void = () => undefined;
      const upload = () => new Promise<{ id: string }>((resolve) => (arrive = resolve));
      const { page: host } = await showForm([plans], { settings: { uploader: { upload } } });
      await userEvent.upload(page.getByLabelText('Plans'), new File(['x'], 'plan.pdf'));
      await expect.element(send).toBeDisabled();
      arrive({ id: 'f1' });
      await expect.element(send).toBeEnabled();
      expect(host.record()['plans']).toEqual([{ name: 'plan.pdf', id: 'f1' }]);
    });

    it('keeps the one that was stored alone beside the next', async () => {
      const uploader = { upload: async () => ({ id: 'f2' }) };
      const old = { name: 'old.pdf', id: 'f1' };
      // The record holds one file as a bare object, not in a list. The next upload has to turn it
      // into a list with the old file in front.
      const { page: host } = await showForm([plans], { settings: { uploader }, record: { plans: old } });
      await expect.element(page.getByText('old.pdf')).toBeVisible();
      await userEvent.upload(page.getByLabelText('Plans'), new File(['x'], 'plan.pdf'));
      await expect.poll(() => host.record()['plans']).toEqual([old, { name: 'plan.pdf', id: 'f2' }]);
    });

    it('brings back one that has arrived while its question was hidden, beside the others', async () => {
      let arrive: (file: { id: string }) => void = () => undefined;
      const upload = () => new Promise<{ id: string }>((resolve) => (arrive = resolve));
      const kind = { type: Text, identifier: 'kind', label: 'Kind' };
      const old = { name: 'old.pdf', id: 'f1' };
      const { page: host } = await showForm([kind, { ...plans, showIf: "kind == 'new'" }], {
        settings: { uploader: { upload } },
        record: { kind: 'new', plans: [old] },
      });
      await userEvent.upload(page.getByLabelText('Plans'), new File(['x'], 'plan.pdf'));
      // 'ne' no longer meets the condition, so the question goes and its answer leaves the record
      // while the upload is still under way.
      await write('Kind', 'ne');
      await expect.poll(() => host.record()['plans']).toBeUndefined();
      arrive({ id: 'f2' });
      // The arrival frees the Send button, but the file must not slip into the record of a hidden
      // question. It has to be kept elsewhere until 'new' shows the question again, and then join
      // the old file.
      await expect.element(send).toBeEnabled();
      expect(host.record()['plans']).toBeUndefined();
      await write('Kind', 'new');
      await expect.poll(() => host.record()['plans']).toEqual([old, { name: 'plan.pdf', id: 'f2' }]);
      await expect.element(page.getByText('plan.pdf')).toBeVisible();
    });

    it('holds nobody up once it is gone with its item', async () => {
      // This upload never settles. Send can therefore become enabled again only because the item,
      // and the question in it, has been removed.
      const uploader = { upload: () => new Promise<{ id: string }>(() => undefined) };
      const rooms = { type: Repeat, identifier: 'rooms', label: 'Rooms', itemLabel: 'Room', fields: [plans] };
      await showForm([rooms], { settings: { uploader }, record: { rooms: [{ _id: 'r' }] } });
      await userEvent.upload(page.getByLabelText('Plans'), new File(['x'], 'plan.pdf'));
      await expect.element(send).toBeDisabled();
      await press('action_remove Room 1');
      await press('action_confirm');
      await expect.element(send).toBeEnabled();
    });
  });
});

describe('A survey', () => {
  // The questions carry no options themselves; Small and Large can reach them only from the survey
  // around them.
  const question = (label: string, more: Partial<Field> = {}) => ({
    ...{ type: Choice, identifier: label, label },
    ...more,
  });
  const survey: Field = {
    type: Survey,
    label: 'Clothes',
    options: sizes,
    fields: [question('Boots'), question('Gloves', { isReadOnly: true })],
  };

  it('lends its questions its options, also in the summary, which asks as it has asked', async () => {
    // Once Boots is answered with 'l', its label changes to High boots. The summary has to use the
    // changed label too, not the one in the definition.
    const variations = [{ condition: "Boots == 'l'", label: 'High boots' }];
    const fields = [question('Boots', { variations }), question('Gloves', { isReadOnly: true })];
    const { page: host } = await showForm([{ ...survey, fields }]);
    await choose('Boots', 'Large');
    expect(host.record()['Boots']).toBe('l');
    // Both questions offer Small. The second one belongs to Gloves, which is read-only, so it must
    // be disabled.
    await expect.element(radio('Small').nth(1)).toBeDisabled();
    // Disabling the host turns the form into its summary, where answers are definitions instead of
    // radio buttons.
    host.disabled.set(true);
    await expect.element(page.getByRole('definition').filter({ hasText: 'Large' }).first()).toBeVisible();
    await expect.element(page.getByText('High boots')).toBeVisible();
  });

  it('marks what must be answered', async () => {
    const fields = [{ ...survey, fields: [question('Boots', { isRequired: true }), question('Gloves')] }];
    const settings = { requiredSuffix: '*', optionalSuffix: '(optional)' };
    await showForm({ identifier: 'visit', label: 'Visit', settings, fields });
    const labels = [...document.querySelectorAll('.survey .kn-input-label')];
    // Gloves stays without a suffix although the settings have one for optional questions: in a
    // survey just the required ones are marked.
    expect(labels.map(({ textContent }) => textContent.trim())).toEqual(['Boots*', 'Gloves']);
  });
});

describe('Pages to turn', () => {
  // Makes one page for each argument, which is the role that may see it; undefined makes a page
  // for everyone.
  const pages = (...visibleTo: (string | undefined)[]): Field => ({
    type: Carousel,
    identifier: 'pages',
    isRequired: true,
    fields: visibleTo.map((roles, index) => ({ type: Content, help: `page ${index}`, visibleTo: roles })),
  });

  it('must all have been seen', async () => {
    const { page: host } = await showForm([pages(undefined, undefined, 'Boss')], { roles: ['Clerk'] });
    // Only the first page has been seen, so this press has to end in a message. The length of 1 at
    // the end also shows that it submitted nothing.
    await press('Send');
    await expect.element(page.getByText('validator_value_required')).toBeVisible();
    // Turns to the second page. The third is for the boss and must not be missed: the clerk has
    // now seen whatever there is for him.
    await press('2');
    await press('Send');
    expect(host.submissions).toHaveLength(1);
  });

  it('that are for others hold nobody up', async () => {
    // No page is left for the clerk. Though the question is required, there is nothing to turn to,
    // and the first press submits.
    const { page: host } = await showForm([pages('Boss', 'Boss')], { roles: ['Clerk'] });
    await press('Send');
    expect(host.submissions).toHaveLength(1);
  });
});
