/** Elsewhere a text field that gets the focus opens a keyboard over the page, and who only looks wants none. */
export const hasMouse = (): boolean => matchMedia('(pointer: fine)').matches;
