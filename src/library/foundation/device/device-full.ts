/** Whether something could not be kept because the device has no room left. */
export const isDeviceFull = (failure: unknown): boolean =>
  failure instanceof Error && failure.name === 'QuotaExceededError';
