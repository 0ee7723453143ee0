/*
 * Turns the context of a row into the row itself, with its link, image, label and cell values
 * computed up front. Values come from a column's own function or a lookup by its name, and are
 * kept both raw and, where possible, as text. Router, route and location strategy are optional:
 * without a router, rows have no address and `follow` does nothing.
 */
import { LocationStrategy } from '@angular/common';
import { Service, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { isNotNull } from '@sdk';
import { isDataDisplayPrimitive } from '@library/display/values/value-guards';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import { plainText } from '@library/foundation/number-text';
import { listOf } from '@library/foundation/records/list-of';
import type { TableColumn, TableConfig, TableRowContext } from './table-config';
import type { TableRow } from './table-row';

/** Works out what the rows of a table show. */
@Service({ autoProvided: false })
export class RowBuilder {
  private readonly lookup = inject(DataLookupService);
  private readonly router = inject(Router, { optional: true });
  private readonly route = inject(ActivatedRoute, { optional: true });
  private readonly locations = inject(LocationStrategy, { optional: true });

  build<Item>(
    context: TableRowContext<Item>,
    config: TableConfig<Item>,
    /** By the names of the columns that draw their cells themselves. */
    templates: ReadonlyMap<string, unknown>,
  ): TableRow<Item> {
    const { $implicit: item, index } = context;
    const link = config.row?.link?.(item);
    const columnsValue: Record<string, unknown> = {};
    const columnsText: Record<string, string | undefined> = {};
    for (const column of config.columns) {
      // Such columns get no entry in either record, so a reader finds undefined for them. Hidden
      // columns are not skipped.
      if (templates.has(column.name) || column.display) continue;
      const value = (columnsValue[column.name] = this.read(column, item, index));
      columnsText[column.name] = toText(value);
    }
    const memoize = {
      link,
      href: this.toHref(link),
      image: config.row?.image?.(item),
      label: config.row?.label?.(item),
      columnsValue,
      columnsText,
    };
    return { context, memoize };
  }

  follow(link: unknown[]): void {
    // Relative to the same route as in `toHref`, so that a click and the address of the link lead
    // to the same place.
    void this.router?.navigate(link, { relativeTo: this.route });
  }

  private read<Item>({ name, value }: TableColumn<Item>, item: Item, index: number): unknown {
    if (value) return value(item, index);
    return this.lookup.lookupData(item, name, 'TableComponent column display via identifier');
  }

  private toHref(link: unknown[] | null | undefined): string | undefined {
    // Null, undefined and an empty list of commands all mean that the row has no address.
    if (!link?.length || !this.router || !this.locations) return undefined;
    const tree = this.router.createUrlTree(link, { relativeTo: this.route });
    return this.locations.prepareExternalUrl(this.router.serializeUrl(tree));
  }
}

/** Several texts stand one under the other. */
function toText(value: unknown): string | undefined {
  // One value that is no primitive leaves the whole cell without text, even beside others that
  // are. When nothing remains after the nulls are dropped, `every` holds and the text is '', not
  // undefined.
  const values = listOf(value).filter(isNotNull);
  return values.every(isDataDisplayPrimitive) ? values.map(plainText).join('\n') : undefined;
}
