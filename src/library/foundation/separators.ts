/** Between several values of one field. */
export const LIST_SEPARATOR = ', ';

/** Between the display lines of one value, such as the parts of an address. */
export const LINE_SEPARATOR = '\r\n';
