import { Injector, Service, inject, signal } from '@angular/core';
import type { ContentInfo } from '@app/content/offline/content-info';
import { Config } from '@app/core/config/app-config';
import { ShellService } from '@app/core/shell/shell-service';
import { loadPressed } from '@library/foundation/load-late';
import { ModalService } from '@library/kit/modal/modal.service';
import { ContentVersion } from '@sdk';
import { Observable, exhaustMap, timer } from 'rxjs';

const counter = 'OfflineContent';
const period = 90_000;

/** Knows which content the device holds for the project, and what has been published since. */
@Service()
export class ContentUpdates {
  private readonly config = inject(Config).korvane;
  private readonly injector = inject(Injector);
  private readonly modals = inject(ModalService);
  private readonly shell = inject(ShellService);
  private readonly shownVersion = signal<ContentInfo | undefined>(undefined);
  private readonly latestVersion = signal<ContentVersion | undefined>(undefined);

  /** What the screens show; nothing while they read from the platform. */
  get shown(): ContentInfo | undefined {
    return this.shownVersion();
  }

  get available(): ContentVersion | undefined {
    return this.latestVersion();
  }

  /** Asks for news as long as somebody is subscribed. */
  follow(): Observable<void> {
    // A check that fails must not be the last one.
    return timer(0, period).pipe(exhaustMap(() => this.check().catch(() => undefined)));
  }

  async check(): Promise<void> {
    const manager = this.config.offline ? await this.loadManager() : undefined;
    this.shownVersion.set(await manager?.openContentDB());
    this.latestVersion.set(this.shown && (await manager?.updateAvailable()));
    this.shell.reset(counter, this.available ? 1 : 0);
  }

  /** Shows how far the latest version is. False when the user has given up after a failure. */
  async install(): Promise<boolean> {
    const [manager, { ContentUpdateModal }] = await loadPressed(() =>
      Promise.all([this.loadManager(), import('./content-update/content-update-modal')]),
    );
    const data = { progress: manager.updateContent() };
    return (await this.modals.openFit(ContentUpdateModal, data, { guard: true })) === true;
  }

  private async loadManager() {
    const { OfflineManager } = await import('@app/content/offline/offline-manager');
    return this.injector.get(OfflineManager);
  }
}
