/*
 * Times the library's table over records made up on demand. Setting the source brings the first
 * page, and each later call of the table's load asks for more. Every step is timed together with
 * its change detection and layout, but only the first and the last time are returned.
 */
import { ApplicationRef, Component, createComponent, signal, viewChild } from '@angular/core';
import { Table } from '@library/filters-tables/table/table';
import { TableConfig } from '@library/filters-tables/table/table-config';
import { TableDataSource, TableLoadOptions } from '@library/filters-tables/table/table-data-source';

type Item = Record<string, string | number>;

const names = ['site', 'inspector', 'findings', 'state', 'area', 'trade', 'shift', 'note'];

class Records extends TableDataSource<Item> {
  constructor(private readonly total: number) {
    super();
  }

  load({ offset, limit }: TableLoadOptions): void {
    // The last page may be shorter: of 250 records, offset 200 and limit 100 leave 50. An offset
    // beyond the total gives a negative length, which Array.from treats as empty.
    const count = Math.min(limit, this.total - offset);
    // Numbers count through the whole list, so ids stay unique across pages: the record at offset
    // 100 has id 100 and the site "site 100".
    const data = Array.from({ length: count }, (_, index) => ({
      id: offset + index,
      ...Object.fromEntries(names.map((name) => [name, `${name} ${offset + index}`])),
    }));
    this.stream.next({ data });
  }
}

@Component({
  selector: 'kn-table-pages',
  imports: [Table],
  template: `<kn-table [config]="config" [datasource]="source()" />`,
})
class TablePages {
  readonly source = signal<Records | undefined>(undefined);
  readonly table = viewChild.required<Table<Item>>(Table);
  /**
   * The loop in measurePages counts in pages of 100, so the page size must stay in step with it.
   */
  readonly config: TableConfig<Item> = {
    pageSize: 100,
    selectable: true,
    columns: names.map((name) => ({ name, label: name, sortable: true })),
    row: { link: ({ id }) => ['/records', id] },
  };
}

/** How long the first and the twentieth page of a list take to be drawn. */
export async function measurePages(application: ApplicationRef, total: number) {
  const page = createComponent(TablePages, {
    environmentInjector: application.injector,
    hostElement: document.body.appendChild(document.createElement('main')),
  });
  application.attachView(page.hostView);
  const timeOf = (change: () => void) => {
    const start = performance.now();
    change();
    application.tick();
    // Reading it has the page laid out.
    void document.body.offsetHeight;
    return performance.now() - start;
  };
  // Draws the table without a source first. That keeps its creation out of the first time, and the
  // required view child can be read afterwards.
  application.tick();
  const first = timeOf(() => page.instance.source.set(new Records(total)));
  // Covers pages 2 to 19, so that the call after the loop is the twentieth. With 100 records the
  // loop is skipped, and that call brings no twentieth page.
  for (let number = 2; number < 20 && total > number * 100; number++) {
    timeOf(() => page.instance.table().load());
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  const twentieth = timeOf(() => page.instance.table().load());
  return { first, twentieth };
}
