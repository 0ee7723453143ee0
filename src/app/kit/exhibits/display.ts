/*
 * Shows stored values, display values, a group and the layouts of a list. Raw samples pass through
 * the display service, which turns them into display values, while others are written by hand. A
 * further list goes through the registered components and picks for each the first value it
 * accepts from both sets, so the samples have to be converted before it is built. The display
 * service and the location provider come from the component's own providers and hold for what it
 * renders.
 */
import { Component, inject, reflectComponentType } from '@angular/core';
import { DataSourceType, DataType, FieldType, LinkContentType } from '@sdk';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayListItem, DataDisplayValue } from '@library/data/display/data-display-value';
import { toSourceConfig } from '@library/data/sources/to-source-config';
import { KnDataDisplayComponentRegistry } from '@library/display/components/kn-data-display-component-registry';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { DataDisplayGroup } from '@library/display/list/data-display-group';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { LocationProvider } from '@library/foundation/location/location-provider';

/**
 * Draws a path on a plain ground as a data URL. The path uses viewBox units, so its points must
 * lie within the given width and height to be seen. Encoding keeps the # of the colours from
 * ending the URL early.
 */
const drawing = (width: number, height: number, path: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><rect width="100%" height="100%" fill="#dde7ea"/><path d="${path}" fill="none" stroke="#177e89" stroke-width="3"/></svg>`,
  )}`;
const signature =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

/**
 * Shared by both samples of a place and by the marker of the ready map.
 */
const place = { lat: 51.4545, lng: -2.5879 };
/**
 * Only the hook has content, so the samples of chosen options cover options with and without it.
 * The samples refer to options by identifier.
 */
const options = [
  { identifier: 'hook', name: 'Crane hook', content: '**Crane hook**: check the safety latch.' },
  { identifier: 'rope', name: 'Rope' },
  { identifier: 'sling', name: 'Sling of the second crane, with its shackles' },
];

/**
 * The keys town and mail must agree in three places: outputs lists them, outputFields gives them
 * type and label, and outputDescriptors names them again.
 */
const suppliers = toSourceConfig({
  type: DataSourceType.Bucket,
  id: 'suppliers',
  outputs: { _display: 'name', town: 'town', mail: 'mail' },
  outputFields: {
    town: { type: FieldType.Text, label: 'Town' },
    mail: { type: FieldType.Email, label: 'E-mail' },
  },
  outputDescriptors: [{ output: 'town' }, { output: 'mail' }],
});
/**
 * Has the shape of the outputs above, not of the source: the name is already under _display.
 */
const supplier = { _id: '1', _display: 'Ropes & Sons', town: 'Aberdeen', mail: 'office@ropes.example' };

/**
 * The third part is optional. Where it is missing, as for the cost or the date, the service is
 * given undefined and has only the value itself to go by. The three samples of choices pass one
 * identifier, all of them, and null.
 */
const samples: [term: string, value: unknown, info?: DataDisplayInfo][] = [
  ['Text on two lines', 'North pier\nsecond berth'],
  ['Number', 1234.5, { type: DataType.Number, decimals: 2 }],
  ['Cost', { amount: 123450, currency: 'EUR' }],
  ['Date and time', '2024-03-31T14:30:00'],
  ['Yes or no', true],
  ['Website', 'www.harbour.example', { type: DataType.Website }],
  ['Phone', '020 7946 0001', { type: DataType.Phone }],
  ['Place', place, { type: DataType.GeoLocation }],
  ['Place on a map', place, { type: DataType.GeoLocation, format: 'map' }],
  ['Signature', signature, { type: DataType.Signature }],
  [
    'Files',
    [
      { name: 'method-statement.pdf', id: 'a1' },
      { name: 'crane-certificate.pdf', id: 'a2' },
    ],
    { type: DataType.FileList },
  ],
  ['Link', { type: LinkContentType.Url, id: 'tides.example', label: 'Tide tables' }, { type: DataType.Link }],
  ['One chosen', ['hook'], { type: DataType.MultiChoice, options, mapToDataDisplayOptions: true }],
  [
    'All chosen',
    options.map((option) => option.identifier),
    { type: DataType.MultiChoice, options, mapToDataDisplayOptions: true },
  ],
  ['None chosen', null, { type: DataType.Choice, options, mapToDataDisplayOptions: true }],
  ['Supplier', supplier, { type: DataType.DataSeed, sourceConfig: suppliers }],
];

/**
 * The const assertion keeps the literal types; without it each colour would widen to string.
 */
const colours = ['success', 'accent', 'info', 'warning', 'error', 'default'] as const;

/**
 * Display values that need no conversion. The class puts them ahead of the converted samples when
 * it looks for a value for each component, so a match in this list wins. That search tests only
 * the first element where data is an array, so the items of one array should be of one kind. A
 * component that accepts nothing here or in the samples gets an item whose data is undefined.
 */
const ready: DataDisplayListItem[] = [
  { term: 'Lozenges', data: colours.map((colour) => ({ label: colour, colour })) },
  { term: 'Icons', data: colours.map((colour) => ({ icon: 'info', colour })) },
  {
    term: 'Markdown',
    help: 'Written by **designers**.',
    data: { markdown: 'Wear a **helmet** and a *vest*.' },
  },
  { term: 'Map', data: { marker: place } },
  { term: 'Picture', data: { imageUrl: drawing(300, 120, 'M20 100 L150 20 L280 100'), alt: 'A roof' } },
  { term: 'Content', data: { label: 'Toolbox talk', content: { markdown: '# Toolbox talk' } } },
  { term: 'Inside the application', data: { label: 'Buttons', routerLink: '/kit/buttons' } },
  { term: 'Subdued, and nothing to show', termTemplate: 'tertiary', data: null },
];

/**
 * Each entry is a class attribute, so one entry can hold two classes, as the last does. Entries
 * must differ, because the template tracks them by value.
 */
const layouts = [
  '',
  'columns',
  'split',
  'small-label',
  'stacked',
  'stacked-center',
  'responsive',
  'x-small row-gap-sm',
];

/**
 * The group takes the first twelve of the sixteen samples, so it ends with the link and leaves out
 * the choices and the supplier. The location provider returns the same drawing whatever it is
 * asked for, which keeps the maps free of requests to a map service.
 */
@Component({
  selector: 'kv-display-exhibit',
  imports: [DataDisplayGroup, DataDisplayList],
  template: `
    <section>
      <h2>Stored values</h2>
      <kn-data-display-list class="wide" [items]="values" />
    </section>
    <section>
      <h2>Display values</h2>
      <kn-data-display-list class="wide" [items]="ready" />
    </section>
    <section>
      <h2>In a group</h2>
      <kn-data-display-group class="wide" [group]="{ heading: 'Answers', items: values.slice(0, 12) }" />
    </section>
    <section>
      <h2>Layouts</h2>
      @for (layout of layouts; track layout) {
        <div class="wide kn-box">
          <h3>{{ layout || 'default' }}</h3>
          <kn-data-display-list class="{{ layout }}" [items]="record" />
        </div>
      }
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    .wide {
      width: 100%;
    }

    div {
      padding: 1rem;
    }

    h3 {
      margin-bottom: 0.5rem;
      color: var(--kn-text-soft);
      font-size: 0.875rem;
    }
  `,
  providers: [
    { provide: DataDisplayService, useClass: KnDataDisplayService },
    {
      provide: LocationProvider,
      useValue: { getMapUrl: () => drawing(640, 280, 'M0 200 C200 40 400 260 640 80 M320 0 V280') },
    },
  ],
})
export class DisplayExhibit {
  /**
   * Has to stay above the values: field initializers run in order, and the next one calls the
   * service at once.
   */
  private readonly display = inject(DataDisplayService);

  /**
   * Converted once, when the component is created. The number sample, for instance, becomes an
   * item with the term Number and whatever the service makes of 1234.5 with two decimals.
   */
  protected readonly values = samples.map(([term, value, info]): DataDisplayListItem => ({
    term,
    data: this.display.displayAsDataDisplayValue(value, info),
  }));
  /** One of each kind, by the name of the component that shows it. */
  protected readonly ready = new KnDataDisplayComponentRegistry().components.map(
    (component): DataDisplayListItem => ({
      term: reflectComponentType(component)!.selector,
      data: [...ready, ...this.values]
        .map(({ data }) => data)
        .find((data) => component.isDataAccepted([data].flat()[0])),
    }),
  );
  protected readonly layouts = layouts;
  /**
   * A plain object instead of an array of items: the property names take the place of the terms,
   * and one property holds two values. All layouts show this same record, so what differs between
   * the boxes comes from the class alone.
   */
  protected readonly record: Record<string, DataDisplayValue> = {
    firstName: 'Ada',
    _createdAt: ['Sun 31 Mar, 2024', 'by the office'],
    company: 'Harbour Works',
  };
}
