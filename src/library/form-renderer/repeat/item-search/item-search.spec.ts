/*
 * Drives the search box and the barcode scan of a repeating field in a real form, with a loader
 * that each test scripts. The list starts with Site 1, takes three items at most and allows no
 * duplicates, and the expected options and counts follow from that. `show` returns a function that
 * reads the list afresh, so it can be polled while the form is still changing.
 */
import { DataSeed, Field, FieldTemplate, FieldType } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataLoader } from '@library/data/loaders/data-loader';
import { press } from '../../testing/fill-in';
import { showForm } from '../../testing/show-form';

/**
 * One number makes a whole record, so records can be compared by calling `seed` again with the
 * same id.
 */
const seed = (_id: number): DataSeed => ({ _id, _display: `Site ${_id}`, code: `HB-${_id}` });

const sites = (template?: FieldTemplate): Field => ({
  type: FieldType.Repeat,
  identifier: 'sites',
  label: 'Sites',
  avoidDuplicates: true,
  maxLength: 3,
  dataCapture: { barcode: true },
  dataSourceConfig: { type: 'Users', outputs: { _id: 'id', _display: 'username' } },
  fields: [{ type: FieldType.Text, identifier: 'remark', label: 'Remark' }],
  template,
  sort: '_id',
});

async function show(loader: Partial<DataLoader>, template?: FieldTemplate) {
  const settings = { dataLoaderFactory: { create: () => loader as DataLoader } };
  const { page: host } = await showForm([sites(template)], { record: { sites: [seed(1)] }, settings });
  return () => host.record()['sites'];
}

const box = page.getByPlaceholder('search_label');
const options = () =>
  page
    .getByRole('option')
    .elements()
    .map((option) => option.textContent.trim());

it('makes an item of each record that is picked, once', async () => {
  const items = await show({ search: async () => [seed(1), seed(2), seed(3)] });
  await box.click();
  // Site 1 is found too but is already in the list, so it isn't offered again.
  await expect.poll(options).toEqual(['Site 2', 'Site 3']);
  await userEvent.keyboard('{Enter}');
  await expect.poll(items).toEqual([seed(1), seed(2)]);
  await expect.element(page.getByRole('heading', { name: 'Site 2' })).toBeVisible();
  await box.click();
  await expect.poll(options).toEqual(['Site 3']);
  await userEvent.keyboard('{Enter}');
  // One item at the start and two picked make three, the `maxLength`, so there is nothing more to
  // search for.
  await expect.element(box).toBeDisabled();
});

it('leads to the item that was made of a record, wherever it stands', async () => {
  // The list is sorted by `_id`, so Site 0 belongs before Site 1. Focus must follow the new item
  // and not simply go to the last one.
  await show({ search: async () => [seed(0)] }, FieldTemplate.HorizontalTable);
  await box.click();
  await page.getByRole('option').click();
  await expect.poll(() => document.activeElement?.ariaLabel).toBe('Site 0');
});

it('goes on quietly after the window of an item, until there is no room for more', async () => {
  await show({ search: async () => [seed(2), seed(3)] }, FieldTemplate.HorizontalTableMobile);
  const pick = async (end: string) => {
    await box.click();
    await page.getByRole('option').first().click();
    await press(end);
  };
  // A cancelled item doesn't count: one at the start and two confirmed below fill the list. After
  // the last one the focus goes to its row, as there is no room for another search.
  await pick('action_cancel');
  await expect.element(box).toHaveFocus();
  await expect.element(page.getByRole('option')).not.toBeInTheDocument();
  await pick('action_confirm');
  await expect.element(box).toHaveFocus();
  await pick('action_confirm');
  await expect.element(page.getByRole('row').filter({ hasText: 'Site 3' })).toHaveFocus();
});

it('shows what the newest search has found, and offers to repeat one that failed', async () => {
  const answers: PromiseWithResolvers<DataSeed[]>[] = [];
  // Keeps the resolvers of each call in order, so the test decides when and how every search ends.
  const search = vi.fn(() => (answers[answers.length] = Promise.withResolvers<DataSeed[]>()).promise);
  await show({ search });
  await box.click();
  await userEvent.keyboard('x');
  await expect.poll(() => answers.length).toBe(2);
  // The answer to the first search, for '', comes after 'x' was typed, so Site 2 must not appear.
  // The retry then asks for 'x' again.
  answers[0].resolve([seed(2)]);
  answers[1].reject(new Error('Gone'));
  await press('action_retry');
  answers[2].resolve([seed(3)]);
  await expect.poll(options).toEqual(['Site 3']);
  expect(search.mock.calls.map(([text]: unknown[]) => text)).toEqual(['', 'x', 'x']);
});

// The number is the id of the record that is added, or 0 for none. Site 1 is already in the list:
// of 1 and 2 only Site 2 is left and is taken without asking, while 2 and 3 leave a choice.
it.each<[string, DataSeed[], number]>([
  ['the only record', [seed(1), seed(2)], 2],
  ['one of several', [seed(2), seed(3)], 3],
  ['nothing', [seed(1)], 0],
])('a barcode brings %s', async (_, found, picked) => {
  const items = await show({ findAllBy: async () => found });
  await press('scan_barcode_label');
  await userEvent.keyboard('HB{Enter}');
  if (picked === 3) await page.getByRole('button', { name: 'Site 3' }).click();
  await expect.poll(items).toEqual(picked ? [seed(1), seed(picked)] : [seed(1)]);
});

it('names a barcode that no record has', async () => {
  await show({ findAllBy: async () => [] });
  await press('scan_barcode_label');
  await userEvent.keyboard('HB{Enter}');
  await expect.element(page.getByText(CommonTK.ScanNothingFoundMessage)).toBeVisible();
});
