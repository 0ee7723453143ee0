/** The answers of a form, or of one item of a repeat, by field identifier. */
export type Scope = Record<string, unknown>;
