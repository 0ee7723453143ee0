/*
 * Shows filters of many types in a display, a set of inputs and a drawer, all over one set of
 * values. An edit made in one of them goes through a single method into the values signal, from
 * which the others and the printed query are drawn again. Loaders and hierarchy answer from arrays
 * in memory.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { DataSeed, DataSourceType, HierarchyUnitExtended, UserStatus } from '@sdk';
import type { DataLoader } from '@library/data/loaders/data-loader';
import { FilterConfig } from '@library/filters-tables/filters/filter-config';
import { FilterDisplay } from '@library/filters-tables/filters/filter-display/filter-display';
import { FilterEntry, FilterValues } from '@library/filters-tables/filters/filter-entry';
import { FilterInputs } from '@library/filters-tables/filters/filter-inputs/filter-inputs';
import { FilterType } from '@library/foundation/filters/filter-type';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { Drawer } from '@library/kit/drawer/drawer';

/**
 * The child count has to match the areas below, which name this id as their parent.
 */
const root = { id: 'Works', label: 'Works', path: [], childrenLabel: 'Area', childCount: 2 };
/**
 * The label doubles as the id. A child count of 0 makes each area a leaf, and its path holds only
 * itself, not the root.
 */
const areas: HierarchyUnitExtended[] = ['Quay', 'Yard'].map((label) => {
  return { id: label, label, path: [{ id: label, label }], parentId: 'Works', childCount: 0 };
});
/**
 * The id 'root' is an alias for the unit Works; an unknown id gives undefined. getUnits drops
 * unknown ids and keeps the order of the areas, not of the request. The last two methods ignore
 * what they are asked and return both areas.
 */
const hierarchy: HierarchyUnitLoader = {
  getUnit: async (id) => (id === 'root' ? root : areas.find((unit) => unit.id === id)),
  getUnits: async (ids) => areas.filter(({ id }) => ids.includes(id)),
  getChildren: async () => areas,
  search: async () => areas,
};

/**
 * Ids are strings that count from 1, so Ann Lee is '1'.
 */
const people: DataSeed[] = ['Ann Lee', 'Bo Chen', 'Carla Rossi'].map((name, index) => {
  return { _id: `${index + 1}`, _display: name };
});
/**
 * The double cast turns the type check off. Only these three members exist, so a filter that needs
 * another member of DataLoader needs it added here, and the compiler will not say so.
 */
const loader = {
  sourceConfig: { type: DataSourceType.Users },
  // Both sides are lowered, and a match may lie anywhere in the name: 'EN' finds Bo Chen.
  search: async (text = '') =>
    people.filter((seed) => seed._display.toLowerCase().includes(text.toLowerCase())),
  get: async (id: string) => people.find((seed) => seed._id === id) ?? null,
} as unknown as DataLoader;

/**
 * The name is the identifier as well, so names must not repeat within one list.
 */
const optionsOf = (...names: string[]) => names.map((name) => ({ identifier: name, name }));
const weather = optionsOf('Sun', 'Rain', 'Wind', 'Snow');
const trades = optionsOf('Bricklayer', 'Carpenter', 'Electrician', 'Glazier', 'Painter', 'Plumber', 'Roofer');
/**
 * The identifiers are strings, which is why the value of Fenced below is 'true' and not a boolean.
 */
const yesOrNo = [
  { identifier: 'true', name: 'Yes' },
  { identifier: 'false', name: 'No' },
];
/**
 * Within this module Number and Text now mean filter types, not the globals. DataSeed is renamed
 * because that name is already imported, and UserStatus is written out in full below for the same
 * reason.
 */
const {
  Text,
  TextArray,
  Number,
  NumberRange,
  Cost,
  Choice,
  Bool,
  OptionArray,
  DataSeed: Seed,
  DataSeedArray,
  User,
  Company,
} = FilterType;

/**
 * The identifier serves as the label too, unless the last argument, which is spread after it,
 * brings another.
 */
const entry = (type: FilterType, identifier: string, more: Partial<FilterEntry> = {}): FilterEntry => ({
  type,
  identifier,
  label: identifier,
  ...more,
});

@Component({
  selector: 'kv-filters-exhibit',
  imports: [Drawer, FilterDisplay, FilterInputs, JsonPipe],
  providers: [{ provide: HierarchyUnitLoader, useValue: hierarchy }],
  template: `
    <section>
      <button type="button" class="kn-button" (click)="isOpen.set(true)">In a drawer</button>
    </section>
    <kn-filter-display [manager]="manager" [value]="values()" (valueChange)="apply($event)" />
    <code>{{ manager.serializeAll(values()) | json }} {{ manager.toQuery(values()).stringify() }}</code>
    <kn-filter-inputs [manager]="manager" [value]="values()" (valueChange)="apply($event)" />
    <kn-drawer [(open)]="isOpen">
      <kn-filter-inputs [manager]="manager" [value]="values()" (valueChange)="apply($event)" />
    </kn-drawer>
  `,
  styleUrl: './exhibit.css',
  styles: `
    code {
      overflow-wrap: anywhere;
    }
  `,
})
export class FiltersExhibit {
  /**
   * Bound both ways, so the drawer can also write it when it closes.
   */
  protected readonly isOpen = signal(false);
  /**
   * The keys are the identifiers of the entries below, and the shape follows the type: ranges have
   * from and to, either of which may be missing, as in Period, while options and people are held
   * as whole objects. Entries without a key, such as Floor, start without a value. slice(5) leaves
   * Plumber and Roofer.
   */
  protected readonly values = signal<FilterValues>({
    Title: 'Crane',
    Tags: ['urgent', 'north side'],
    Workers: { from: 5, to: 10 },
    Price: { amount: 1050, currency: 'AUD' },
    Fenced: 'true',
    Weather: weather.slice(0, 2),
    Trades: trades.slice(5),
    Inspector: people[0],
    Team: people.slice(1),
    Place: areas[0],
    Day: '2024-03-01',
    Shift: { from: '07:00:00', to: '15:30:00' },
    Period: { from: '2024-03-01' },
    Call: { value: '2024-03-01T11:00:00.000+00:00', tz: 'Europe/Rome' },
  });
  /**
   * Calling inject is allowed here because field initializers run in an injection context. It
   * finds the hierarchy among the component's own providers.
   */
  protected readonly manager = new FilterConfig(
    [
      entry(Text, 'Title'),
      entry(TextArray, 'Tags'),
      entry(Number, 'Floor'),
      entry(NumberRange, 'Workers'),
      entry(Cost, 'Price'),
      entry(Choice, 'Sky', { options: weather }),
      entry(Choice, 'Trade', { options: trades }),
      entry(Choice, 'Without options'),
      entry(Bool, 'Fenced', { options: yesOrNo }),
      entry(OptionArray, 'Weather', { options: weather }),
      entry(OptionArray, 'Trades', { options: trades }),
      entry(Seed, 'Inspector', { loader }),
      entry(DataSeedArray, 'Team', { loader }),
      entry(User, 'Author', { loader, searchMinLength: 2 }),
      entry(Company, 'Company', { loader }),
      entry(FilterType.UserStatus, 'Status', { options: optionsOf(...Object.values(UserStatus)) }),
      entry(FilterType.HierarchyUnit, 'Place'),
      entry(FilterType.Date, 'Day'),
      entry(FilterType.Time, 'Hour'),
      entry(FilterType.Datetime, 'Moment'),
      entry(FilterType.ZonedDatetime, 'Call'),
      entry(FilterType.DateRange, 'Period'),
      entry(FilterType.TimeRange, 'Shift'),
      entry(FilterType.DatetimeRange, 'Visit'),
      entry(FilterType.ZonedDatetimeRange, 'Flight'),
    ],
    inject(HierarchyUnitLoader),
  );

  /** What a filter edits is the record itself: a new one tells the others. */
  protected apply(values: FilterValues): void {
    // The copy is shallow: a nested value, such as the range of Workers, is still the same object
    // as before.
    this.values.set({ ...values });
  }
}
