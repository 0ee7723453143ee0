/*
 * Runs the lookup field in a browser, inside a real form, with small fake loaders for its data
 * source. Most tests mount a form, drive the combobox, the scanner or the search dialog as a user
 * would, then poll the form's record for the answer. The fakes fail on demand, so that each way to
 * a record is also tried with a retry or a second press. The locators are looked up anew at each
 * use and therefore fit whichever form is mounted.
 */
import { AstNode, DataSeed, ErrorType, Field, FieldType, KnRequestError, Q } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { DataLoader } from '@library/data/loaders/data-loader';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';
import { KnFilterEntryAdapter } from '@library/filters-tables/filters/kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/kn-filter-entry-data-descriptor-adapter';
import { page, userEvent } from 'vitest/browser';
import { press } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

/**
 * The nested `planted` appears in no output of the field, so a comparison with the full `oak`
 * fails if the answer is cut down to what is displayed.
 */
const oak = { _id: 1, _display: 'Oak', code: 'T-1', planted: { year: 1980 } };
const ash = { _id: 2, _display: 'Ash', code: 'T-2' };

/**
 * One output descriptor makes one line of details below the field, which lets `code` find a single
 * element. The barcode flag is what makes the scanner appear.
 */
const tree: Field = {
  type: FieldType.Lookup,
  identifier: 'tree',
  label: 'Tree',
  dataCapture: { barcode: true },
  dataSourceConfig: {
    type: 'Users',
    outputs: { _id: 'id', _display: 'username', code: 'code' },
    outputFields: { code: { type: FieldType.Text, label: 'Code' } },
    outputDescriptors: [{ output: 'code' }],
  },
};

/**
 * Takes just the loader methods a test needs. What it returns is a function, because the answer
 * changes after mounting and has to be read anew at each poll.
 */
async function show(loader: Partial<DataLoader>, record = {}) {
  const settings = { dataLoaderFactory: { create: () => loader as DataLoader } };
  const { page: host } = await showForm([tree], { record, settings });
  return () => host.record()['tree'];
}

const box = page.getByRole('combobox', { name: 'Tree' });
const code = page.getByRole('definition');

it('stores the whole record that is found, and shows what it says of itself', async () => {
  const search = vi.fn(async (text: string) => [oak, ash].filter(({ _display }) => _display.includes(text)));
  const answer = await show({ search }, { tree: oak });
  await expect.element(code).toHaveTextContent('T-1');
  await userEvent.clear(box);
  // Emptying the box takes the answer away, and the details below go with it; an old record must
  // not stay behind an empty text.
  await expect.poll(answer).toBeUndefined();
  await expect.element(code).not.toBeInTheDocument();
  await userEvent.type(box, 'As');
  await page.getByRole('option', { name: 'Ash' }).click();
  // Compares by identity: the answer is the very object the loader returned, not a copy built from
  // the outputs.
  expect(answer()).toBe(ash);
  await expect.element(code).toHaveTextContent('T-2');
});

it.each([
  ['an empty field', {}],
  ['a field with a record', { tree: ash }],
])('goes on with the typed text after a search that has failed, in %s', async (_, record) => {
  let isDown = true;
  const search = async (text: string) => {
    if (isDown) throw new Error('No answer');
    // Answers to exactly "Oa". A retry with an empty or shortened text would bring no option and
    // fail the test.
    return text === 'Oa' ? [oak] : [];
  };
  const answer = await show({ search }, record);
  // In the second case the box already shows Ash. As "Oa" is expected in it later, the typing has
  // to replace that text, not extend it.
  await box.click();
  await userEvent.keyboard('Oa');
  await expect.element(page.getByText('No answer')).toBeVisible();
  await expect.element(page.getByRole('option')).not.toBeInTheDocument();
  // Gives a search still pending from the typing time to run while the loader is down. Otherwise
  // it could bring the option by itself, and the retry would prove nothing.
  await new Promise((resolve) => setTimeout(resolve, 300));
  isDown = false;
  await press('action_retry');
  await expect.element(page.getByRole('option', { name: 'Oak' })).toBeVisible();
  await expect.element(page.getByText('No answer')).not.toBeInTheDocument();
  await expect.element(box).toHaveValue('Oa');
  // The box is not clicked again after the retry, so this key picks Oak only if the focus is back
  // in the box.
  await userEvent.keyboard('{Enter}');
  await expect.poll(answer).toEqual(oak);
});

it('asks again by itself once there is a network, and takes no key from who types elsewhere', async () => {
  const search = vi.fn().mockRejectedValue(new KnRequestError('No network', ErrorType.Connection));
  const settings = { dataLoaderFactory: { create: () => ({ search }) as never } };
  const notes: Field = { type: FieldType.Text, identifier: 'notes', label: 'Notes' };
  const { page: host } = await showForm([tree, notes], { settings });
  const comeBack = () => void dispatchEvent(new Event('online'));
  await userEvent.type(box, 'Oa');
  // A slow hand makes two searches of it.
  await expect.poll(() => search.mock.lastCall?.[0]).toBe('Oa');
  await expect.element(page.getByText('No network')).toBeVisible();
  await userEvent.type(page.getByLabelText('Notes'), 'Two ');
  // From here the loader would find Oak, and the network returns in the middle of a sentence typed
  // into the other field.
  search.mockClear().mockResolvedValue([oak]);
  comeBack();
  // The Enter belongs to the notes. An option list opened by the repeated search could catch it
  // and answer the tree, so no option may be showing.
  await userEvent.keyboard('planks{Enter}');
  expect(host.record()).toMatchObject({ notes: 'Two planks' });
  await expect.element(page.getByText('No network')).not.toBeInTheDocument();
  await expect.element(page.getByRole('option')).not.toBeInTheDocument();

  // Clearing the calls lets the count below start from zero. The rejection holds for one call; the
  // next falls back to the Oak set above.
  search.mockClear().mockRejectedValueOnce(new KnRequestError('No network', ErrorType.Connection));
  await box.click();
  await expect.poll(() => search.mock.calls.length).toBe(1);
  await expect.element(page.getByText('No network')).toBeVisible();
  comeBack();
  // The same event as before, but now the focus is in the box, so the list does open.
  await expect.element(page.getByRole('option', { name: 'Oak' })).toBeVisible();
});

it('holds an action up once to say that a typed text was not picked', async () => {
  const settings = { dataLoaderFactory: { create: () => ({ search: async () => [oak] }) as never } };
  const { page: host } = await showForm([tree], { settings });
  // The loader offers Oak whatever is typed, yet nothing is picked, so the text stands without a
  // record behind it.
  await userEvent.type(box, 'As');
  await press('Send');
  await expect.element(page.getByText(CommonTK.SearchNothingChosenMessage).first()).toBeVisible();
  expect(host.submissions).toEqual([]);
  // The notice must not leave the form invalid, or the second press could not send it.
  await expect.poll(() => host.form().rootControl.valid).toBe(true);
  await press('Send');
  expect(host.submissions).toHaveLength(1);
});

it.each([
  ['the only record', [ash], ash],
  ['one of several', [ash, oak], oak],
  ['nothing', [], undefined],
])('a barcode brings %s', async (_, found, expected) => {
  const answer = await show({ findAllBy: async () => found });
  await press('scan_barcode_label');
  await userEvent.keyboard('T{Enter}');
  // Two records need a choice by the user; a single one becomes the answer without a question.
  if (found.length > 1) await page.getByRole('button', { name: 'Oak', exact: false }).click();
  await expect.poll(answer).toEqual(expected);
  const note = page.getByText(CommonTK.ScanNothingFoundMessage);
  // Zero records give one note; one or two records give none.
  expect(note.elements()).toHaveLength(found.length ? 0 : 1);
});

it('still looks a scanned code up when the field is pressed meanwhile', async () => {
  // Holds the lookup of the code open until the test resolves it, so that a search by text can
  // start and finish in between.
  const { promise, resolve } = Promise.withResolvers<DataSeed[]>();
  const answer = await show({ findAllBy: () => promise, search: async () => [ash] });
  await press('scan_barcode_label');
  await userEvent.keyboard('T{Enter}');
  await box.click();
  await expect.element(page.getByRole('option', { name: 'Ash' })).toBeVisible();
  // The form can't be sent while the scan is still under way, even though the search has already
  // brought its options.
  await expect.element(page.getByRole('button', { name: 'Send' })).toBeDisabled();
  resolve([oak]);
  await expect.poll(answer).toEqual(oak);
  // Leaving the box must keep the scanned record's name, not restore the text from before the
  // scan.
  await userEvent.keyboard('{Tab}');
  await expect.element(box).toHaveValue('Oak');
});

it('looks a scanned code up again after a failure', async () => {
  // Fails for the first call; later ones use the implementation given below, so the retry finds
  // Oak.
  const findAllBy = vi.fn<() => Promise<DataSeed[]>>().mockRejectedValueOnce(new Error('No answer'));
  const answer = await show({ findAllBy: findAllBy.mockImplementation(async () => [oak]) }, { tree: ash });
  await press('scan_barcode_label');
  await userEvent.keyboard('T{Enter}');
  await expect.element(page.getByText('No answer')).toBeVisible();
  // A failed lookup is not an empty one: the note that nothing was found would be untrue here.
  expect(page.getByText(CommonTK.ScanNothingFoundMessage).elements()).toEqual([]);
  await press('action_retry');
  await expect.poll(answer).toEqual(oak);
});

it('finds a record among those that the chosen filters leave, and keeps the filters', async () => {
  const evergreen = {
    identifier: 'evergreen',
    type: FieldType.Bool,
    label: 'Evergreen',
    asInputFilter: true,
  };
  // Describes `evergreen` alone. The other visible filter, `unknown`, has no descriptor, and the
  // dialog has to work in spite of it.
  const descriptor = { propertyDescriptorsMap: new Map([[evergreen.identifier, evergreen]]) };
  const described = Promise.withResolvers<typeof descriptor>();
  const filters: (string | undefined)[] = [];
  let isDown = true;
  // Skips the first four arguments to reach the filter, the fifth. Failed calls throw before they
  // are recorded.
  const search = async (...[, , , , filter]: [unknown, unknown, unknown, unknown, AstNode?]) => {
    if (isDown) throw new Error('No answer');
    filters.push(Q.fromAst(filter)?.stringify());
    return [oak];
  };
  const source = tree.dataSourceConfig as object;
  const visibleFilters = [{ identifier: 'unknown' }, { identifier: 'evergreen' }];
  const { page: host } = await showForm(
    [{ ...tree, dataSourceConfig: { ...source, visibleFilters } } as Field],
    {
      settings: { dataLoaderFactory: { create: () => ({ search }) as unknown as DataLoader } },
      providers: [
        { provide: DataDescriptorService, useValue: { getUserDataDescriptor: () => described.promise } },
        { provide: FilterEntryAdapter, useClass: KnFilterEntryAdapter },
        { provide: FilterEntryDataDescriptorAdapter, useClass: KnFilterEntryDataDescriptorAdapter },
        { provide: HierarchyUnitLoader, useValue: {} },
      ],
    },
  );
  const dialog = page.getByRole('dialog', { name: 'advanced_search_label' });
  const chooseFilter = async (option: string, end: string) => {
    await dialog.getByRole('button', { name: 'filters_label' }).click();
    const editor = page.getByRole('dialog', { name: 'filters_label' });
    await expect.element(editor).toBeVisible();
    // The descriptor arrives once the editor is already open, so the editor has to take it late.
    // In the second round the promise is settled and this does nothing.
    described.resolve(descriptor);
    await editor.getByText(option).click();
    await editor.getByRole('button', { name: end }).click();
    await expect.element(editor).not.toBeInTheDocument();
  };
  const chip = dialog.getByText('Evergreen: yes_label');

  await press('advanced_search_label');
  await chooseFilter('yes_label', 'action_select');
  // Cancelling must drop "no" and leave the earlier "yes" in force, as the chip shows.
  await chooseFilter('no_label', 'action_cancel');
  await expect.element(chip).toBeVisible();
  await dialog.getByRole('combobox').click();
  await expect.element(dialog.getByText('No answer', { exact: false })).toBeVisible();
  isDown = false;
  await dialog.getByRole('button', { name: 'action_retry' }).click();
  await page.getByRole('option', { name: 'Oak', exact: false }).click();
  // One entry, for the retry that succeeded: the filter went along with it, and the cancelled
  // choice did not.
  expect(filters).toEqual(['and(eq(evergreen,bool:true))']);
  await dialog.getByRole('button', { name: 'action_select' }).click();
  await expect.poll(() => host.record()['tree']).toEqual(oak);

  await press('advanced_search_label');
  // The dialog was closed and opened anew in between, so the chosen filter has outlived it.
  await expect.element(chip).toBeVisible();
  // A text that was not picked holds up one press.
  await dialog.getByRole('combobox').fill('Elm');
  await expect.element(page.getByRole('option')).toBeVisible();
  // Closes the list of options without picking one. The dialog itself has to stay open for the
  // next press.
  await userEvent.keyboard('{Escape}');
  await dialog.getByRole('button', { name: 'action_select' }).click();
  const note = dialog.getByRole('status').filter({ hasText: CommonTK.SearchNothingChosenMessage });
  await expect.element(note).toBeVisible();
  await dialog.getByRole('button', { name: 'action_select' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
});
