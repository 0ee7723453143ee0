import { Service, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import {
  DATE_DATA_FORMAT,
  DataSourceType,
  isDictionary,
  isString,
  isStringNotEmpty,
  isValidDateFormat,
} from '@sdk';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { FilterConfig } from '@library/filters-tables/filters/filter-config';
import {
  FilterEntry,
  FilterValue,
  FilterValues,
  unavailableFilter,
} from '@library/filters-tables/filters/filter-entry';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { isStandIn, standsForNone } from '@library/filters-tables/filters/stand-ins';
import { getFilterType } from '@library/filters-tables/filters/get-filter-type';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { addDays } from 'date-fns';
import { ReportFilterSerializer } from '../report-filter-serializer';
import type { ReportConfig, ReportCustomFilter, ReportDateFilters } from '../report-models';
import { IDENTIFIER_PROPERTY, ReportService } from '../report-service';
import { toDateText } from '../to-date-text';
import { ReportInterval } from './date-presets';

type Asked = Record<string, unknown>;
export interface Period {
  start: string;
  end: string;
}
interface Former {
  source: { address: unknown };
  value?: Asked;
}

const searchMinLength = 3;
const intervals: readonly unknown[] = Object.values(ReportInterval);

/** What the reports of a page are asked for. The address alone holds it: edits write there, and are read from there. */
@Service({ autoProvided: false })
export class ReportFilters {
  private readonly reports = inject(ReportService);
  private readonly adapter = inject(FilterEntryAdapter);
  private readonly units = inject(HierarchyUnitLoader);
  private readonly serializer = new ReportFilterSerializer(inject(FilterSerializer));
  private readonly translateService = inject(TranslateService);
  private readonly address = inject(TableAddress);
  private readonly written = toSignal(this.address.params, { requireSync: true });

  /** Those that have been read; the first that defines a filter defines it for all. */
  readonly configs = signal<readonly ReportConfig[]>([]);
  /** No other report may still define what the address asks for. */
  readonly isComplete = signal(false);
  private readonly entries = new WeakMap<ReportCustomFilter, FilterEntry>();
  private readonly offered = computed(() => {
    const filters = new Map<string, ReportCustomFilter>();
    for (const filter of this.configs().flatMap(({ customFilters = [] }) => customFilters))
      if (!filters.has(filter.identifier)) filters.set(filter.identifier, filter);
    return [...filters.values()].map((filter) => ({
      entry: this.entryOf(filter),
      isOnPage: !!filter.customPosition,
      loader: filter.loader,
    }));
  });
  readonly all = computed(() => this.configOf(() => true));
  readonly onPage = computed(() => this.configOf(({ entry, isOnPage }) => isOnPage && !entry.isUnavailable));
  readonly inDrawer = computed(() =>
    this.configOf(({ entry, isOnPage }) => !isOnPage && !entry.isUnavailable),
  );
  /** As soon as reports are asked for: nobody shall take their numbers for those of everything. */
  readonly inChips = computed(() => (this.isAwaited() ? undefined : this.all()));

  readonly dates = computed((): ReportDateFilters => {
    const offers = this.configs().map(({ dateFilters }) => dateFilters ?? {});
    const first = (name: keyof ReportDateFilters) =>
      offers.find((offer) => offer[name] !== undefined)?.[name];
    return {
      startDate: first('startDate'),
      endDate: first('endDate'),
      presetRanges: first('presetRanges'),
      intervals: first('intervals'),
    };
  });
  readonly usual = { start: toDateText(addDays(new Date(), -27)), end: toDateText(new Date()) };
  readonly period = computed((): Period => {
    const [start, end] = [this.written()['start'], this.written()['end']].map(readDay);
    return toPeriod(start ?? this.usual.start, end ?? this.usual.end, !start);
  });
  readonly start = computed(() => this.period().start);
  readonly end = computed(() => this.period().end);
  readonly interval = computed(() => {
    const { interval } = this.written();
    return intervals.includes(interval) ? (interval as ReportInterval) : ReportInterval.Daily;
  });

  private readonly read = resource({
    params: () => ({ manager: this.all(), params: this.written() }),
    // At once, and the names later, but for items that the reporting service knows by what only they tell.
    stream: async ({ params: { manager, params } }) => {
      const { start: _, end: __, interval: ___, ...filters } = params;
      const naming = manager.deserializeAll(filters);
      const values = manager.readAll(filters);
      const needed = await this.serializer.deserializeAll(filters, this.unreadIn(values));
      const read = signal({ value: this.withoutGone({ ...values, ...needed }, filters) });
      void naming.then((value) => read.set({ value: this.withoutGone(value, filters) }));
      return read;
    },
  });
  /** The editors write into this record itself. */
  readonly values = linkedSignal<FilterValues | undefined, FilterValues | undefined>({
    source: () => (this.read.hasValue() ? this.read.value() : undefined),
    computation: (values, former) => {
      if (!values) return former?.value;
      // What somebody is editing keeps its members, and the record is new, or the chips would not notice.
      const isSame = former?.value && this.toText(former.value) === this.toText(values);
      return { ...values, ...(isSame && withoutUnread(former.value!)) };
    },
  });

  /** Those whose items could not be fetched, while the reporting service knows them by what only the items tell. */
  readonly unread = computed(() => this.unreadIn(this.read.hasValue() ? this.read.value() : {}));
  private readonly asked = computed((): Asked | undefined => {
    const values = this.read.hasValue() ? this.read.value() : undefined;
    if (!values || this.unread().length) return undefined;
    const { startDate, endDate, intervals } = this.dates();
    const unapplied = this.all()
      .unappliedOf(values)
      .map(({ identifier }) => identifier);
    const applied = Object.entries(values).filter(([identifier]) => !unapplied.includes(identifier));
    return {
      ...this.all().serializeAll(Object.fromEntries(applied)),
      ...identifyItems(values),
      ...(startDate && { start: this.start() }),
      ...(endDate && { end: this.end() }),
      ...(intervals && { interval: this.interval() }),
    };
  });
  /** Whether a report that is still to come may define what the address asks for. */
  private readonly isAwaited = computed(() => {
    if (this.isComplete()) return false;
    const { start, end, interval, ...filters } = this.written();
    const { startDate, endDate, intervals } = this.dates();
    const areDatesDefined = (!start || startDate) && (!end || endDate) && (!interval || intervals);
    return !areDatesDefined || this.all().unappliedOf(this.all().readAll(filters)).length > 0;
  });
  /**
   * What the reporting service reads; nothing before it is known. Each report that arrives has the same address read
   * again, for which those that are loading must not begin anew.
   */
  readonly params = linkedSignal({
    source: () => ({ address: this.written(), asked: this.asked(), isAwaited: this.isAwaited() }),
    computation: ({ address, asked, isAwaited }, former?: Former): Asked | undefined => {
      if (isAwaited) return undefined;
      return asked ?? (address === former?.source.address ? former.value : undefined);
    },
    equal: (a, b) => JSON.stringify(a) === JSON.stringify(b),
  });

  /** The changes of one edit, such as a date that is typed, are reckoned from the period as it found it. */
  write(
    change: Partial<Period> & { interval?: ReportInterval },
    values: FilterValues | undefined = this.values(),
    found?: Period,
  ): void {
    if (!values) return;
    const former = found ?? this.period();
    const { start = former.start, end = former.end, interval = this.interval() } = change;
    const period = toPeriod(start || this.usual.start, end || this.usual.end, !!change.end);
    const isDated = Object.values(this.dates()).some(Boolean);
    const params = { ...this.all().serializeAll(values), ...(isDated && { ...period, interval }) };
    this.address.write(params, found);
  }

  readAgain(): void {
    // Or it would keep what stands in for the items.
    this.values.set(undefined);
    this.read.reload();
  }

  /** The service knows no name for items that are no more: where no others are asked for, their filter is not applied. */
  private withoutGone(values: FilterValues, texts: Record<string, string>): FilterValues {
    const others = this.unreadIn(values).flatMap(({ identifier }) => {
      const items = [values[identifier]].flat();
      const found = items.filter((item) => !standsForNone(item));
      return found.length < items.length ? [[identifier, found.length ? found : texts[identifier]]] : [];
    });
    return { ...values, ...(Object.fromEntries(others) as FilterValues) };
  }

  private unreadIn(values: FilterValues): FilterEntry[] {
    return this.offered()
      .filter(({ loader }) => loader?.type === DataSourceType.Collection && !!loader.identifierProperty)
      .map(({ entry }) => entry)
      .filter(({ identifier }) => hasStandIn(values[identifier]));
  }

  /** One that can't be made is not offered, and the reports stay. */
  private entryOf(filter: ReportCustomFilter): FilterEntry {
    const known = this.entries.get(filter);
    if (known) return known;
    const { identifier, type, label, options, loader: config } = filter;
    let entry = unavailableFilter(identifier, label);
    try {
      const loader = this.reports.createFilterLoader(config);
      const filterType = getFilterType(type, !!loader);
      const { translateService } = this;
      entry = this.adapter.transform({
        type: filterType,
        identifier,
        label,
        options,
        loader,
        translateService,
        searchMinLength,
      });
    } catch (error) {
      console.error(`ReportFilters [${identifier}]`, error);
    }
    this.entries.set(filter, entry);
    return entry;
  }

  private configOf(test: (offer: { entry: FilterEntry; isOnPage: boolean }) => boolean): FilterConfig {
    const entries = this.offered()
      .filter(test)
      .map(({ entry }) => entry);
    return new FilterConfig(entries, this.units, this.serializer);
  }

  private toText(values: FilterValues): string {
    return JSON.stringify(this.all().serializeAll(values));
  }
}

const readDay = (text?: string) => (text && isValidDateFormat(text, DATE_DATA_FORMAT) ? text : undefined);

/** A time that ends before it begins would hold nothing: the end that somebody chose takes the other along. */
const toPeriod = (start: string, end: string, isEndChosen: boolean): Period =>
  start <= end ? { start, end } : isEndChosen ? { start: end, end } : { start, end: start };

/** A text may have waited for the report that knows its filter, and an item for its name. */
const withoutUnread = (values: FilterValues): FilterValues =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => !isString(value) && !hasStandIn(value)));

const hasStandIn = (value?: FilterValue | null): boolean => [value].flat().some(isStandIn);

/** The service may know the items of a collection by a property of their own. */
function identifyItems(values: FilterValues): Record<string, string> {
  const identified = Object.entries(values).flatMap(([name, value]) => {
    const items: unknown[] = Array.isArray(value) ? value : [];
    const ids = items.map((item) => isDictionary(item) && item[IDENTIFIER_PROPERTY]);
    return ids.length && ids.every(isStringNotEmpty) ? [[name, ids.join(',')]] : [];
  });
  return Object.fromEntries(identified) as Record<string, string>;
}
