/*
 * Checks which action groups FormRevisionService hands out for a section, and with which of their
 * questions. A stubbed Client answers the load of revisions; where that fails, the groups come
 * from the _history of the record instead. The setup starts the service once with the shared
 * record, and specs that need another record call start again, which replaces what was asked
 * before.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Client, Field, FieldType, FormData, ProjectContentOptions, judgeFailure } from '@sdk';
import { RuntimeDefinitionAdapter } from '../definition/runtime-definition-adapter';
import { FormRevisionService } from './form-revision-service';

const ask = (showOn: string, ...names: string[]): Field => ({
  ...{ type: FieldType.ActionGroup, identifier: showOn, showOn },
  fields: names.map((identifier) => ({ type: FieldType.Text, identifier })),
});

const section: Field = {
  type: FieldType.Section,
  transitions: ['Submit', 'Return'].map((action) => ({ source: 'Start', target: 'Review', action })),
  fields: [
    ask('Submit', 'remark', 'helpers'),
    ask('Return', 'reason'),
    ask('Cancel'),
    { type: FieldType.Text },
  ],
};

const entry = (action: string) => ({ state: 'Start', action });

/** Taken by "Submit" in the second revision and in the tenth. */
const revisions: FormData[] = [10, 2, 3, 11].map((number) => ({
  id: 'a',
  _rev: `${number}-x`,
  _action: number === 3 ? 'Approve' : 'Submit',
  _history: [entry('Submit')],
  _lastModifiedAt: `2024-01-${number + 10}T10:00:00.000+00:00`,
}));

/**
 * Equals the revision 10-x of 20 January, so 11-x, a day later, is left out, and 3-x drops out
 * because its action is 'Approve'. Without _bucket the service would refuse to load at all.
 */
const record: FormData = { ...revisions[0], _bucket: 'visits' };

async function setUp(load: (url: string) => Promise<FormData[]>) {
  const definition = { identifier: 'visit', fields: [section] };
  const { fields } = await TestBed.inject(RuntimeDefinitionAdapter).transform(definition);
  const get = vi.fn(load);
  const injector = Injector.create({
    parent: TestBed.inject(Injector),
    providers: [
      FormRevisionService,
      { provide: Client, useValue: { get, buildUrl: (...segments: string[]) => segments.join('/') } },
      { provide: ProjectContentOptions, useValue: { projectId: 'p', preview: false } },
    ],
  });
  const service = injector.get(FormRevisionService);
  const start = (formData: FormData) => service.init(formData, fields);
  // The load begins here, before a spec reads anything. Answers are kept by section object, so
  // start and the readers must share the same fields.
  start(record);
  const read = async () =>
    (await service.getRevisionData(fields[0])).map(({ formData, field }) => [formData._rev, field.showOn]);
  const readQuestions = async () =>
    (await service.getRevisionData(fields[0])).map(({ field, failure }) => [
      field.showOn,
      field.fields.map(({ identifier }) => identifier),
      failure,
    ]);
  return { start, get, read, readQuestions };
}

it('shows what was answered on each way out of a section, up to the record as it was opened', async () => {
  const { get, read } = await setUp(async () => structuredClone(revisions));
  const expected = [
    ['2-x', 'Submit'],
    ['10-x', 'Submit'],
  ];
  // Reads share the promise that init stored, so neither reading at once nor reading later loads
  // again.
  expect(await Promise.all([read(), read()])).toEqual([expected, expected]);
  expect(await read()).toEqual(expected);
  expect(get).toHaveBeenCalledOnce();
  expect(get.mock.calls[0][0]).toMatch(/visits\/a\/revisions$/);
});

it('asks for nothing when no action asked for answers', async () => {
  const { start, get, read } = await setUp(async () => []);
  // The setup has already begun a load for a record that took 'Submit'; its calls must not count
  // here.
  get.mockClear();
  start({ ...record, _history: [] });
  expect(await read()).toEqual([]);
  expect(get).not.toHaveBeenCalled();
});

it('forgets a load that began before the record was saved', async () => {
  const answers: ((revisions: FormData[]) => void)[] = [];
  const { start, read } = await setUp(() => new Promise((resolve) => answers.push(resolve)));
  const before = read();
  // Gives the load a turn to call get, so that its resolver is the first in answers and that of
  // the next load the second.
  await Promise.resolve();
  start({ ...record });
  const after = read();
  await Promise.resolve();
  answers[1]([revisions[1]]);
  expect(await after).toEqual([['2-x', 'Submit']]);
  // The older load ends last and brings more revisions. They must not replace what the newer one
  // found.
  answers[0](revisions);
  await before;
  expect(await read()).toEqual([['2-x', 'Submit']]);
});

it('lets the record stand in for revisions that cannot be had, but for what was asked again', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const offline = new Error('offline');
  const { start, readQuestions } = await setUp(() => Promise.reject(offline));
  expect(await readQuestions()).toEqual([['Submit', ['remark', 'helpers'], undefined]]);
  expect(log).toHaveBeenCalledWith('Failed to fetch form revisions', offline);
  // The newest comes first.
  start({ ...record, _history: ['Submit', 'Return', 'Submit'].map(entry) });
  // The history is walked from the newest entry, and each group is put in front, so the oldest
  // comes out first. The later 'Submit' keeps both questions; the earlier one loses them, as they
  // were asked again, and carries the failure. 'Return' asked something else and stays whole.
  expect(await readQuestions()).toEqual([
    ['Submit', [], offline],
    ['Return', ['reason'], undefined],
    ['Submit', ['remark', 'helpers'], undefined],
  ]);
});

it('offers no further try for a record that waits to be stored', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { start, readQuestions } = await setUp(async () => []);
  // Two entries are needed: a single 'Submit' would be whole and carry no failure. The missing
  // _bucket makes the service throw a NotFound error before it loads, and the older group, which
  // comes first, passes that on.
  start({ ...record, _bucket: undefined, _history: [entry('Submit'), entry('Submit')] });
  const [[, , failure]] = await readQuestions();
  expect(judgeFailure(failure)).toBe('refused');
});
