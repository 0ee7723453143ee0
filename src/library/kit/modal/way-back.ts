import { KeyboardKey } from '@library/foundation/keyboard-key';

/** What the device closes in place of a step back; gone once it has been closed. */
interface CloseWatcher extends EventTarget {
  destroy(): void;
}

/** Browsers take it for the way back, too. Here it may only close a list of choices, and layers hear it themselves. */
const keepEscape = (event: KeyboardEvent) => {
  if (event.key === KeyboardKey.Escape) event.preventDefault();
};

/**
 * The device's own way back, which on the first page of a tab would leave the application. Where the browser does not
 * hand it over, it steps back in the history, and layers are closed only on later pages.
 */
export class WayBack {
  private watcher?: CloseWatcher;

  /** Answers whether something is still to be closed first. */
  constructor(private readonly close: () => boolean) {}

  follow(isHeld: boolean): void {
    const { CloseWatcher } = globalThis as { CloseWatcher?: new () => CloseWatcher };
    if (!CloseWatcher || isHeld === !!this.watcher) return;
    this.watcher?.destroy();
    this.watcher = isHeld ? new CloseWatcher() : undefined;
    this.watcher?.addEventListener('close', () => {
      this.watcher = undefined;
      this.follow(this.close());
    });
    if (isHeld) addEventListener('keydown', keepEscape, { capture: true });
    else removeEventListener('keydown', keepEscape, { capture: true });
  }
}
