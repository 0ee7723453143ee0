/*
 * Renders fields of published content and compares what a reader sees and where the links lead.
 * Most tests show one value through showValue; the descriptions are rendered as components of
 * their own through show, and notices through showOnPage. Several checks measure heights or
 * visibility, so they need a browser that does real layout.
 */
import { FieldTemplate, FieldType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { normalizeRuntimeField } from '@library/form-engine/definition/normalize-runtime-field';
import { ChoiceDescription } from '../descriptions/choice-description';
import { MediaDescription } from '../descriptions/media-description';
import { provideContent, show, showOnPage, showValue } from '../testing/show-content';

// Sets the defaults for every test; one that needs other answers calls provideContent again before
// it shows anything.
beforeEach(() => provideContent());

/**
 * Line breaks and indents of the templates count as text, so runs of them shrink to one space
 * before comparing.
 */
const textOf = ({ textContent }: Element) => textContent.replace(/\s+/g, ' ').trim();

// An empty expectation means that the field must take no room at all. The rows with 0 and false
// keep apart values that are falsy from those that are missing.
it.each<[FieldType, unknown, string]>([
  [FieldType.Date, '2024-03-01', '2024-03-01'],
  [FieldType.Number, 0, '0'],
  [FieldType.Bool, false, 'false'],
  [FieldType.MultiChoice, ['a', 'b'], 'a,b'],
  [FieldType.Choice, { name: 'Yes', identifier: 'yes' }, 'Yes (yes)'],
  [FieldType.Choice, 'yes', 'yes'],
  [FieldType.MultiText, 'Wear a *vest*', 'Wear a vest'],
  [FieldType.Link, { _id: 4, title: 'Pier' }, 'Pier'],
  [FieldType.Link, { id: 4, name: 'Pier' }, 'Pier'],
  [FieldType.GeoLocation, null, 'geo_location_input_field_latitude_label:'],
  [FieldType.GeoLocation, { lat: 0, lng: 0, zoom: 3 }, ''],
  [FieldType.Address, null, ''],
  [FieldType.Phone, null, ''],
  [FieldType.Text, null, ''],
  [FieldType.ImageList, [], ''],
  [FieldType.ImageList, [null], ''],
  [FieldType.FileList, [null, { title: 'Plan', url: '/a' }], 'Plan'],
  [FieldType.FileList, [{ title: null, url: null }], ''],
  [FieldType.FileList, { title: 'Of a time with one file', url: '/a' }, 'Of a time with one file'],
])('shows a value of type %s: %j', async (type, value, expected) => {
  const element = await showValue({ type }, value);
  expect(textOf(element)).toContain(expected);
  // Every text contains the empty one, so for those rows the check above proves nothing and the
  // height has to.
  if (!expected) expect(element.querySelector('kn-field')).toHaveProperty('offsetHeight', 0);
});

it('shows the pictures in a text', async () => {
  provideContent({ getAssetUrl: async (id) => `https://assets.test/${id}` });
  const element = await showValue({ type: FieldType.MultiText }, '!img(a1 width=100)');
  // The address of a picture arrives through a promise, so it may be set after the first
  // rendering. The width in the markup, 100, has to come back as w=100.
  await expect.poll(() => element.querySelector('img')?.src).toBe('https://assets.test/a1?w=100');
});

it('shows all parts of an address, known or not', async () => {
  const element = await showValue({ type: FieldType.Address }, { city: 'Turin', lat: 0 });
  expect(element.innerText).toContain('Turin');
  const parts = [...element.querySelectorAll('dd')].map(textOf);
  // Parts without a value keep their place: the city is the fourth of ten and the latitude the
  // eighth. A latitude of 0 is shown here, as no longitude of 0 stands beside it.
  expect(parts).toEqual(['', '', '', 'Turin', '', '', '', '0', '', '']);
});

it('shows nothing of the cleared position of an address', async () => {
  // Both coordinates at 0 stand for a position that was cleared, so neither zero may appear,
  // unlike the single 0 in the test above.
  const element = await showValue({ type: FieldType.Address }, { city: 'Turin', lat: 0, lng: 0 });
  expect([...element.querySelectorAll('dd')].map(textOf).join('')).toBe('Turin');
});

it.each<[FieldType, string, string]>([
  [FieldType.Phone, '112', 'tel:112'],
  [FieldType.Email, 'a@pier.example', 'mailto:a@pier.example'],
  [FieldType.Website, 'pier.example/a', 'http://pier.example/a'],
  [FieldType.Website, 'javascript:alert(1)', 'unsafe:javascript:alert(1)'],
])('leads from a %s to where it names, and says whose it is', async (type, value, address) => {
  const element = await showValue({ type, label: 'Office' }, value);
  const link = element.querySelector('a')!;
  expect([link.getAttribute('href'), link.ariaLabel, textOf(link)]).toEqual([
    address,
    `Office: ${value}`,
    value,
  ]);
  // Fixes the font so that the height does not depend on the defaults of the browser. A line is
  // then 24px high, so the rest of the 44 has to come from the style of the link.
  element.style.font = '16px/1.5 sans-serif';
  expect(link.offsetHeight, 'room for a thumb').toBeGreaterThanOrEqual(44);
});

it('leads to files in windows of their own, but not to scripts', async () => {
  const files = [
    { title: '<img src=x onerror=alert(1)>.pdf', url: 'https://files.example/1' },
    { title: 'Rules', url: 'javascript:alert(1)' },
  ];
  const links = (await showValue({ type: FieldType.FileList }, files)).querySelectorAll('a');
  expect([...links].map((link) => [textOf(link), link.getAttribute('href'), link.target])).toEqual([
    [files[0].title, files[0].url, '_blank'],
    ['Rules', 'unsafe:javascript:alert(1)', '_blank'],
  ]);
});

it('plays sounds and videos, and leaves out videos without an address', async () => {
  // The second entry has a title but no url, so just one video may be drawn from the two.
  const media = [{ url: 'https://files.example/1', title: 'A signal' }, { title: 'Lost' }];
  const sounds = await showValue({ type: FieldType.SoundList }, media);
  const videos = await showValue({ type: FieldType.VideoList }, media);
  expect(sounds.querySelectorAll('audio[aria-label="A signal"]')).toHaveLength(1);
  expect(videos.querySelectorAll('video')).toHaveLength(1);
});

it('describes files below the label of their field, those of forms without their addresses', async () => {
  // One file is stored with a form and has id and name, the other is published and has title and
  // url. The short label has to win over the long one.
  const inputs = {
    field: normalizeRuntimeField({ type: FieldType.FileList, label: 'Rules and plans', shortLabel: 'Rules' }),
    content: [
      { id: '1', name: 'stored.pdf' },
      { title: 'Published', url: 'https://files.example/2' },
    ],
  };
  const { element } = await show(MediaDescription, inputs);
  expect([...element.querySelectorAll('dt, dd')].map(textOf)).toEqual(['Rules', 'stored.pdf', 'Published']);
  const addresses = [...element.querySelectorAll('a')].map((link) => link.getAttribute('href'));
  // The stored file has no href at all, as its address is not known until somebody opens it.
  expect(addresses).toEqual([null, 'https://files.example/2']);
});

it('describes a choice, with the other options behind it', async () => {
  const options = ['a', 'b', 'c'].map((identifier) => ({ identifier, name: identifier.toUpperCase() }));
  const field = normalizeRuntimeField({ type: FieldType.Choice, label: 'Level', options });
  const { element, set } = await show(ChoiceDescription, { field, content: 'b' });
  // The options that were not chosen are in the document but hidden, so a search of the elements
  // alone would find them too.
  const isSeen = (item: Element) => item.checkVisibility();
  const seen = () => [...element.querySelectorAll('dt, li')].filter(isSeen).map(textOf);
  expect(seen()).toEqual(['Level', 'B']);
  // The content is still 'b', but a separator offers nothing to choose, so the value must vanish
  // along with the old field.
  await set({ field: normalizeRuntimeField({ type: FieldType.Separator, label: 'Level' }) });
  expect(textOf(element)).toContain(CommonTK.LabelNothingSelected);
});

// Without a template the text stands alone, with no message around it. The third column only tells
// whether an icon is expected; its name is not compared.
it.each([
  [undefined, null, null],
  [FieldTemplate.Alert, 'error raised', 'errorSolid'],
  [FieldTemplate.Content, 'content untinted-background', null],
])('makes a notice of a text whose template is %s', async (template, classes, icon) => {
  const element = await showOnPage({ type: FieldType.MultiText, template, value: 'The **crane** moves' });
  // Bound to the end only, so that text before the sentence does not matter. The asterisks must be
  // gone, which shows that the markup was rendered inside the notice too.
  expect(textOf(element.querySelector('kn-field')!)).toMatch(/The crane moves$/);
  expect(element.querySelector('kn-message')?.className ?? null).toBe(classes);
  expect(!!element.querySelector('kn-icon')).toBe(!!icon);
});
