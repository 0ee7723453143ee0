/*
 * Runs a complete table of permits, with search, filters, sorting and paging, on 2000 records held
 * in memory. A factory gives the container its manager, which builds a data source for given
 * inputs. That source turns the filters into an expression, tests the permits with it, sorts what
 * is left and emits one page. The input manager is shared between the container and the data
 * sources, so both work with the same filter entries.
 */
import { Component, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { FilterEntry } from '@library/filters-tables/filters/filter-entry';
import { CellTemplateType } from '@sdk';
import { TableContainer } from '@library/filters-tables/container/table-container';
import { ItemUpdate, TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { TableInputManager } from '@library/filters-tables/container/table-input-manager';
import { TableSyncRoute } from '@library/filters-tables/container/table-sync-route';
import { createTableConfig } from '@library/filters-tables/table/table-config';
import { TableDataSource, TableLoadOptions } from '@library/filters-tables/table/table-data-source';
import { TableInputs } from '@library/filters-tables/table/table-inputs';
import { astToExpression } from '@library/foundation/expressions/ast-to-expression';
import { FilterType } from '@library/foundation/filters/filter-type';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

interface Permit {
  id: number;
  site: string;
  holder: string;
  crew: number;
  state: string;
  day: string;
}

const sites = ['North quay', 'Dry dock', 'Container yard', 'Grain silo'];
const holders = ['Ada Berg', 'Noor Haddad', 'Luca Conti'];
const states = ['Open', 'Closed'];
/**
 * The remainders make the records the same on each start: index 10 gives id 11, "Container yard",
 * "Noor Haddad", crew 11, "Open" and day "2026-02-11". Four sites and two states keep step, so
 * "North quay" and "Container yard" are open throughout and the other two closed; a filter for
 * "Dry dock" and "Open" finds nothing.
 */
const permits = Array.from({ length: 2000 }, (_, index): Permit => ({
  id: index + 1,
  site: sites[index % sites.length],
  holder: holders[index % holders.length],
  crew: 1 + (index % 12),
  state: states[index % states.length],
  day: `2026-0${1 + (index % 9)}-1${index % 9}`,
}));

const optionsOf = (names: string[]) => names.map((name) => ({ identifier: name, name }));
const entries: FilterEntry[] = [
  { type: FilterType.OptionArray, identifier: 'site', label: 'Site', options: optionsOf(sites) },
  { type: FilterType.Choice, identifier: 'state', label: 'State', options: optionsOf(states) },
  { type: FilterType.Text, identifier: 'holder', label: 'Holder' },
];

/** Finds them as the platform would. */
class Permits extends TableDataSource<Permit> {
  override readonly filtered: boolean;

  constructor(
    private readonly inputs: TableInputs,
    private readonly manager: TableInputManager,
    private readonly expressions: ExpressionParser,
  ) {
    super();
    // Fixed when the source is made, from a search text that isn't empty or at least one filter
    // key, whatever that key holds.
    this.filtered = !!inputs.q || Object.keys(inputs.filters ?? {}).length > 0;
  }

  load({ offset, limit }: TableLoadOptions): void {
    const { q, sort, filters } = this.inputs;
    const node = this.manager.filterManager.toAstNode(filters);
    // The conversion and each evaluation get this same object, so anything the one leaves in it
    // reaches the other.
    const context = {};
    const test = node && astToExpression(node, context);
    // Gives a new array, which matters because the sort below works in place and must not reorder
    // the shared permits. The expression is resolved just for permits that pass the text search.
    const found = permits.filter(
      (permit) =>
        (!q || JSON.stringify(permit).toLowerCase().includes(q.toLowerCase())) &&
        (!test || this.expressions.resolve(test, context as never, permit, 'Permits')),
    );
    if (sort) {
      const name = sort.name as keyof Permit;
      // Ascending is the case where the sort's text equals the bare column name; any other text
      // turns the order round.
      const sign = sort.toString() === name ? 1 : -1;
      // Crew compares as a number, 9 before 10. Day compares as text and still follows the
      // calendar, because its parts have a fixed width.
      found.sort((a, b) => sign * (a[name] < b[name] ? -1 : 1));
    }
    // The last page may be short: offset 1950 with a limit of 100 gives 50 rows, and an offset of
    // 2000 gives none.
    const data = found.slice(offset, offset + limit);
    setTimeout(() => this.stream.next({ data }), 100);
  }
}

@Component({
  selector: 'kv-records-exhibit',
  imports: [TableContainer, TableSyncRoute],
  template: `
    <kn-table-container class="list-md" knSyncRoute (addItem)="result.set('Add ' + $event)">
      <h2 title>Permits</h2>
      <span info>{{ result() }}</span>
    </kn-table-container>
  `,
  styles: `
    :host {
      display: block;
      height: min(48rem, 90vh);
    }

    h2 {
      font-size: 1.125rem;
    }
  `,
  providers: [{ provide: TableContainerManager, useFactory: createManager }],
})
export class RecordsExhibit {
  protected readonly result = signal('');
}

const stateDisplay = { name: 'state', defaultTemplate: { type: CellTemplateType.Lozenge, colour: 'info' } };

/**
 * Must run as a provider's factory, since it injects. The constants it reads, one of them declared
 * below the component, are set by the time Angular calls it.
 */
function createManager(): TableContainerManager<Permit> {
  const expressions = inject(ExpressionParser);
  const inputManager = new TableInputManager(entries, inject(HierarchyUnitLoader));
  return {
    tableConfig: {
      ...createTableConfig<Permit>([
        { name: 'site', label: 'Site', sortable: true },
        { name: 'holder', label: 'Holder', sortable: true },
        { name: 'crew', label: 'Crew', sortable: true },
        { name: 'state', label: 'State', display: stateDisplay },
        { name: 'day', label: 'Day', sortable: true, hidden: true },
      ]),
      selectable: true,
      row: { label: ({ site }) => site },
    },
    showSearch: true,
    help: 'Every *hot work* needs a permit.',
    addActionConfig: { label: 'New permit', options: optionsOf(['Hot work', 'Height']) },
    downloadConfig: { name: 'permits.csv', getUrl: async () => 'data:text/csv,site' },
    inputManager,
    // A source keeps the inputs it was made with, so other inputs need another source.
    createDataSource: (inputs) => new Permits(inputs, inputManager, expressions),
    reload: new Subject<void>(),
    update: new Subject<TableInputs>(),
    updateItem: new Subject<ItemUpdate>(),
  };
}
