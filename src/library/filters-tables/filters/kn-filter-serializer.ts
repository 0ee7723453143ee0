import {
  CostModelFormat,
  DataSeed,
  DataSourceType,
  HierarchyUnitFormData,
  ZonedDateTime,
  isDictionary,
  isNotNull,
  isString,
} from '@sdk';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { isBlank } from '@library/foundation/records/is-blank';
import {
  FilterEntry,
  FilterOption,
  FilterRange,
  FilterValue,
  FilterValues,
  isFilterSet,
} from './filter-entry';
import type { FilterSerializer } from './filter-serializer';
import { filterTypes } from './filter-types';
import { isStandIn, standIn } from './stand-ins';
import { RecordCache } from './record-cache';

/** Between the items of a list and the ends of a range. */
const LIST = ',';
/** Between a time and its zone. */
const ZONE = '|';

export class KnFilterSerializer implements FilterSerializer {
  // Different sources number their items alike, and a later user may not see what an earlier one did.
  private readonly records = new WeakMap<FilterEntry, RecordCache<unknown>>();

  /**
   * Units come from this one loader whatever the entry, while seeds come from the loader that
   * their own entry carries.
   */
  constructor(private readonly hierarchyUnitLoader: HierarchyUnitLoader) {}

  serialize(value: FilterValue | null | undefined, entry: FilterEntry): string | null {
    // NaN has no text that could be read back, since readNumber turns "NaN" into null.
    if (!isNotNull(value) || value === '' || Number.isNaN(value)) return null;
    // A string goes out unchanged before the type is looked at, so the casts below deal only with
    // other values.
    if (isString(value)) return value;
    const { holds, isRange } = filterTypes[entry.type];
    if (isRange) {
      // The comma stays even where an end is open, because its place tells the ends apart: from 5
      // to 10 gives "5,10", from 5 alone gives "5,", and up to 10 gives ",10".
      const { from, to } = value as FilterRange<string | number | ZonedDateTime>;
      return [from, to].map(boundText).join(LIST);
    }
    switch (holds) {
      case 'text':
      case 'number':
      case 'zoned':
        return boundText(value as string | number | ZonedDateTime);
      case 'amount':
        return String((value as CostModelFormat).amount);
      case 'unit': {
        const unit = value as HierarchyUnitFormData;
        if (!isStandIn(unit)) this.recordsOf(entry).keep(unit.id, unit);
        return unit.id;
      }
      case 'record':
        return this.seedText(value as DataSeed, entry);
      case 'records':
        return listText((value as DataSeed[]).map((seed) => this.seedText(seed, entry)));
      case 'options':
        return listText((value as FilterOption[]).map(({ identifier }) => identifier));
      case 'texts':
        return listText(value as string[]);
    }
  }

  /**
   * Null and a number of 0 are falsy and come back as they are, which is right because neither has
   * a name to fetch.
   */
  async deserialize(text: string | null | undefined, entry: FilterEntry): Promise<FilterValue | null> {
    const value = this.read(text, entry);
    return value && this.fetchNames(value, entry);
  }

  /**
   * Goes by the entries and not by the values, so a value whose identifier belongs to no entry is
   * left out, as is one that serialises to null.
   */
  serializeAll(values: FilterValues, entries: readonly FilterEntry[]): Record<string, string> {
    const texts: Record<string, string> = {};
    for (const entry of entries) {
      const value = values[entry.identifier];
      const text = isFilterSet(value) ? this.serialize(value, entry) : null;
      if (text !== null) texts[entry.identifier] = text;
    }
    return texts;
  }

  /**
   * Needs no waiting, so the values can be used while names are still missing: a record outside
   * the cache shows its id for now. Parameters that match no entry are ignored.
   */
  readAll(params: Record<string, string | undefined>, entries: readonly FilterEntry[]): FilterValues {
    const values = entries.map((entry) => [entry.identifier, this.read(params[entry.identifier], entry)]);
    return Object.fromEntries(values.filter(([, value]) => !isBlank(value))) as FilterValues;
  }

  async deserializeAll(
    params: Record<string, string | undefined>,
    entries: readonly FilterEntry[],
  ): Promise<FilterValues> {
    // The object is this call's own, so the names can be written into it as they arrive. The
    // entries are fetched side by side, and the result is handed over once the last is done.
    const values = this.readAll(params, entries);
    const fetchNames = async (entry: FilterEntry) => {
      const value = values[entry.identifier];
      if (value) values[entry.identifier] = await this.fetchNames(value, entry);
    };
    await Promise.all(entries.map(fetchNames));
    return values;
  }

  /** At once. Nothing for a text that names no value. */
  private read(text: string | null | undefined, entry: FilterEntry): FilterValue | null {
    // Empty text has to end here, as Number('') is 0 and would otherwise become a real number
    // filter.
    if (!text) return null;
    const { holds, isRange } = filterTypes[entry.type];
    switch (holds) {
      case 'text':
        return isRange ? readRange(text, (bound) => bound) : text;
      case 'number':
        return isRange ? readRange(text, readNumber) : readNumber(text);
      case 'zoned':
        return isRange ? readRange(text, readZoned) : readZoned(text);
      case 'amount': {
        const amount = readNumber(text);
        // Only the amount is in the text, so the currency is supplied here.
        return amount === null ? null : { amount, currency: 'AUD' };
      }
      case 'unit':
        return this.findUnit(text, entry);
      case 'record':
        return this.findSeed(text, entry);
      case 'records':
        return readList(text).map((id) => this.findSeed(id, entry));
      case 'options':
        return readOptions(text, entry.options);
      case 'texts':
        return readList(text);
    }
  }

  private async fetchNames(value: FilterValue, entry: FilterEntry): Promise<FilterValue> {
    // Only units and records have something to fetch; the other kinds are complete once read.
    switch (filterTypes[entry.type].holds) {
      case 'unit':
        return this.fetchUnit(value as HierarchyUnitFormData, entry);
      case 'record':
        return this.fetchSeed(value as DataSeed, entry);
      case 'records':
        return Promise.all((value as DataSeed[]).map((seed) => this.fetchSeed(seed, entry)));
      default:
        return value;
    }
  }

  private seedText(seed: DataSeed, entry: FilterEntry): string {
    const id = String(seed._id);
    // A record that could not be fetched is asked for again.
    if (!isStandIn(seed)) this.recordsOf(entry).keep(id, seed);
    return id;
  }

  private findSeed(id: string, entry: FilterEntry): DataSeed {
    return this.toSeed(id, this.recordsOf<DataSeed>(entry).find(id), entry);
  }

  private async fetchSeed({ _id }: DataSeed, entry: FilterEntry): Promise<DataSeed> {
    const id = String(_id);
    const { loader } = entry;
    if (!loader) console.error('Loader not provided for DataSeed deserialization');
    const load = async () => loader?.get(id);
    return this.toSeed(id, await this.recordsOf<DataSeed>(entry).get(id, load), entry);
  }

  /** A record that cannot be fetched stays as its id, or the list would be shown without its filter. */
  private toSeed(id: string, seed: DataSeed | null | undefined, { loader }: FilterEntry): DataSeed {
    const isNumbered = loader?.sourceConfig.type === DataSourceType.Collection;
    // Ids of a Collection source become numbers again, so "42" gives 42. A text that is no number,
    // or that gives 0, falls through to the record's own id and then to the text itself.
    const _id = (isNumbered && readNumber(id)) || (seed?._id ?? id);
    return seed ? { ...seed, _id } : standIn({ _id, _display: id }, seed === null);
  }

  private findUnit(id: string, entry: FilterEntry): HierarchyUnitFormData {
    const unit = this.recordsOf<HierarchyUnitFormData>(entry).find(id);
    return unit ?? standIn({ id, label: id, path: [{ id, label: id }] });
  }

  private async fetchUnit(unit: HierarchyUnitFormData, entry: FilterEntry): Promise<HierarchyUnitFormData> {
    const load = () => this.hierarchyUnitLoader.getUnit(unit.id);
    // When the unit cannot be had, the one passed in stays, so its id still filters.
    return (await this.recordsOf<HierarchyUnitFormData>(entry).get(unit.id, load)) ?? unit;
  }

  private recordsOf<Item>(entry: FilterEntry): RecordCache<Item> {
    // The key is the entry object itself, so two entries with the same identifier have separate
    // caches. The weak map lets a cache go together with its entry.
    const records = this.records.get(entry) ?? new RecordCache();
    this.records.set(entry, records);
    return records as RecordCache<Item>;
  }
}

function boundText(bound?: string | number | ZonedDateTime | null): string {
  // A zoned time needs both parts. With one missing it gives empty text, which a range reads as an
  // open end.
  if (isDictionary(bound)) return bound.value && bound.tz ? `${bound.value}${ZONE}${bound.tz}` : '';
  return isNotNull(bound) && !Number.isNaN(bound) ? String(bound) : '';
}

const listText = (items: string[]) => (items.length ? items.join(LIST) : null);

/**
 * Empty items drop out, so "a,,b" gives a and b.
 */
const readList = (text: string) => text.trim().split(LIST).filter(Boolean);

/** What an option is called by may hold commas of its own. */
function readOptions(text: string, options: readonly FilterOption[] = []): FilterOption[] {
  const parts = text.trim().split(LIST);
  const found: FilterOption[] = [];
  for (let start = 0; start < parts.length;) {
    const ends = [...parts.keys()].slice(start).map((index) => index + 1);
    const nameTo = (end: number) => parts.slice(start, end).join(LIST);
    // Takes the longest run of parts that is a known identifier. With the options "a" and "a,b",
    // the text "a,b,c" gives "a,b" first; then "c", which no option has, is kept alone with its
    // identifier as its name.
    const end = ends.findLast((end) => options.some(({ identifier }) => identifier === nameTo(end)));
    const identifier = nameTo(end ?? start + 1);
    const known = options.find((option) => option.identifier === identifier);
    if (identifier) found.push(known ?? { identifier, name: identifier });
    // Moves on by at least one part, so the loop ends even when nothing matches.
    start = end ?? start + 1;
  }
  return found;
}

function readNumber(text: string): number | null {
  const number = Number(text);
  return Number.isNaN(number) ? null : number;
}

function readZoned(text: string): ZonedDateTime | null {
  // Both sides of the bar are needed, or the result is null; parts after a second bar are ignored.
  const [value, tz] = text.split(ZONE).map((part) => part.trim());
  return value && tz ? { value, tz } : null;
}

/** Holds only the ends that the text names, all of which must be readable. */
function readRange<Bound>(text: string, read: (bound: string) => Bound | null): FilterRange<Bound> | null {
  const named = text.split(LIST).map((part) => part.trim());
  // Undefined stands for an open end and null for one that could not be read, so "5," gives only a
  // from of 5, while "abc,10" gives null for the whole range.
  const [from, to] = named.map((part) => (part ? read(part) : undefined));
  if (from === null || to === null) return null;
  return { ...(from !== undefined && { from }), ...(to !== undefined && { to }) };
}
