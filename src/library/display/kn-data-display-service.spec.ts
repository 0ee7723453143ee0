/*
 * Checks the texts and display values that KnDataDisplayService makes, mostly through tables of
 * stored value, display info and expected result. The groups cover plain texts, numbers by
 * language, dates by time zone, logging, structured display values, data seeds and the "format"
 * function of templates. Each test builds its own service through createService, while the number
 * language is shared and has to be put back by the test that changes it.
 */
import { TestBed } from '@angular/core/testing';
import { DataSourceType, DataType, FieldType, LinkContentType, SortDirections } from '@sdk';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { toSourceConfig } from '@library/data/sources/to-source-config';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { writeNumbersIn } from '@library/foundation/number-text';
import { describeInTimeZones } from '@library/foundation/testing/time-zones';
import { KnDataDisplayService } from './kn-data-display-service';
import { setUpDisplay } from './testing/set-up-display';
import { isDataDisplayDataSeedValue } from './values/value-guards';

/**
 * Called without an argument, it provides a location service that has no getMapUrl, so places are
 * shown without a map.
 */
function createService(getMapUrl?: LocationProvider['getMapUrl']) {
  setUpDisplay({ provide: LocationProvider, useValue: { getMapUrl } });
  return TestBed.inject(KnDataDisplayService);
}

/**
 * Ordered from the top of the hierarchy down; the format 'leaf' shows just the last step.
 */
const path = [
  { id: 'quay', label: 'North Quay' },
  { id: 'pier', label: 'Pier A' },
];
const options = [{ identifier: 'a', name: 'Apple' }];
/**
 * More than two decimals on purpose, so that rounding shows: -33.868 becomes -33.87.
 */
const place = { lat: -33.868, lng: 151.209 };

// Costs are stored in hundredths, so 123450 is 1,234.50, and a whole amount such as 100 loses its
// decimals and reads '1'. Several rows declare a type that the value doesn't have: the number 5020
// as String and the string '5020' as Number both survive as text. The row with options 'none'
// makes the lookup throw and still shows 'a'. Lists without a separator are joined by '\r\n'.
it.each<[unknown, DataDisplayInfo | undefined, string | undefined]>([
  [null, undefined, undefined],
  ['', undefined, undefined],
  [' ', undefined, ' '],
  [2.5, undefined, '2.5'],
  [2.456, { type: DataType.Number, decimals: 2 }, '2.46'],
  [3, { type: DataType.Number, decimals: 2 }, '3.00'],
  [2.5, { type: DataType.Number, decimals: -1 }, '2.5'],
  [0, { format: 'bytes' }, '0 byte'],
  [999, { format: 'bytes' }, '999 byte'],
  [1536, { format: 'bytes' }, '1.54 KB'],
  [3e6, { format: 'bytes' }, '3 MB'],
  [-5, { format: 'bytes' }, '-5'],
  [false, undefined, 'No'],
  [true, { type: DataType.Boolean, options: [] }, 'Yes'],
  [false, { type: DataType.Boolean, options }, 'false'],
  [{ amount: 123450, currency: 'AUD' }, undefined, 'AUD $1,234.50'],
  [{ amount: 100, currency: 'SGD' }, undefined, 'SGD $1'],
  [{ amount: 1050, currency: 'EUR' }, undefined, 'EUR 10.50'],
  [{ _id: '1', _display: 'One' }, undefined, 'One'],
  [place, undefined, 'Lat: -33.87, Lng: 151.21'],
  [{ lat: 0, lng: 0 }, { type: DataType.GeoLocation }, undefined],
  [{ city: 'Sydney', lat: 0, lng: 0 }, { type: DataType.Address }, 'Sydney'],
  [5020, { type: DataType.String }, '5020'],
  ['5020', { type: DataType.Number, decimals: 2 }, '5020'],
  [
    { address1: '1 Quay St', suburb: '', city: 'Sydney', state: null },
    { type: DataType.Address },
    '1 Quay St, Sydney',
  ],
  [{ ...place, zoom: null }, { type: DataType.GeoLocation }, 'Lat: -33.87, Lng: 151.21'],
  [{ address1: '1 Quay St', city: 'Sydney', room: '3' }, { separator: '\n' }, '1 Quay St\nSydney'],
  [{ formattedAddress: 'Quay', city: 'Sydney' }, undefined, 'Quay'],
  [{ room: '3', venue: 'Hall' }, undefined, undefined],
  [{ id: '1', name: 'Works' }, undefined, 'Works'],
  [{ id: '1', username: 'sara', email: 's@x' }, undefined, 's@x'],
  [path, undefined, 'North Quay / Pier A'],
  [[path, path], { format: 'leaf' }, 'Pier A\r\nPier A'],
  [{ id: 'pier', label: 'Pier A', path }, { type: DataType.HierarchyUnit, format: 'leaf' }, 'Pier A'],
  ['a', { type: DataType.Choice, options }, 'Apple'],
  ['a', { type: DataType.Choice, options: 'none' } as never, 'a'],
  ['b', { type: DataType.String, options }, 'b'],
  ['a', { type: DataType.MultiChoice, options }, 'Apple'],
  [['a', 'b'], { type: DataType.MultiChoice, options, separator: ', ' }, 'Apple, b'],
  [
    2,
    { type: DataType.Choice, options: { entries: [], valueExpression: 'id', displayExpression: 'name' } },
    '2',
  ],
  [
    'a',
    {
      type: DataType.Choice,
      options: { entries: [{ id: 'a', n: 5 }], valueExpression: 'id', displayExpression: 'n' },
    },
    '5',
  ],
  [[{ a: 1 }, { a: 2 }, {}], undefined, '3 item(s)'],
  [[{ a: 1 }, { a: 2 }], { template: '{{a}}.' }, '1.\r\n2.'],
  [[{ name: 'a.pdf', id: '1' }], undefined, 'a.pdf'],
  [['b', 'A', 'c'], { sort: SortDirections.Descending, separator: ' ' }, 'A b c'],
  [['b', 'A', 'c'], { sort: SortDirections.Ascending, separator: ' ' }, 'c b A'],
  [{ value: '2024-03-01T10:00:00+00:00', tz: 'Nowhere/At_All' }, undefined, '2024-03-01T10:00:00+00:00'],
  ['05/03/2024', { type: DataType.Date }, '05/03/2024'],
  ['9 pm', { type: DataType.Time }, '9 pm'],
  ['2024-03-05T15:04:00Z', { type: DataType.DateTime }, '2024-03-05T15:04:00Z'],
  [{ any: 1 }, undefined, undefined],
  [() => 1, undefined, undefined],
])('shows %j with %j as %j', (value, info, text) => {
  // Values that don't fit their declared type warn by design, and the row with malformed options
  // logs an error; both would clutter the test output.
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  expect(createService().displayAsString(value, info)).toBe(text);
});

it.each([
  ['en', 'EUR 1,234.50', '1.54 KB', '12345.678', '7.00', '2.5 m', 'Lat: -33.87, Lng: 151.21'],
  ['it', 'EUR 1.234,50', '1,54 KB', '12345,678', '7,00', '2,5 m', 'Lat: -33,87, Lng: 151,21'],
  ['ru', 'EUR 1\u00a0234,50', '1,54 KB', '12345,678', '7,00', '2,5 m', 'Lat: -33,87, Lng: 151,21'],
])('writes numbers of every kind with the signs of %s', (language, ...texts) => {
  // Changes a setting that is shared by everything that writes numbers, so it has to come before
  // the texts are made.
  writeNumbersIn(language);
  // Runs even when the expectation fails, so a broken case can't leave its language to the tests
  // after it.
  onTestFinished(() => writeNumbersIn('en'));
  const service = createService();
  // The order has to match the columns of the table above: cost, bytes, plain number, fixed
  // decimals, template, place.
  const shown = [
    service.displayAsString({ amount: 123450, currency: 'EUR' }),
    service.displayAsString(1536, { format: 'bytes' }),
    service.displayAsString(12345.678),
    service.displayAsString(7, { type: DataType.Number, decimals: 2 }),
    service.displayAsString([{ width: 2.5 }], { template: '{{ width }} m' }),
    service.displayAsString(place),
  ];
  expect(shown).toEqual(texts);
});

// The body runs once for each time zone. Values without an offset must read the same in all of
// them, while instants must move with the zone.
describeInTimeZones('dates', (timeZone) => {
  // What clocks show at 01:00 UTC on 31 March 2024. Rome switches to summer time at that very
  // instant and jumps to 3:00, and Sydney, still on daylight time at UTC+11, reads noon.
  const here = { UTC: '1:00 AM', 'Europe/Rome': '3:00 AM', 'Australia/Sydney': '12:00 PM' }[timeZone];

  // 02:30 on this day doesn't exist in Rome, so a local time that passed through the zone's clock
  // would come out shifted. The zoned value is shown in its own zone wherever the test runs: 14:30
  // UTC plus 11 hours is 1:30 on the next day. A format that isn't known, like 'dd/MM/yyyy-HH:mm',
  // gives the default form.
  it.each<[unknown, DataDisplayInfo | undefined, string]>([
    ['2024-03-31', undefined, 'Sun 31 Mar, 2024'],
    ['2024-03-31', { format: 'DD/MM/YYYY' }, '31/03/2024'],
    ['02:30:00', undefined, '2:30 AM'],
    ['2024-03-31T02:30:00', undefined, 'Sun 31 Mar, 2024, 2:30 AM'],
    ['2024-03-31T02:30:00', { format: 'dd/MM/yyyy HH:mm' }, '31/03/2024 02:30'],
    ['2024-03-31T02:30:00', { format: 'dd/MM/yyyy-HH:mm' }, 'Sun 31 Mar, 2024, 2:30 AM'],
    ['2024-03-31T01:00:00+00:00', { type: DataType.DateTime }, `Sun 31 Mar, 2024, ${here}`],
    [
      { value: '2024-03-30T14:30:00.000+00:00', tz: 'Australia/Sydney' },
      undefined,
      'Sun 31 Mar, 2024, 1:30 AM Australia/Sydney',
    ],
  ])('show %j with %j as "%s"', (value, info, text) => {
    // Hides warnings, since the subject here is the text alone.
    vi.spyOn(console, 'warn').mockReturnValue();
    expect(createService().displayAsString(value, info)).toBe(text);
  });
});

it('shows how long ago an instant was, not how far off', () => {
  const service = createService();
  // Takes days from now, negative for the past. The value is built from the current time because
  // the distance is measured against it.
  const show = (days: number) => {
    // 864e5 is the number of milliseconds in a day. toISOString ends in "Z", which is swapped for
    // a written offset so that the value is detected as an offset date-time, the type that heeds
    // asDistanceFromNow.
    const instant = new Date(Date.now() + days * 864e5).toISOString().replace('Z', '+00:00');
    return service.displayAsString(instant, { asDistanceFromNow: true });
  };
  expect(show(-3)).toBe('3 days ago');
  // The date depends on the day of the run, so only its shape with a year is checked.
  expect(show(3)).toMatch(/, 20\d\d, /);
});

it('logs what a value looks like, not what it says', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect(createService().displayAsString({ name: 'Ada 1' }, { type: DataType.Email })).toBeUndefined();
  // Builds the expected warning: letters appear as x and digits as 0, in keys as well as values,
  // so 'Ada 1' turns into 'xxx 0'.
  const message = (type: string) =>
    `DataDisplayService.getDisplayValue - Type ${type} does not match data '{"xxxx":"xxx 0"}'`;
  // Email is tried first, then its fallback String. The fallbacks of String log warnings of their
  // own after these two, which is why only the first two calls are compared.
  expect(warn.mock.calls.slice(0, 2)).toEqual([[message('Email')], [message('String')]]);
});

describe('the display value', () => {
  // Lacks a type; the link cases add one, since the type decides whether the result is a text, a
  // web link or an attachment.
  const link = { id: 'p1', label: 'Home' };
  // A display value is a plain text where nothing more is known, and otherwise an object that says
  // how to present it. Files keep one entry each, so the one with neither address nor id comes out
  // as ''. An unanswered question still lists its options, with none selected. An address whose
  // coordinates are 0, 0 gets no marker and falls back to its text.
  it.each<[string, unknown, DataDisplayInfo | undefined, unknown]>([
    ['e-mail', 'a@b.c', undefined, { href: 'mailto:a@b.c', label: 'a@b.c', target: '_blank' }],
    ['figure that nobody has called a website', '12.5', undefined, '12.5'],
    ['cleared place', { lat: 0, lng: 0 }, { type: DataType.GeoLocation }, undefined],
    ['address without its place', { city: 'Sydney', lat: 0, lng: 0 }, { type: DataType.Address }, 'Sydney'],
    ['phone that is none', 'call me', { type: DataType.Phone }, 'call me'],
    [
      'website',
      'www.x.com',
      { type: DataType.Website },
      { href: 'www.x.com', label: 'www.x.com', target: '_blank' },
    ],
    ['lozenge', 'a@b.c', { colour: 'info' }, { label: 'a@b.c', colour: 'info' }],
    [
      'files',
      [{ label: 'A', url: 'u' }, { title: 'B', url: 'v' }, { name: 'C', id: '1' }, { name: 'D' }],
      { type: DataType.FileList },
      [{ label: 'A', href: 'u' }, { label: 'B', href: 'v' }, { label: 'C', attachmentId: '1' }, ''],
    ],
    [
      'a file alone',
      { name: 'C', id: '1' },
      { type: DataType.ImageList },
      [{ label: 'C', attachmentId: '1' }],
    ],
    ['no files', [], { type: DataType.ImageList }, []],
    [
      'options',
      'a',
      { type: DataType.Choice, options, mapToDataDisplayOptions: true },
      { options, selected: ['a'] },
    ],
    [
      'unanswered question',
      null,
      { type: DataType.Boolean, options: [], mapToDataDisplayOptions: true },
      {
        options: [
          { identifier: 'true', name: 'Yes' },
          { identifier: 'false', name: 'No' },
        ],
        selected: [],
      },
    ],
    ['place', place, { type: DataType.GeoLocation }, { marker: place, label: 'Lat: -33.87, Lng: 151.21' }],
    [
      'address',
      { city: 'Sydney', ...place, zoom: 3 },
      { type: DataType.Address },
      { marker: { ...place, zoom: 3 }, label: 'Sydney' },
    ],
    ['page', { ...link, type: LinkContentType.Page }, { type: DataType.Link }, 'Page / Home'],
    [
      'untyped page',
      { ...link, type: LinkContentType.Page },
      { type: DataType.Link, hideType: true },
      'Home',
    ],
    [
      'web link',
      { ...link, type: LinkContentType.Url },
      { type: DataType.Link },
      { label: 'URL / Home', href: 'p1', displayAsLink: true, target: '_blank' },
    ],
    [
      'attachment link',
      { ...link, type: LinkContentType.Attachment },
      { type: DataType.Link },
      { label: 'Attachment / Home', attachmentId: 'p1', displayAsLink: true },
    ],
    [
      'signature',
      'data:image/png;base64,AA',
      { type: DataType.Signature },
      { signature: 'data:image/png;base64,AA' },
    ],
  ])('of: %s', (_, value, info, expected) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // toEqual disregards keys that are undefined, so a result may carry such keys without failing.
    expect(createService().displayAsDataDisplayValue(value, info)).toEqual(expected);
  });

  it('of: place, as a map where there is a map service', () => {
    // A fixed answer makes the image address predictable and records the arguments.
    const getMapUrl = vi.fn(() => 'map.png');
    const value = createService(getMapUrl).displayAsDataDisplayValue(place, {
      type: DataType.GeoLocation,
      format: 'map',
    });
    // The text stays beside the map, so the place can be read without the image.
    expect(value).toEqual(['Lat: -33.87, Lng: 151.21', { imageUrl: 'map.png' }]);
    // Pins the order of the arguments: latitude before longitude, then the whole place.
    expect(getMapUrl).toHaveBeenCalledWith(place.lat, place.lng, place, 15, { width: 640, height: 422 });
  });
});

describe('a data seed', () => {
  // The note is empty and "list" is absent, to show which outputs drop out of the visible items.
  const seed = { _id: '1', _display: 'One', code: 'C1', mail: 'a@b.c', note: '' };
  // Only the note asks to be hidden when empty. The exclamation mark is for the compiler, as the
  // return type of toSourceConfig allows undefined.
  const source = toSourceConfig({
    type: DataSourceType.Bucket,
    id: 'x',
    outputs: { _id: 'id', _display: 'name', code: 'code', mail: 'mail', note: 'note', list: 'list' },
    outputFields: { mail: { type: FieldType.Email, label: 'Mail' }, list: { type: FieldType.LinkList } },
    outputDescriptors: ['code', 'note', 'mail', 'list'].map((output) => ({
      output,
      hideEmpty: output === 'note',
    })),
  })!;

  it('shows its display text and visible items', () => {
    const info = { type: DataType.DataSeed, sourceConfig: source };
    const value = createService().displayAsDataDisplayValue(seed, info);
    // toMatchObject ignores further keys but compares array lengths, so this also proves that note
    // and list give no items.
    expect(value).toMatchObject({
      display: 'One',
      visibleItems: [
        { item: { term: undefined, data: 'C1' } },
        { item: { term: 'Mail', data: { href: 'mailto:a@b.c' } } },
      ],
    });
    expect(isDataDisplayDataSeedValue(value)).toBe(true);
  });

  it('counts its display text among the items as asked', () => {
    const service = createService();
    // Reduces the items to the names of their outputs, which makes both selection and order
    // visible.
    const itemsOf = (shown?: boolean) =>
      service.getDataSeedVisibleItems(seed, source, shown).map(({ mapping }) => mapping.to);
    // Leaving the flag out has to mean the same as false.
    expect(itemsOf()).toEqual(['code', 'mail']);
    expect(itemsOf(false)).toEqual(['code', 'mail']);
    // The display text takes its place between the other items, after code and before mail, and
    // isn't simply put first.
    expect(itemsOf(true)).toEqual(['code', '_display', 'mail']);
  });

  it('shows nothing when it is missing', () => {
    const info = { type: DataType.DataSeed, sourceConfig: source };
    const value = createService().displayAsDataDisplayValue(undefined, info);
    // Strict on purpose: keys that hold undefined must be present too, which toEqual would not
    // notice.
    expect(value).toStrictEqual({
      dataSeed: undefined,
      sourceConfig: source,
      display: undefined,
      visibleItems: [],
    });
    // Even without a seed the value must be recognised as one, because the field description
    // relies on that to show an empty selection.
    expect(isDataDisplayDataSeedValue(value)).toBe(true);
  });
});

it('formats dates and hierarchies in templates', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const service = createService();
  // Stands in for the context that template expressions pass as last argument.
  const context = { self: {} };
  // Bound because the calls below use it as a loose function.
  const format = service.displayForTemplateExpression.bind(service);
  expect(format('2024-03-31', 'Date', context)).toBe('Sun 31 Mar, 2024');
  expect(format('2024-03-31', 'Date', 'dd/MM/yyyy', context)).toBe('31/03/2024');
  // A null first format is passed over in favour of the second.
  expect(format('2024-03-31', 'Date', null, 'MM/yyyy', context)).toBe('03/2024');
  expect(format(path, 'Hierarchy', 'leaf', context)).toBe('Pier A');
  // The field type is accepted but the number isn't a date, so the result is undefined and nothing
  // is logged.
  expect(format(5, 'Date', context)).toBeUndefined();
  // Has to stand before the next call, which does warn.
  expect(warn).not.toHaveBeenCalled();
  // Here the context lands in the place of the field type, as when a template names none.
  expect(format('x', context)).toBeUndefined();
  // The message falls back to "Text" because the object passed as type has no name to print.
  expect(warn.mock.lastCall![0]).toContain('unsupported type "Text". Only Date, DateTime, Hierarchy are');
});
