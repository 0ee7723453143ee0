/** What the device closes in place of a step back; gone once it has been closed. */
interface CloseWatcher extends EventTarget {
  destroy(): void;
}

/**
 * The device's own way back, which on the first page of a tab would leave the application. Where the browser does not
 * hand it over, it steps back in the history, and layers are closed only on later pages.
 */
export class WayBack {
  private watcher?: CloseWatcher;

  /** Answers whether something still lies over the page. */
  constructor(private readonly close: () => boolean) {}

  follow(hasLayers: boolean): void {
    const { CloseWatcher } = globalThis as { CloseWatcher?: new () => CloseWatcher };
    if (!CloseWatcher || hasLayers === !!this.watcher) return;
    this.watcher?.destroy();
    this.watcher = hasLayers ? new CloseWatcher() : undefined;
    this.watcher?.addEventListener('close', () => {
      this.watcher = undefined;
      this.follow(this.close());
    });
  }
}
