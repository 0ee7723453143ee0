/*
 * Wraps another serializer and changes only how ranges are named among parameters. When all values
 * are written, the text of a range is split at its comma into two parameters; before they are
 * read, joinRanges puts the two together again. The wrapped serializer does the rest, and a single
 * value goes through it as it is.
 */
import type { FilterEntry, FilterValue, FilterValues } from '@library/filters-tables/filters/filter-entry';
import { isFilterSet } from '@library/filters-tables/filters/filter-entry';
import type { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { filterTypes } from '@library/filters-tables/filters/filter-types';

const [from, to] = ['Start', 'End'];

/** Writes the two ends of a range as parameters of their own, as the reporting service reads them. */
export class ReportFilterSerializer implements FilterSerializer {
  constructor(private readonly serializer: FilterSerializer) {}

  serialize(value: FilterValue | null | undefined, entry: FilterEntry): string | null {
    return this.serializer.serialize(value, entry);
  }

  deserialize(text: string | null | undefined, entry: FilterEntry): Promise<FilterValue | null> {
    return this.serializer.deserialize(text, entry);
  }

  serializeAll(values: FilterValues, entries: readonly FilterEntry[]): Record<string, string> {
    const texts: Record<string, string> = {};
    for (const entry of entries) {
      const { identifier, type } = entry;
      const value = values[identifier];
      const text = isFilterSet(value) ? this.serialize(value, entry) : null;
      if (text === null) continue;
      if (filterTypes[type].isRange) {
        // "2027-03-01" and "2027-03-01," both give an empty end, and both parameters are written.
        const [start, end = ''] = text.split(',').map((bound) => bound.trim());
        Object.assign(texts, { [identifier + from]: start, [identifier + to]: end });
      } else texts[identifier] = text;
    }
    return texts;
  }

  readAll(params: Record<string, string | undefined>, entries: readonly FilterEntry[]): FilterValues {
    return this.serializer.readAll(joinRanges(params, entries), entries);
  }

  deserializeAll(
    params: Record<string, string | undefined>,
    entries: readonly FilterEntry[],
  ): Promise<FilterValues> {
    return this.serializer.deserializeAll(joinRanges(params, entries), entries);
  }
}

function joinRanges(
  params: Record<string, string | undefined>,
  entries: readonly FilterEntry[],
): Record<string, string | undefined> {
  // A copy, as the caller keeps its own record. The separate ends stay in it beside the joined
  // text.
  const joined = { ...params };
  for (const { identifier, type } of entries) {
    if (!filterTypes[type].isRange) continue;
    const [start, end] = [params[identifier + from], params[identifier + to]];
    // An end of 2027-04-01 alone becomes ",2027-04-01". Without either end the result is
    // undefined, which also replaces a text that stood under the identifier itself.
    joined[identifier] = start || end ? `${start ?? ''},${end ?? ''}` : undefined;
  }
  return joined;
}
