import {
  CostModelFormat,
  DataSeed,
  DataSourceType,
  HierarchyUnitFormData,
  ZonedDateTime,
  isDictionary,
  isNotNull,
} from '@sdk';
import { FilterType } from '@library/foundation/filters/filter-type';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import {
  FilterEntry,
  FilterOption,
  FilterRange,
  FilterValue,
  FilterValues,
  isFilterSet,
} from './filter-entry';
import type { FilterSerializer } from './filter-serializer';
import { RecordCache } from './record-cache';

/** Between the items of a list and the ends of a range. */
const LIST = ',';
/** Between a time and its zone. */
const ZONE = '|';

export class KnFilterSerializer implements FilterSerializer {
  // Different sources number their items alike, and a later user may not see what an earlier one did.
  private readonly records = new WeakMap<FilterEntry, RecordCache<unknown>>();

  constructor(private readonly hierarchyUnitLoader: HierarchyUnitLoader) {}

  serialize(value: FilterValue | null | undefined, entry: FilterEntry): string | null {
    if (!isNotNull(value) || value === '' || Number.isNaN(value)) return null;
    switch (entry.type) {
      case FilterType.NumberRange:
      case FilterType.TimeRange:
      case FilterType.DateRange:
      case FilterType.DatetimeRange:
      case FilterType.ZonedDatetimeRange: {
        const { from, to } = value as FilterRange<string | number | ZonedDateTime>;
        return [from, to].map(boundText).join(LIST);
      }
      case FilterType.ZonedDatetime:
        return boundText(value as ZonedDateTime);
      case FilterType.Cost:
        return String((value as CostModelFormat).amount);
      case FilterType.HierarchyUnit: {
        const unit = value as HierarchyUnitFormData;
        if (unit.label !== unit.id) this.recordsOf(entry).keep(unit.id, unit);
        return unit.id;
      }
      case FilterType.DataSeed:
        return this.seedText(value as DataSeed, entry);
      case FilterType.User:
      case FilterType.Company:
      case FilterType.DataSeedArray:
        return listText((value as DataSeed[]).map((seed) => this.seedText(seed, entry)));
      case FilterType.OptionArray:
        return listText((value as FilterOption[]).map(({ identifier }) => identifier));
      case FilterType.TextArray:
        return listText(value as string[]);
      default:
        return String(value as string | number);
    }
  }

  async deserialize(text: string | null | undefined, entry: FilterEntry): Promise<FilterValue | null> {
    if (!text) return null;
    switch (entry.type) {
      case FilterType.Number:
        return readNumber(text);
      case FilterType.NumberRange:
        return readRange(text, readNumber);
      case FilterType.TimeRange:
      case FilterType.DateRange:
      case FilterType.DatetimeRange:
        return readRange(text, (bound) => bound);
      case FilterType.ZonedDatetimeRange:
        return readRange(text, readZoned);
      case FilterType.ZonedDatetime:
        return readZoned(text);
      case FilterType.Cost: {
        const amount = readNumber(text);
        return amount === null ? null : { amount, currency: 'AUD' };
      }
      case FilterType.HierarchyUnit:
        return this.readUnit(text, entry);
      case FilterType.DataSeed:
        return this.readSeed(text, entry);
      case FilterType.User:
      case FilterType.Company:
      case FilterType.DataSeedArray: {
        const seeds = await Promise.all(readList(text).map((id) => this.readSeed(id, entry)));
        return entry.loader ? seeds.filter(isNotNull) : null;
      }
      case FilterType.OptionArray:
        return readList(text).map(
          (id) => entry.options?.find(({ identifier }) => identifier === id) ?? { identifier: id, name: id },
        );
      case FilterType.TextArray:
        return readList(text);
      default:
        return text;
    }
  }

  serializeAll(values: FilterValues, entries: readonly FilterEntry[]): Record<string, string> {
    const texts: Record<string, string> = {};
    for (const entry of entries) {
      const value = values[entry.identifier];
      const text = isFilterSet(value) ? this.serialize(value, entry) : null;
      if (text !== null) texts[entry.identifier] = text;
    }
    return texts;
  }

  /** One text that cannot be read leaves the others as they are. */
  async deserializeAll(
    params: Record<string, string | undefined>,
    entries: readonly FilterEntry[],
  ): Promise<FilterValues> {
    const read = async (entry: FilterEntry) => {
      try {
        return [entry.identifier, await this.deserialize(params[entry.identifier], entry)] as const;
      } catch (error) {
        console.error(`KnFilterSerializer.deserializeAll [${entry.identifier}]`, error);
        return [entry.identifier, null] as const;
      }
    };
    const values = await Promise.all(entries.map(read));
    return Object.fromEntries(values.filter(([, value]) => !isBlank(value)));
  }

  private seedText(seed: DataSeed, entry: FilterEntry): string {
    const id = String(seed._id);
    // What stands in for a record that could not be fetched is asked for again.
    if (seed._display !== id) this.recordsOf(entry).keep(id, seed);
    return id;
  }

  private async readSeed(id: string, entry: FilterEntry): Promise<DataSeed | null> {
    const { loader } = entry;
    if (!loader) {
      console.error('Loader not provided for DataSeed deserialization');
      return null;
    }
    const seed = await this.recordsOf<DataSeed>(entry).get(id, () => loader.get(id));
    const isNumbered = loader.sourceConfig.type === DataSourceType.Collection;
    return { _display: id, ...seed, _id: (isNumbered && readNumber(id)) || (seed?._id ?? id) };
  }

  /** A unit that cannot be fetched stays as its id, or the list would be shown without its filter. */
  private async readUnit(id: string, entry: FilterEntry): Promise<HierarchyUnitFormData> {
    const load = () => this.hierarchyUnitLoader.getUnit(id);
    const unit = await this.recordsOf<HierarchyUnitFormData>(entry).get(id, load);
    return unit ?? { id, label: id, path: [{ id, label: id }] };
  }

  private recordsOf<Item>(entry: FilterEntry): RecordCache<Item> {
    const records = this.records.get(entry) ?? new RecordCache();
    this.records.set(entry, records);
    return records as RecordCache<Item>;
  }
}

function boundText(bound?: string | number | ZonedDateTime | null): string {
  if (isDictionary(bound)) return bound.value && bound.tz ? `${bound.value}${ZONE}${bound.tz}` : '';
  return isNotNull(bound) && !Number.isNaN(bound) ? String(bound) : '';
}

const listText = (items: string[]) => (items.length ? items.join(LIST) : null);

const readList = (text: string) => text.trim().split(LIST).filter(Boolean);

function readNumber(text: string): number | null {
  const number = Number(text);
  return Number.isNaN(number) ? null : number;
}

function readZoned(text: string): ZonedDateTime | null {
  const [value, tz] = text.split(ZONE).map((part) => part.trim());
  return value && tz ? { value, tz } : null;
}

/** Holds only the ends that the text names. */
function readRange<Bound>(text: string, read: (bound: string) => Bound | null): FilterRange<Bound> {
  const [from, to] = text.split(LIST).map((part) => (part.trim() ? read(part.trim()) : null));
  return { ...(isNotNull(from) && { from }), ...(isNotNull(to) && { to }) };
}

const isBlank = (value: unknown) =>
  Array.isArray(value) ? !value.length : ValidatorFunctions.isEmpty(value);
