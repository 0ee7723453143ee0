/**
 * Exports the constant 1 and does nothing else.
 */
export const placeholder = 1;
