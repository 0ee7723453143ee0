/*
 * Saves three records on a local platform and checks that each filter, sent as a real query, finds
 * exactly those it names. On its way a value is serialized by one configuration and read back by
 * another, so anything lost in the text shows up as a wrong result. The records sit on the edges
 * of a day, where a bound that is off by a minute or a zone finds too much or too little. Filters
 * for users are compared with a selection made here from all users.
 */
import { FieldType, FormData, FormDataClient, Query, QueryOperators, UserInfo, UsersClient } from '@sdk';
import { draftSample, project, signIn } from '@sdk/testing/local-platform';
import { describeInTimeZones } from '@sdk/testing/time-zones';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import type { DataLoader } from '@library/data/loaders/data-loader';
import { FilterConfig } from './filter-config';
import type { FilterEntry, FilterValue } from './filter-entry';

/**
 * A time without an offset is read on the device's clock. Where that is one hour ahead of UTC,
 * 2024-03-31T00:00:00 becomes 2024-03-30T23:00:00.000+00:00.
 */
const instant = (time: string) => new Date(time).toISOString().replace('Z', '+00:00');
/**
 * The value is in UTC. Rome changes from +01:00 to +02:00 on 31 March 2024, so that day begins
 * there at 23:00 UTC on the 30th and ends at 22:00 UTC on the 31st.
 */
const inRome = (value: string) => ({ value, tz: 'Europe/Rome' });
/**
 * The display text follows from the id, so a record that is rebuilt from its id alone equals the
 * one that was passed in.
 */
const seed = (_id: string) => ({ _id, _display: `The ${_id}` });
const option = (identifier: string) => ({ identifier, name: identifier });
const unitOf = (id: string) => ({ id, label: `The ${id}`, path: [{ id, label: `The ${id}` }] });

/**
 * Answers for any id, so reading a value back does not depend on records that exist on the
 * platform.
 */
const loader = { get: async (id: string) => seed(id), sourceConfig: {} } as unknown as DataLoader;
const units = { getUnit: async (id: string) => unitOf(id) } as unknown as HierarchyUnitLoader;

/** Every filter takes the way through the address. */
async function queryFor(type: FilterType, value: FilterValue, more: Partial<FilterEntry>): Promise<Query> {
  // The additions come last, so the identifier of a case replaces x.
  const entry = { type, identifier: 'x', label: '', ...more };
  const write = new FilterConfig([entry], units).serializeAll({ [entry.identifier]: value });
  // A second configuration with its own copy of the entry: only the written texts pass from one to
  // the other.
  const manager = new FilterConfig([{ ...entry }], units);
  return manager.toQuery(await manager.deserializeAll(write));
}

describeInTimeZones('filters find exactly what they name', () => {
  // Marks the records of this run. It is saved in multiText and asked for in each query of
  // samples, so records left by other runs are not counted.
  const run = crypto.randomUUID();
  let samples: FormDataClient;
  let users: UsersClient;

  beforeAll(async () => {
    const { client } = await signIn();
    samples = new FormDataClient(client, { ...project, bucket: 'samples' });
    users = new UsersClient(client);
    // On the first and the last minute of a day, and on the first of the next.
    const records: Partial<FormData>[] = [
      {
        text: 'dawn',
        quantity: 5,
        cost: { amount: 1050, currency: 'AUD' },
        date: '2024-03-31',
        time: '00:00:00',
        dateTime: '2024-03-31T00:00:00',
        zonedDateTime: inRome('2024-03-30T23:00:00.000+00:00'),
        _completedAt: instant('2024-03-31T00:00:00'),
        boolRadio: true,
        choiceRadio: 's',
        multiChoice: ['s', 'm'],
        colleague: seed('ann'),
        anyUnit: unitOf('berth-1'),
      },
      {
        text: 'dusk',
        quantity: 10,
        date: '2024-03-31',
        time: '23:59:20',
        dateTime: '2024-03-31T23:59:20',
        zonedDateTime: inRome('2024-03-31T21:59:20.000+00:00'),
        _completedAt: instant('2024-03-31T23:59:30'),
        boolRadio: false,
        choiceRadio: 'm',
        multiChoice: ['m'],
        colleague: seed('bo'),
        anyUnit: unitOf('pier-a'),
      },
      {
        text: 'after',
        quantity: 11,
        date: '2024-04-01',
        time: '12:00:00',
        dateTime: '2024-04-01T00:00:00',
        zonedDateTime: inRome('2024-03-31T22:00:00.000+00:00'),
        _completedAt: instant('2024-04-01T00:00:00'),
      },
    ];
    await Promise.all(records.map((record) => samples.save(draftSample({ ...record, multiText: run }))));
  });

  // Both ends name the same day, which counts in full: 23:59:20 is inside, midnight of the next
  // day is not.
  const day = { from: '2024-03-31', to: '2024-03-31' };
  // Both ends name the same minute, and the upper one reaches to its last moment. So dusk is
  // found, at 20 or 30 seconds past.
  const lastMinute = { from: '2024-03-31T23:59:00', to: '2024-03-31T23:59:00' };
  const byDay = { inputType: FieldType.Date };

  // Where a field holds an object, queryIdentifier names the part that is compared, such as
  // anyUnit.id. The unit pier-a also finds dawn, whose unit berth-1 lies below it. The record
  // named after has no cost, choice, colleague or unit and must stay out of those results.
  it.each<[keyof typeof FilterType, string, FilterValue, string, Partial<FilterEntry>?]>([
    ['Text', 'text', 'dawn', 'dawn'],
    ['TextArray', 'multiChoice', ['s'], 'dawn'],
    ['Number', 'quantity', 10, 'dusk'],
    ['NumberRange', 'quantity', { from: 5, to: 10 }, 'dawn dusk'],
    ['Cost', 'cost', { amount: 1050, currency: 'AUD' }, 'dawn'],
    ['Bool', 'boolRadio', 'false', 'dusk'],
    ['Choice', 'choiceRadio', 'm', 'dusk'],
    ['OptionArray', 'choiceRadio', [option('s'), option('m')], 'dawn dusk'],
    ['OptionArray', 'multiChoice', [option('s')], 'dawn', { queryOperator: QueryOperators.Contains }],
    ['DataSeed', 'colleague', seed('ann'), 'dawn'],
    [
      'DataSeedArray',
      'colleague',
      [seed('ann'), seed('bo')],
      'dawn dusk',
      { queryIdentifier: 'colleague._id' },
    ],
    ['HierarchyUnit', 'anyUnit', unitOf('pier-a'), 'dawn dusk', { queryIdentifier: 'anyUnit.id' }],
    ['User', '_createdBy', [seed('admin')], 'after dawn dusk'],
    ['Date', 'date', '2024-04-01', 'after'],
    ['Time', 'time', '00:00:00', 'dawn'],
    ['Datetime', 'dateTime', '2024-04-01T00:00:00', 'after'],
    [
      'ZonedDatetime',
      'zonedDateTime',
      inRome('2024-03-31T22:00:00.000+00:00'),
      'after',
      { queryIdentifier: 'zonedDateTime.value' },
    ],
    ['DateRange', 'date', day, 'dawn dusk'],
    ['TimeRange', 'time', { from: '12:00:00', to: '23:59:00' }, 'after dusk'],
    ['DatetimeRange', 'dateTime', day, 'dawn dusk', byDay],
    ['DatetimeRange', 'dateTime', lastMinute, 'dusk'],
    ['DatetimeRange', '_completedAt', day, 'dawn dusk', byDay],
    ['DatetimeRange', '_completedAt', lastMinute, 'dusk'],
    [
      'ZonedDatetimeRange',
      'zonedDateTime',
      { from: inRome('2024-03-31T21:59:00.000+00:00'), to: inRome('2024-03-31T21:59:00.000+00:00') },
      'dusk',
      { queryIdentifier: 'zonedDateTime.value' },
    ],
  ])('%s of "%s" at %o: %s', async (type, identifier, value, expected, more) => {
    const query = await queryFor(FilterType[type], value, { identifier, loader, ...more });
    const found = await samples.query(query.eq('multiText', run));
    // The records are saved in parallel and queried without an order, so the names are sorted
    // before they are compared.
    expect(
      found
        .map((record) => record['text'])
        .sort()
        .join(' '),
    ).toBe(expected);
  });

  it.each<[keyof typeof FilterType, FilterValue, (user: UserInfo) => boolean, Partial<FilterEntry>?]>([
    ['UserStatus', 'Inactive', (user) => !!user.lastActivationReason],
    ['Company', [seed('2')], (user) => user.company?.id === '2', { queryIdentifier: 'company.id' }],
  ])('users by %s %o', async (type, value, isMeant, more) => {
    const namesOf = (found: UserInfo[]) => found.map(({ username }) => username);
    const found = await users.query(await queryFor(FilterType[type], value, { loader, ...more }));
    // Two empty lists would be equal and prove nothing, so at least one user has to be found.
    expect(found.length).toBeGreaterThan(0);
    // The same condition is applied here to all users. The lists are compared in order, so both
    // queries must return users in the same sequence.
    expect(namesOf(found)).toEqual(namesOf((await users.query()).filter(isMeant)));
  });
});
