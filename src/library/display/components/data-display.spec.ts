/*
 * Renders display values and checks by the DOM which component each shape of value gets, what text
 * it shows and when nothing appears. Apart from the last test, the cases go through one helper
 * that sets up the providers, sets the value and waits until the view is stable. An option of the
 * helper puts a plain table cell in the place of the normal display. The last test leaves the DOM
 * out and asks the display service and the registry directly.
 */
import { ApplicationRef, Component, Type, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { DataSourceType, DataType, isNotNull } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { defaultUsersSourceConfig } from '@library/data/sources/to-source-config';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { setUpDisplay } from '../testing/set-up-display';
import { DataDisplay } from './data-display';
import { DataDisplayComponentRegistry } from './data-display-component-registry';
import { KnDataDisplayComponentRegistry } from './kn-data-display-component-registry';
import { KnDataDisplayPlainTableComponentRegistry } from './kn-data-display-plain-table-component-registry';

const signature = 'data:image/png;base64,AA';
const place = { lat: 1, lng: 2 };

/**
 * A cell as a table would host it, with its own registry bound at the component. `useExisting`
 * takes the instance of the outer injector, which looks up its own inner registry there and not at
 * this cell, so the binding doesn't lead back to itself.
 */
@Component({
  selector: 'kn-test-cell',
  imports: [DataDisplay],
  template: '<kn-data-display [data]="data()" />',
  providers: [
    { provide: DataDisplayComponentRegistry, useExisting: KnDataDisplayPlainTableComponentRegistry },
  ],
})
class PlainCell {
  readonly data = input<DataDisplayValue>();
}

async function show(data: unknown, { maps = true, type = DataDisplay as Type<unknown> } = {}) {
  // Without maps the provider is an empty object, so the missing `getMapUrl` is what makes a place
  // show without a button.
  const location = maps ? { getMapUrl: () => 'data:,' } : {};
  setUpDisplay(provideRouter([]), { provide: LocationProvider, useValue: location });
  const fixture = TestBed.createComponent(type);
  fixture.componentRef.setInput('data', data);
  await fixture.whenStable();
  return fixture.nativeElement as HTMLElement;
}

it.each<[unknown, string, string?]>([
  [' x ', ' x '],
  [0, '0'],
  [false, 'false'],
  [{ label: 'Late', colour: 'error' }, 'Late', '.kn-lozenge.error'],
  [{ icon: 'info', colour: 'error' }, '', 'kn-icon.error'],
  [{ label: 'A', href: 'www.b.c' }, 'A', 'a[href="http://www.b.c"][target=_self]'],
  [{ label: 'A', href: 'köln.example/ä' }, 'A', 'a[href="http://köln.example/ä"]'],
  [{ label: 'A', href: 'mailto:a@b.c', target: '_blank' }, 'A', 'a[href="mailto:a@b.c"][target=_blank]'],
  [{ label: 'A', href: 'B', displayAsLink: false }, 'A', 'span'],
  [{ label: 'A', routerLink: ['/', 'p1'] }, 'A', 'a[href="/p1"]'],
  [{ label: 'A', attachmentId: '1' }, 'A', 'a'],
  [{ label: 'A', attachmentId: '1', displayAsLink: false }, 'A', 'span'],
  [{ imageUrl: 'data:,', alt: 'Quay' }, '', 'img[alt=Quay]'],
  [{ marker: place }, '', 'kn-map'],
  [{ marker: place, label: 'Quay' }, 'Quay', 'button'],
  [{ label: 'Notes', content: { markdown: 'x' } }, 'Notes', 'button'],
  [{ signature, label: 'Signed' }, 'Signed', 'button'],
])('shows %j as "%s"', async (data, text, selector = 'kn-data-display-primitive') => {
  const host = await show(data);
  expect(host.textContent).toBe(text);
  expect(host.querySelector(selector)).not.toBeNull();
});

it('opens a signature also by the text beside the button', async () => {
  const host = await show({ signature, label: 'Signed' });
  // A hit test five pixels inside the text must find the button and not the span, which proves
  // that the clickable area reaches over the label. It needs real layout, as coordinates mean
  // nothing without it.
  const { left, top } = host.querySelector('span')!.getBoundingClientRect();
  expect(document.elementFromPoint(left + 5, top + 5)).toBe(host.querySelector('button'));
});

it('keeps a long status within its place', async () => {
  const host = await show({ label: 'Waiting for the approval of the client', colour: 'info' });
  host.style.width = '10rem';
  // A scroll width above the client width would mean that the label sticks out of the 10rem box
  // instead of being shortened or wrapped.
  expect(host.scrollWidth).toBe(host.clientWidth);
});

it('offers no map without a map service', async () => {
  const host = await show({ marker: place, label: 'Quay' }, { maps: false });
  expect(host.querySelector('button')).toBeNull();
});

// The second member is the number of warnings. An extra key, an unknown colour or a bare list is a
// value that no component accepts, which is reported once. A blank text or null is no mistake in
// the data, so it stays silent although it shows nothing either.
it.each([
  [{ label: 'A', colour: 'info', more: 1 }, 1],
  [{ label: 'A', colour: 'pink' }, 1],
  [['A'], 1],
  [' ', 0],
  [null, 0],
])('shows nothing for %j', async (data, warnings) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const host = await show(data);
  expect(host.children).toHaveLength(0);
  expect(warn).toHaveBeenCalledTimes(warnings);
});

// A link loses its anchor by default, but an explicit `displayAsLink: true` in the value wins. A
// signature shrinks to an icon, and a place is replaced by its label, which then counts as a plain
// text.
it.each([
  [{ label: 'A', href: 'B' }, 'kn-data-display-href span'],
  [{ label: 'A', href: 'B', displayAsLink: true }, 'a'],
  [{ signature }, 'kn-icon'],
  [{ marker: place, label: 'Quay' }, 'kn-data-display-primitive'],
])('shows %j in a plain table', async (data, selector) => {
  const host = await show(data, { type: PlainCell });
  expect(host.querySelector(selector)).not.toBeNull();
});

describe('options', () => {
  const options = [
    { identifier: 'a', name: 'Apple' },
    { identifier: 'b', name: 'Pear' },
  ];

  it('show what is chosen, and the others on demand', async () => {
    // No option has the identifier 'gone', so it must appear under the identifier itself, after
    // 'Pear' as in the selection.
    const host = await show({ options, selected: ['b', 'gone'] });
    const header = host.querySelector<HTMLElement>('[expanderHeader]')!;
    expect(header.innerText).toContain('Pear\ngone');
    // `innerText` leaves out what isn't rendered, so this holds only while the expander is closed.
    expect(host.innerText).not.toContain('Apple');
    header.querySelector('button')!.click();
    // The helper returns the element and not the fixture, so the wait for the render after the
    // click goes through the application.
    await TestBed.inject(ApplicationRef).whenStable();
    expect(host.innerText).toContain('Apple');
  });

  it('stand alone when all are chosen', async () => {
    const host = await show({ options, selected: ['a', 'b'] });
    expect(host.querySelector('kn-expander')).toBeNull();
    expect(host.innerText).toBe('Apple\nPear');
  });

  it('say that nothing is chosen', async () => {
    const host = await show({ options, selected: [] });
    expect(host.innerText.trim()).toBe('Nothing Selected');
  });
});

it('shows a data seed with its visible items', async () => {
  const mapping = { from: 'town', to: 'town' };
  // The seed itself is undefined and reads as nothing selected, yet its visible items are still
  // listed: one term, and a cell for each of the two towns.
  const host = await show({
    dataSeed: undefined,
    sourceConfig: { type: DataSourceType.Users },
    display: undefined,
    visibleItems: [{ item: { term: 'Town', data: ['Aberdeen', 'Bergen'] }, mapping }],
  });
  expect(host.querySelector('span')!.textContent).toBe('Nothing Selected');
  expect(host.querySelector('dt')!.textContent!.trim()).toBe('Town');
  expect([...host.querySelectorAll('dd')].map((cell) => cell.textContent)).toEqual(['Aberdeen', 'Bergen']);
});

// Guards the contract between the display service and the registry: whatever the service makes of
// a value, even one that doesn't fit the given type, must have a component or be blank.
it('has a component, or nothing to show, for any value read as any type', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  setUpDisplay();
  const display = TestBed.inject(DataDisplayService);
  const registry = TestBed.inject(KnDataDisplayComponentRegistry);
  const scalars = [
    undefined,
    null,
    '',
    ' ',
    'text',
    '2024-02-30',
    0,
    NaN,
    true,
    {},
    { _id: '1', _display: '' },
  ];
  const records = [
    { ...place, zoom: null, city: 'Porto' },
    { amount: NaN, currency: 'EUR' },
    { value: '2024-03-01T10:00:00+00:00', tz: 'No/Where' },
    { id: '1', label: '', type: 'Url' },
    { id: '1', label: '', path: [{ id: '1', label: '' }] },
    { name: '', url: '', title: null },
  ];
  const single = [...scalars, ...records];
  // The 11 scalars and 6 records make 17 single values. Each also stands in a list of one, and
  // three odd lists are added, so 37 values run for each pair of type and info.
  const values = [...single, ...single.map((value) => [value]), [], [[]], [['a'], null]];
  const infos = [
    {},
    { mapToDataDisplayOptions: true, options: [] },
    { sourceConfig: defaultUsersSourceConfig() },
  ];
  // A list counts as shown when each of its items does, at any depth, so an empty list passes. A
  // blank value needs no component.
  const isShown = (value: unknown): boolean =>
    Array.isArray(value)
      ? value.every(isShown)
      : !isNotNull(value) || String(value).trim() === '' || !!registry.get(value);

  for (const type of [undefined, ...Object.values(DataType)]) {
    for (const info of infos) {
      const shown = values.map((value) => display.displayAsDataDisplayValue(value, { type, ...info }));
      // Comparing the leftovers with an empty list makes a failure print the values themselves,
      // and the message names the type and info that led to them.
      expect(
        shown.filter((value) => !isShown(value)),
        `${type} ${JSON.stringify(info)}`,
      ).toEqual([]);
    }
  }
});
