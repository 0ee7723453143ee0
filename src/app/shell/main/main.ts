import { Component, DestroyRef, effect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ShellService } from '@app/core/shell/shell-service';
import { DataDescriptorAdapterCache } from '@library/data/descriptors/data-descriptor-adapter-cache';
import { followLostMedia } from '@library/foundation/device/lost-media';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Progress } from '@library/kit/progress/progress';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { SideDrawer } from '../drawer/side-drawer';
import { Header } from '../header/header';
import { Shell } from '../layout/shell';
import { MenuDrawer } from '../menu-drawer/menu-drawer';
import { Nav } from '../nav/nav';
import { StoredFormsCounter } from '../offline-forms/stored-forms-counter';
import { registerForPush } from '../push/register-for-push';
import { Settings } from '../settings/settings';
import { AppUpdateService } from '../updates/app-update-service';

/** Everything that a signed-in user sees. */
@Component({
  selector: 'kv-main',
  imports: [Header, MenuDrawer, Nav, Progress, RouterOutlet, Settings, Shell, SideDrawer],
  templateUrl: './main.html',
  styleUrl: './main.css',
})
export class Main {
  protected readonly shell = inject(ShellService);
  protected readonly platform = inject(Config).korvane;

  constructor() {
    this.wearProjectTheme();
    this.askBeforeUnloading();
    inject(StoredFormsCounter).follow().pipe(takeUntilDestroyed()).subscribe();
    void inject(OfflineQueue).prune();
    // The records of another project, or of a newer version, may go by the same names.
    inject(DataDescriptorAdapterCache).reset();
    inject(AppUpdateService).init();
    void registerForPush();
    const lostMedia = followLostMedia();
    inject(DestroyRef).onDestroy(() => lostMedia.unsubscribe());
  }

  /** For as long as the project is open. */
  private wearProjectTheme(): void {
    const { themeConfig, theme } = inject(Config);
    const themes = inject(ThemeProvider);
    const project = inject(StoredContext).project;
    if (project?.theme && !themeConfig.disableProjectTheme) themes.theme = project.theme;
    inject(DestroyRef).onDestroy(() => (themes.theme = themeConfig.cssVariables ?? theme ?? {}));
  }

  /** Reloading, closing the window and following a link to elsewhere pass no guard of ours. */
  private askBeforeUnloading(): void {
    const editedData = inject(EditedDataService);
    const window = inject(WindowWrapper);
    // What has just been given up holds nobody back, although the effect runs later.
    const ask = (event: Event) => editedData.edited && event.preventDefault();
    effect((onCleanup) => {
      if (!editedData.edited) return;
      window.addEventListener('beforeunload', ask);
      onCleanup(() => window.removeEventListener('beforeunload', ask));
    });
  }
}
