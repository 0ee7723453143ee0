import { InjectionToken, inject } from '@angular/core';
import { WindowWrapper } from './window-wrapper';

/** The part of the browser's stores that the product uses. */
export type StorageWrapper = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'clear'>;

/** Keeps texts on the device. */
export const StorageWrapper = new InjectionToken<StorageWrapper>('StorageWrapper', {
  factory: () => inject(WindowWrapper).localStorage,
});

/** Keeps texts while the window is open. */
export const SessionStorageWrapper = new InjectionToken<StorageWrapper>('SessionStorageWrapper', {
  factory: () => inject(WindowWrapper).sessionStorage,
});
