import { PageLife } from '@library/foundation/device/page-life';

const prefix = 'KnOpenForm:';

/**
 * Files are stored before the form that names them is submitted. Until then the other windows must know that
 * somebody still works on it.
 */
export const OpenForms = {
  /** Gives what ends the registration; closing the window does too. */
  register(dataId: string): () => void {
    const { promise, resolve } = Promise.withResolvers<void>();
    const hold = () =>
      void navigator.locks
        ?.request(prefix + dataId, { mode: 'shared' }, () => promise)
        // The browser takes it from a page that is left, also from one that it keeps in memory.
        .catch(() => undefined);
    hold();
    const returns = PageLife.cameBack.subscribe(hold);
    return () => {
      returns.unsubscribe();
      resolve();
    };
  },

  async list(): Promise<ReadonlySet<string>> {
    const { held = [] } = (await navigator.locks?.query()) ?? {};
    const names = held.map(({ name }) => name ?? '').filter((name) => name.startsWith(prefix));
    return new Set(names.map((name) => name.slice(prefix.length)));
  },
};
