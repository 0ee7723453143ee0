/*
 * Shows a table of 100,000 inspections that are computed page by page, and two small ones: cards,
 * and a table without rows. Scrolling near the bottom of the panel asks the big table to load
 * more, which ends in the data source's `load` and comes back through its stream. A change of the
 * sort replaces that data source. Actions and clicks on a row write to one signal, shown in the
 * bar above the table.
 */
import { Component, computed, signal } from '@angular/core';
import { SortDirections } from '@sdk';
import { Sort } from '@library/foundation/sort';
import { Panel } from '@library/kit/panel/panel';
import { CellFor } from '@library/filters-tables/table/cells/cell-for';
import { Table } from '@library/filters-tables/table/table';
import {
  TableActionMultiplicity,
  TableConfig,
  TableRowContext,
} from '@library/filters-tables/table/table-config';
import { TableDataSource, TableLoadOptions } from '@library/filters-tables/table/table-data-source';

interface Inspection {
  id: number;
  site: string;
  inspector: string;
  findings: number;
  state: string;
  note: string;
}

const sites = ['North quay', 'Dry dock', 'Container yard', 'Grain silo', 'Ferry terminal'];
const inspectors = ['Ada Berg', 'Noor Haddad', 'Luca Conti', 'Marta Silva'];
const states = ['Open', 'In review', 'Closed'];
const total = 100_000;

/**
 * The index alone decides the record, so none has to be stored. Index 7 gives id 8, "Container
 * yard 2", "Marta Silva", 49 % 23 = 3 findings, "In review" and no note; one record in four has a
 * note.
 */
const inspectionAt = (index: number): Inspection => ({
  id: index + 1,
  site: `${sites[index % sites.length]} ${Math.floor(index / sites.length) + 1}`,
  inspector: inspectors[index % inspectors.length],
  findings: (index * 7) % 23,
  state: states[index % states.length],
  note: index % 4 ? '' : 'Barrier missing at the eastern stairs',
});

class Inspections extends TableDataSource<Inspection> {
  constructor(private readonly isDescending: boolean) {
    super();
  }

  load({ offset, limit }: TableLoadOptions): void {
    // Cuts the last page to what is left: offset 99,950 with a limit of 100 gives 50 rows, and an
    // offset at or past the total gives none.
    const count = Math.max(0, Math.min(limit, total - offset));
    const positions = Array.from({ length: count }, (_, position) => offset + position);
    // Descending counts from the far end: position 0 becomes index 99,999, the record with id
    // 100,000.
    const data = positions.map((index) => inspectionAt(this.isDescending ? total - 1 - index : index));
    // Emits after `load` has returned, as an answer over a network would.
    setTimeout(() => this.stream.next({ data }), 50);
  }
}

@Component({
  selector: 'kv-tables-exhibit',
  imports: [CellFor, Panel, Table],
  template: `
    <section>
      <h2>Inspections</h2>
      <div class="frame">
        <kn-panel #panel [bottomThreshold]="150" (scrollBottom)="table.load()">
          <div class="bar">{{ result() }}</div>
          <kn-table class="sticky list-md" #table [config]="config" [datasource]="source()" [(sort)]="sort">
            <ng-template cellFor="state" let-item>
              <span class="kn-lozenge" [class.success]="item.state === 'Closed'">{{ item.state }}</span>
            </ng-template>
          </kn-table>
        </kn-panel>
      </div>
    </section>
    <section>
      <h2>Cards</h2>
      <kn-table class="cards" [config]="cards" [datasource]="few" />
    </section>
    <section>
      <h2>Nothing</h2>
      <kn-table [config]="cards" [datasource]="none" />
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    .frame,
    kn-table {
      flex: 1 1 100%;
      min-width: 0;
    }

    .frame {
      height: 32rem;
    }

    .bar {
      height: 3.5rem;
    }
  `,
})
export class TablesExhibit {
  protected readonly result = signal('');
  protected readonly sort = signal<Sort | null | undefined>(undefined);
  /**
   * Hands out the same source until the sort signal changes, so reading it in the template doesn't
   * start the table afresh. Without a sort the order is ascending.
   */
  protected readonly source = computed(
    () => new Inspections(this.sort()?.direction === SortDirections.Descending),
  );
  /**
   * Ignores offset and limit: each call emits the same first three inspections.
   */
  protected readonly few = new (class extends TableDataSource<Inspection> {
    load(): void {
      const data = [0, 1, 2].map(inspectionAt);
      queueMicrotask(() => this.stream.next({ data }));
    }
  })();
  /**
   * Reports itself as filtered although nothing here filters, and answers with an empty page.
   */
  protected readonly none = new (class extends TableDataSource<Inspection> {
    override filtered = true;

    load(): void {
      queueMicrotask(() => this.stream.next({ data: [] }));
    }
  })();

  protected readonly config: TableConfig<Inspection> = {
    pageSize: 100,
    selectable: true,
    columnToggles: true,
    cardExpands: true,
    columns: [
      { name: 'site', label: 'Site', sortable: true },
      { name: 'inspector', label: 'Inspector', sortable: true },
      { name: 'findings', label: 'Findings' },
      { name: 'state', label: 'State' },
      { name: 'note', label: 'Note', hidden: true },
    ],
    actions: [
      {
        label: 'Open',
        icon: 'view',
        multiplicity: TableActionMultiplicity.Single,
        // Hands over a single row, whereas "Delete" below may pass several; `tell` takes both.
        action: (row) => this.tell('Open', row),
      },
      { label: 'Delete', icon: 'delete', action: (rows) => this.tell('Delete', rows) },
    ],
    row: { action: ({ site }) => this.result.set(site) },
  };
  /**
   * Serves the cards and the empty table alike. The object in the link becomes a matrix parameter,
   * as in "/kit/tables;id=1".
   */
  protected readonly cards: TableConfig<Inspection> = {
    columns: [
      { name: 'inspector', label: 'Inspector' },
      { name: 'findings', label: 'Findings' },
    ],
    row: { label: ({ site }) => site, link: ({ id }) => ['/kit/tables', { id }] },
  };

  private tell(action: string, rows: TableRowContext<Inspection> | TableRowContext<Inspection>[]): void {
    // Wrapping and flattening makes a list of one row or of many. The text then joins the sites
    // with commas: "Delete: North quay 1,Dry dock 1".
    this.result.set(`${action}: ${[rows].flat().map(({ $implicit }) => $implicit.site)}`);
  }
}
