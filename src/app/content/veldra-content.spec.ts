/*
 * Checks how VeldraContent reads definitions: what it changes in them, how long it keeps them and
 * how readers share one request. Most cases replace the client's `get`, so that the number of
 * calls and their signals show what reaches the platform.
 */
import { TestBed } from '@angular/core/testing';
import { PlatformConfig } from '@app/core/config/platform-config';
import { Epoch } from '@app/core/epoch';
import { startCore } from '@app/core/testing/start-core';
import { Client, ContentClient, Table } from '@sdk';
import { VeldraContent } from './veldra-content';

it('takes a table detail without a title for none', async () => {
  startCore();
  // The spy sits on the base class, so the override under test still runs and gets this answer
  // from `super`.
  const read = vi.spyOn(ContentClient.prototype, 'getTable');
  const detailOf = async (title?: string) => {
    read.mockResolvedValue({ identifier: 't', detail: { title, fields: [] } } as unknown as Table);
    return (await TestBed.inject(VeldraContent).getTable('t')).detail;
  };
  expect(await detailOf('Incident')).toMatchObject({ title: 'Incident' });
  expect(await detailOf('')).toBeUndefined();
});

it('leaves a definition to those who still wait for it, and asks anew once they have all left', async () => {
  startCore();
  const content = TestBed.inject(VeldraContent);
  const asked: AbortSignal[] = [];
  // The request never answers; it ends only when its own signal is aborted, which shows whether
  // somebody still waits.
  vi.spyOn(TestBed.inject(Client), 'get').mockImplementation((_url, options) => {
    const signal = options!.signal!;
    asked.push(signal);
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  });
  const openAndLeave = async () => {
    const leaving = new AbortController();
    const opening = content.getTable('t', { signal: leaving.signal });
    // A function is returned because the outer `await` would wait for a returned promise. Abort
    // and expectation happen in one step, so the rejection is handled from the start.
    return () => (leaving.abort(), expect(opening).rejects.toMatchObject({ name: 'AbortError' }));
  };
  const [leave, leaveToo] = [await openAndLeave(), await openAndLeave()];
  await leave();
  // One request served both readers, and the first to leave did not end it.
  expect(asked.map(({ aborted }) => aborted)).toEqual([false]);
  await leaveToo();
  await openAndLeave();
  expect(asked.map(({ aborted }) => aborted)).toEqual([true, false]);
});

it('gives each reader a definition of the own, which may be changed', async () => {
  startCore();
  // The mock hands out one and the same object, so the emptied list would show up in the second
  // read if the readers shared it.
  vi.spyOn(TestBed.inject(Client), 'get').mockResolvedValue({ identifier: 'f', fields: [{ label: 'Site' }] });
  const read = () => TestBed.inject(VeldraContent).getBucket('f');
  const first = await read();
  first.fields!.length = 0;
  expect((await read()).fields).toHaveLength(1);
});

it('asks once in ten minutes for a definition, and anew for another project, a preview or after a failure', async () => {
  startCore();
  const content = TestBed.inject(VeldraContent);
  const isPreview = vi.spyOn(TestBed.inject(PlatformConfig), 'preview', 'get').mockReturnValue(false);
  const get = vi
    .spyOn(TestBed.inject(Client), 'get')
    .mockImplementation(async () => ({ identifier: 't' }) as never);
  const read = async () => content.getTable('t');
  const [first, second] = [await read(), await read()];
  expect([get.mock.calls.length, first === second]).toEqual([1, false]);
  // Ten minutes are 600,000 ms, so the kept answer is a second too old. The clock stands still
  // from here on.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 601_000);
  await read();
  TestBed.inject(Epoch).advance();
  await read();
  // One call for the first two reads, one after the time ran out, one after the epoch advanced.
  expect(get).toHaveBeenCalledTimes(3);
  isPreview.mockReturnValue(true);
  await Promise.all([read(), read()]);
  // In a preview nothing is shared, not even between reads at the same moment: 3 + 2 = 5.
  expect(get).toHaveBeenCalledTimes(5);
  isPreview.mockReturnValue(false);
  // Makes the answer kept before the preview outdated, so that the next read meets the failure.
  TestBed.inject(Epoch).advance();
  get.mockRejectedValueOnce(new Error('Lost'));
  await expect(read()).rejects.toThrow('Lost');
  expect(await read()).toMatchObject({ identifier: 't' });
});
