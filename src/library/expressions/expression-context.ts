/** What an expression reads through names that begin with "$": `$self`, `$root.amount`, `$user.roles`. */
export interface ExpressionContext extends Record<string, unknown> {
  /** The value that the expression is about. */
  self?: unknown;
  /** The whole record. */
  root?: unknown;
  /** The record, or the item of a repeat, that holds the value. */
  item?: unknown;
  /** The data seed of a repeat's item. */
  seed?: unknown;
  /** A stored date-time. */
  now?: string;
}

export const emptyContext: ExpressionContext = Object.freeze({ self: {}, root: {} });
