import { DataSeed, Field, FieldType } from '@sdk';
import { DataLoader } from '@library/data/loaders/data-loader';
import { page, userEvent } from 'vitest/browser';
import { press } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const oak = { _id: 1, _display: 'Oak', code: 'T-1', planted: { year: 1980 } };
const ash = { _id: 2, _display: 'Ash', code: 'T-2' };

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
  await expect.poll(answer).toBeUndefined();
  await expect.element(code).not.toBeInTheDocument();
  await userEvent.type(box, 'As');
  await page.getByRole('option', { name: 'Ash' }).click();
  expect(answer()).toBe(ash);
  await expect.element(code).toHaveTextContent('T-2');
});

it('repeats a search that has failed', async () => {
  const search = vi.fn<() => Promise<DataSeed[]>>().mockRejectedValueOnce(new Error('No answer'));
  await show({ search: search.mockImplementation(async () => [oak]) });
  await box.click();
  await expect.element(page.getByText('No answer')).toBeVisible();
  await expect.element(page.getByRole('option')).not.toBeInTheDocument();
  await press('action_retry');
  await expect.element(page.getByText('No answer')).not.toBeInTheDocument();
  await box.click();
  await expect.element(page.getByRole('option', { name: 'Oak' })).toBeVisible();
});

it.each([
  ['the only record', [ash], ash],
  ['one of several', [ash, oak], oak],
  ['nothing', [], undefined],
])('a barcode brings %s', async (_, found, expected) => {
  const answer = await show({ findAllBy: async () => found });
  await press('scan_barcode_label');
  await userEvent.keyboard('T{Enter}');
  if (found.length > 1) await page.getByRole('button', { name: 'Oak', exact: false }).click();
  await expect.poll(answer).toEqual(expected);
});
