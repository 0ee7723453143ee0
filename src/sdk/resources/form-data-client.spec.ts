/*
 * Tests the form data client from conditional saves to export addresses, with a client that
 * `signIn` provides. The tests that need records or files create their own and find them again by
 * id or by a random text, so they do not rely on what the bucket already holds.
 */
import { ErrorType } from '../errors/error-type';
import { Query } from '../query/query';
import { SortDirections } from '../query/query-enums';
import { draftSample, project, signIn } from '../testing/local-platform';
import { FormDataClient } from './form-data-client';

/**
 * `bucket` follows the spread of `project`, so it wins over a bucket named there.
 */
async function samples() {
  const { client } = await signIn();
  return new FormDataClient(client, { ...project, bucket: 'samples' });
}

it('saves a record over the revision that it was based on, and over no later one', async () => {
  const bucket = await samples();
  const first = await bucket.save(draftSample({ text: 'Rope' }));
  expect(first).toMatchObject({ text: 'Rope', _bucket: 'samples' });

  // Both calls below send the first revision. It still fits for 'Chain', but that save moves the
  // record on, so 'Wire' is refused.
  const change = (text: string) => bucket.save(draftSample({ text }, first), { revision: first._rev });
  const second = await change('Chain');
  expect(await bucket.getRevision(first.id!)).toBe(second._rev);
  await expect(change('Wire')).rejects.toMatchObject({ type: ErrorType.Conflict, code: 409 });

  // The refused save must leave no trace: the record equals the second save, and there are two
  // revisions, not three.
  expect(await bucket.get(first.id!)).toEqual(second);
  expect(await bucket.getRevisions(first.id!)).toHaveLength(2);
  expect(await bucket.getRevisionData(first.id!, first._rev!)).toMatchObject({ text: 'Rope' });
});

it('sorts, cuts and counts what a query selects', async () => {
  const bucket = await samples();
  // A random text marks the three records, so that the counts cover this run alone.
  const text = crypto.randomUUID();
  // Saved out of order, so that a sorted result cannot come from the order of saving. The box is
  // ticked for 2 and 1 but not for 10.
  for (const quantity of [2, 10, 1]) {
    await bucket.save(draftSample({ text, quantity, boolCheckbox: quantity < 5 }));
  }
  const all = () => new Query().eq('text', text);
  // Descending order gives 10, 2, 1; skipping one and taking one leaves 2.
  const page = await bucket.query(
    all().sort('quantity', SortDirections.Descending).limit(1, 1).include(['id', 'quantity']),
  );
  expect(page).toEqual([{ id: expect.any(String), quantity: 2 }]);
  expect(await bucket.count(all().eq('boolCheckbox', true))).toBe(2);
  // Counts 2 and 10: the comparison is strict, so 1 stays out.
  expect(await bucket.count(all().gt('quantity', 1))).toBe(2);
});

it('gives an attachment an address that opens without a header', async () => {
  const bucket = await samples();
  const file = new File(['Two planks'], 'notes.txt', { type: 'text/plain' });
  const { id } = await bucket.uploadAttachment(file);
  // The `_dlt` given first has to end up last and only once, behind `name`, whose space becomes a
  // plus sign.
  const url = await bucket.getAttachmentUrl(id, { _dlt: 'old', name: 'a b' });
  expect(new URL(url).search).toMatch(/^\?name=a\+b&_dlt=[^&]+$/);
  expect(await (await fetch(url)).text()).toBe('Two planks');
});

it('writes the addresses of exports and prints', async () => {
  const { client } = await signIn();
  const bucket = new FormDataClient(client, { projectId: 'p', preview: true, bucket: 'b' });
  const url = client.buildUrl('projects', 'p', 'preview', 'form-data', 'b');
  expect(bucket.getDownloadUrl()).toBe(`${url}?_format=csv`);
  expect(bucket.getDownloadUrl(new Query().eq('a', 1))).toBe(`${url}?_format=csv&eq(a,number:1)`);
  expect(bucket.getPrintPDFUrl('1')).toBe(`${url}/1`);
  // The ampersand in the mode has to be encoded, or it would begin a new parameter.
  expect(bucket.getPrintPDFUrl('1', '2-a', 'short & full')).toBe(
    `${url}/1/revisions/2-a?mode=short+%26+full`,
  );
});
