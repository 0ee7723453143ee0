/**
 * Links that have been looked up, with whether there is an item: data of those that are gone, or hidden from the user,
 * stays, and whoever shows links leaves them out.
 */
export const foundItems = new WeakMap<object, boolean>();
