import type { DropMenuOption } from '@library/kit/drop-menu/drop-menu';
import { TableAction, TableActionMultiplicity, TableRowContext } from './table-config';

/** The actions that apply to each of the rows. What a condition reads may change while they are shown. */
export function actionsFor<Item>(
  actions: readonly TableAction<Item>[] = [],
  rows: readonly TableRowContext<Item>[],
): (Omit<TableAction<Item>, 'predicate'> & DropMenuOption)[] {
  const { Single, Multiple } = TableActionMultiplicity;
  const unfit = rows.length > 1 ? Single : Multiple;
  return actions
    .filter(({ multiplicity }) => multiplicity !== unfit)
    .filter((action) => rows.every((row) => !action.predicate || action.predicate(row)))
    .map((action) => ({ ...action, predicate: undefined }));
}
