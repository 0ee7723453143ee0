/** Links whose items are gone, or hidden from the user: their data stays, and whoever shows links leaves them out. */
export const missingItems = new WeakSet<object>();
