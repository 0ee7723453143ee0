/*
 * Checks how linked items are shown in a browser, as a list of names and as a table, from the
 * lookup of the items to the height they take. Most tests provide a published content with its own
 * `queryCollection`, show a field of links and read the elements that result. Answers that fail,
 * stay away or come late are played by mocks, since the list has to behave while it waits as well
 * as afterwards. The last two tests draw the table directly, without any lookup.
 */
import { TestBed } from '@angular/core/testing';
import { Compound, ErrorType, Field, FieldTemplate, FieldType, KnError, PublishedContent } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { provideContent, show, showOnPage, showValue } from '../testing/show-content';
import { FieldTable } from './field-table';

const site: Field[] = [
  { type: FieldType.Text, identifier: 'name', label: 'Name' },
  { type: FieldType.Date, identifier: 'since', label: 'Since' },
  { type: FieldType.Number, identifier: 'cranes', label: 'Cranes' },
  { type: FieldType.Choice, identifier: 'state', label: 'State' },
];
/**
 * The 0 has to show up as a value and not as an empty cell; the second item lacks two fields,
 * whose cells have to stay empty.
 */
const items = [
  { id: 1, name: 'Pier', since: '2024-03-01', cranes: 0, state: { name: 'Open', identifier: 'open' } },
  { id: 2, name: 'Tower', cranes: 2 },
];
/**
 * Both answers ignore what they are asked for: a query brings the two items whichever links are
 * looked up.
 */
const content: Partial<PublishedContent> = {
  getCollectionDefinition: async () => ({ identifier: 'site', fields: site }),
  queryCollection: async () => items,
};
/**
 * Has no template and so gives a list of names; tests of the table add one.
 */
const links = { type: FieldType.LinkList, label: 'Sites', definitionIdentifier: 'site' };
const named = (...identifiers: string[]) => identifiers.map((identifier) => ({ identifier }));

/** Once a frame is laid out. */
const sizesAreTold = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

/**
 * Takes in the row of headings too, so an expected table begins with its labels.
 */
const rowsOf = (element: HTMLElement) =>
  [...element.querySelectorAll('tr')].map((row) =>
    [...row.cells].map(({ textContent }) => textContent.trim()),
  );

// A default that a test replaces by providing its own content before it shows anything.
beforeEach(() => provideContent(content));

it.each<[string, Partial<Field>, string[][]]>([
  [
    'all fields',
    {},
    [
      ['Name', 'Since', 'Cranes', 'State'],
      ['Pier', '1/3/2024', '0', 'Open (open)'],
      ['Tower', '', '2', ''],
    ],
  ],
  [
    'the fields that the list names',
    { columns: named('cranes', 'gone', 'name') },
    [
      ['Cranes', 'Name'],
      ['0', 'Pier'],
      ['2', 'Tower'],
    ],
  ],
  [
    'the fields of the collection, also where the list was published with some of its own',
    { fields: [{ type: FieldType.Text, identifier: 'name' }], columns: named('cranes') },
    [['Cranes'], ['0'], ['2']],
  ],
  ['no field that is gone', { columns: named('gone') }, []],
])('shows %s of linked items in a table', async (_, field, expected) => {
  // The link with id 9 has no item among the answers, so none of the cases expects a row for it.
  const element = await showValue({ ...links, template: FieldTemplate.Table, ...field }, [
    { id: 1 },
    { id: 9 },
    { id: 2 },
  ]);
  expect(rowsOf(element)).toEqual(expected);
  // The label goes with its table: where no column is left, the heading must not stand alone.
  expect(element.textContent.includes('Sites')).toBe(expected.length > 0);
});

it('shows the places, links and files of linked items, but not what is for others', async () => {
  // The user is a clerk, so the field visible to "Admin" has to lose its column along with its
  // value.
  TestBed.overrideProvider(ContextProvider, { useValue: { get: () => ({ user: { roles: ['Clerk'] } }) } });
  const fields = [
    { type: FieldType.Address, identifier: 'place', label: 'Place' },
    { type: FieldType.Link, identifier: 'more', label: 'More' },
    { type: FieldType.FileList, identifier: 'plans', label: 'Plans' },
    { type: FieldType.Text, identifier: 'secret', label: 'Secret', visibleTo: 'Admin' },
  ];
  const place = { formattedAddress: 'Quay 1, Turin', lat: 45, lng: 7 };
  // `_title` is the first key that names a link, ahead of the other properties here.
  const more = { compoundType: 'Page', definitionIdentifier: 'handbook', _title: 'Handbook' };
  provideContent({
    getCollectionDefinition: async () => ({ identifier: 'site', fields }),
    queryCollection: async () => [
      { id: 1, place, more, plans: [{ title: 'Quay', url: 'https://files.example/1' }], secret: 'x' },
      { id: 2 },
    ],
  });
  const element = await showValue({ ...links, template: FieldTemplate.Table }, [{ id: 1 }, { id: 2 }]);
  // The second item has none of the fields but keeps its row, with empty cells.
  expect(rowsOf(element)).toEqual([
    ['Place', 'More', 'Plans'],
    ['Quay 1, Turin', 'Handbook', 'Quay'],
    ['', '', ''],
  ]);
  // Only the file is an anchor; the linked page is there by name alone.
  expect([...element.querySelectorAll('a')].map(({ href }) => href)).toEqual(['https://files.example/1']);
});

it('names linked items in a list, without those that are gone or hidden', async () => {
  // The null is dropped before the lookup, and 9 is left out although it carries a name of its
  // own. The names follow the order of the links, 2 before 1, and not that of the answer.
  const element = await showValue(links, [null, { id: 2 }, { id: 9, name: 'Gone' }, { id: 1 }]);
  const names = [...element.querySelectorAll('li')].map(({ textContent }) => textContent.trim());
  expect(names).toEqual(['Tower', 'Pier']);
});

it.each<[string, Partial<Field>]>([
  ['links', {}],
  ['rows of a table', { template: FieldTemplate.Table, columns: named('photo', 'about') }],
])('shows a page before its list has come, and keeps the place that %s took before', async (_, field) => {
  // Long enough to wrap in its column, so that a row is much higher than one line and the height
  // of a blank row would not pass for it.
  const about = 'Closed to the public on every second Monday of the month. '.repeat(9);
  const sites = items.map((item) => ({ ...item, about, photo: [{ url: 'pier' }] }));
  const fields = [
    { type: FieldType.ImageList, identifier: 'photo', label: 'Photo' },
    { type: FieldType.Text, identifier: 'about', label: 'About' },
    ...site,
  ];
  const queryCollection = vi.fn().mockResolvedValue(sites);
  provideContent({ getCollectionDefinition: async () => ({ identifier: 'site', fields }), queryCollection });
  const below = { type: FieldType.MultiText, value: 'Ask the harbour master' };
  // The text stands below the list, so any change in the height of the list would move it.
  const open = () => showOnPage({ ...links, ...field, value: [{ id: 1 }, { id: 2 }] }, below);
  const element = await open();
  const { height } = element.getBoundingClientRect();
  expect(height).toBeGreaterThan(100);
  // Sizes are reported after the callbacks of a frame, and the timeout runs after that. Removing
  // the element earlier could leave the height unlearned, and the second visit would have nothing
  // to keep.
  await sizesAreTold();
  element.remove();

  // Holds the answer back, so that the page can be looked at while the list is still awaited.
  const arrival = Promise.withResolvers<Compound[]>();
  queryCollection.mockReturnValue(arrival.promise);
  const showing = open();
  const text = page.getByText(below.value);
  await expect.element(text).toBeVisible();
  const { top } = text.element().getBoundingClientRect();
  // Something inert has to stand in the page for as long as the items are missing.
  expect(text.element().closest('kn-page')?.querySelector('[inert]')).not.toBeNull();
  arrival.resolve(sites);
  const shown = await showing;
  // Equal and not just close: the height learned for each link, times the same two links, has to
  // give back the first height.
  expect(shown.getBoundingClientRect().height).toBe(height);
  expect(text.element().getBoundingClientRect().top).toBe(top);
  shown.remove();

  // Nobody takes an empty screen for the end of the page.
  queryCollection.mockRejectedValue(new KnError('Lost', ErrorType.Connection));
  // A failed lookup is no longer awaited, so the kept room has to be given up.
  expect((await open()).getBoundingClientRect().height).toBeLessThan(300);
});

it('asks no longer for the items of a page that was left', async () => {
  // The promise stays pending, so only leaving the page can end the request. The type lets the
  // test read the third argument of the call.
  const queryCollection = vi.fn<PublishedContent['queryCollection']>(() => new Promise(() => undefined));
  provideContent({ ...content, queryCollection });
  // Not awaited, as the list of this page doesn't arrive.
  void showOnPage({ ...links, value: [{ id: 2 }] });
  const signal = () => queryCollection.mock.lastCall?.[2]?.signal;
  await expect.poll(signal).toMatchObject({ aborted: false });
  // Destroys the component and with it the resource, whose abort signal the loader has passed on.
  TestBed.resetTestingModule();
  expect(signal()?.aborted).toBe(true);
});

// Both ways have to lead to a new lookup without the page being opened again.
it.each([
  ['who presses', () => userEvent.click(page.getByRole('button', { name: SharedTermsTK.ActionRetry }))],
  ['the network that is back', async () => void dispatchEvent(new Event('online'))],
])('says in the place of a list that it has not come, and asks again for %s', async (_, ask) => {
  // Only the first lookup fails; the answer for the next is set further down, before the test asks
  // again.
  const queryCollection = vi.fn().mockRejectedValueOnce(new KnError('Lost', ErrorType.Connection));
  provideContent({ ...content, queryCollection });
  const element = await showValue(links, [{ id: 2 }]);
  expect(element.querySelectorAll('li')).toHaveLength(0);
  queryCollection.mockResolvedValue(items);
  await ask();
  await expect.element(page.getByRole('listitem')).toHaveTextContent('Tower');
});

// A refusal, a missing collection and an empty answer have to look the same to the user.
it.each<[string, () => Promise<Compound[]>]>([
  ['refused', () => Promise.reject(new KnError('No', ErrorType.Forbidden))],
  ['gone', () => Promise.reject(new KnError('No', ErrorType.NotFound))],
  ['empty for this user', async () => []],
])('leaves out a list that is %s, and keeps no place for it the next time', async (_, answer) => {
  const queryCollection = vi.fn(answer);
  provideContent({ ...content, queryCollection });
  const open = () => showOnPage({ ...links, value: [{ id: 2 }] });
  const element = await open();
  expect(element.innerText.trim()).toBe(CommonTK.LabelNothingHere);
  // Gives the height of nothing time to be learned: 0 for the one link, which is not the same as
  // no height at all.
  await sizesAreTold();
  element.remove();

  // The second lookup stays open. With the learned 0 the list puts up no blank items, so the page
  // can say at once that it is empty.
  queryCollection.mockReturnValue(new Promise(() => undefined));
  void open();
  await expect.element(page.getByText(CommonTK.LabelNothingHere)).toBeVisible();
  expect(document.querySelector('[inert]')).toBeNull();
});

it('keeps the place of each row of a long table until it is drawn', async () => {
  const columns = [{ type: FieldType.Text, identifier: 'name', label: 'Name' }];
  // All rows are alike, so each has the same height whether it is drawn or only has its place
  // kept.
  const rows = Array.from({ length: 300 }, () => ({ name: { type: FieldType.Text, value: 'Pier' } }));
  const { element } = await show(FieldTable, { columns, rows });
  const { height } = element.getBoundingClientRect();
  // Fewer than 300 at first proves that drawing is spread out; the poll then waits for the rest,
  // and the height must not have changed on the way.
  expect(element.textContent.match(/Pier/g)!.length).toBeLessThan(300);
  await expect.poll(() => element.textContent.match(/Pier/g)!.length).toBe(300);
  expect(element.getBoundingClientRect().height).toBe(height);
});

it('tells readers of the screen what heads a table, its columns and its rows', async () => {
  const columns = [{ type: FieldType.Text, identifier: 'name', label: 'Name' }];
  const rows = [{ name: { type: FieldType.Text, value: 'Pier' } }];
  // Together they test that hidden column headings stay in the document for screen readers, while
  // the first cell of the row becomes a heading as well.
  const cssModifiers = ['headless', 'column-heading'];
  const { element } = await show(FieldTable, { heading: 'Sites', columns, rows, cssModifiers });
  expect(element.querySelector('h3')?.textContent).toBe('Sites');
  expect(element.querySelector('table')?.ariaLabel).toBe('Sites');
  expect(
    [...element.querySelectorAll('th')].map((cell) => `${cell.scope} ${cell.textContent.trim()}`),
  ).toEqual(['col Name', 'row Pier']);
});
