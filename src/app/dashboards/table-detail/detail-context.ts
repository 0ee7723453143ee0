import { ContextProvider } from '@library/foundation/expressions/context-provider';
import type { TableItem } from '../tables/listed-records';

/** What expressions of a detail page read: the usual things, and its record as `$detail`. */
export class DetailContextProvider {
  constructor(
    private readonly context: Pick<ContextProvider, 'get'>,
    readonly item: TableItem,
  ) {}

  get() {
    return { self: null, root: {}, ...this.context.get(), detail: this.item };
  }
}
