import { InjectionToken } from '@angular/core';

/** What the host adds to the names that expressions read with a leading "$". */
export interface HostContext extends Record<string, unknown> {
  /** The local time, without seconds, as a stored date-time. */
  now?: string;
  /** The country whose addresses and maps are meant. */
  region?: string;
}

export interface ContextProvider {
  get(): HostContext;
}

export const ContextProvider = new InjectionToken<ContextProvider>('ContextProvider');
