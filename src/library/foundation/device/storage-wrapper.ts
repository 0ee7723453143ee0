import { InjectionToken, inject } from '@angular/core';
import { WindowWrapper } from './window-wrapper';

/** The part of the browser's stores that the product uses. */
export interface StorageWrapper extends Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'clear'> {
  /** Only the page remembers it: the next start will not. */
  isPassing?(key: string): boolean;
}

/** Keeps texts on the device. */
export const StorageWrapper = new InjectionToken<StorageWrapper>('StorageWrapper', {
  factory: () => outliveRefusals(inject(WindowWrapper), 'localStorage'),
});

/** Keeps texts while the window is open. */
export const SessionStorageWrapper = new InjectionToken<StorageWrapper>('SessionStorageWrapper', {
  factory: () => outliveRefusals(inject(WindowWrapper), 'sessionStorage'),
});

/** The page itself remembers what a device has no room for, or lets no page keep. */
export function outliveRefusals(
  window: WindowWrapper,
  name: 'localStorage' | 'sessionStorage',
): StorageWrapper {
  const refused = new Map<string, string>();
  const ask = <T>(question: (store: Storage) => T): T | undefined => {
    try {
      return question(window[name]);
    } catch (error) {
      console.warn(`${name}: the browser refuses`, error);
      return undefined;
    }
  };
  return {
    isPassing: (key) => refused.has(key),
    getItem: (key) => refused.get(key) ?? ask((store) => store.getItem(key)) ?? null,
    setItem: (key, text) => {
      refused.set(key, text);
      ask((store) => {
        store.setItem(key, text);
        refused.delete(key);
      });
    },
    removeItem: (key) => {
      refused.delete(key);
      ask((store) => store.removeItem(key));
    },
    clear: () => {
      refused.clear();
      ask((store) => store.clear());
    },
  };
}
