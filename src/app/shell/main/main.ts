import { Component, DestroyRef, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Progress } from '@library/kit/progress/progress';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { fromEvent, merge } from 'rxjs';
import { SideDrawer } from '../drawer/side-drawer';
import { Header } from '../header/header';
import { Shell } from '../layout/shell';
import { MenuDrawer } from '../menu-drawer/menu-drawer';
import { Nav } from '../nav/nav';
import { StoredFormsCounter } from '../offline-forms/stored-forms-counter';
import { Settings } from '../settings/settings';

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
    this.followOtherTabs();
    inject(StoredFormsCounter).follow().pipe(takeUntilDestroyed()).subscribe();
    void inject(OfflineQueue).prune();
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
    const ask = (event: Event) => event.preventDefault();
    effect((onCleanup) => {
      if (!editedData.edited) return;
      window.addEventListener('beforeunload', ask);
      onCleanup(() => window.removeEventListener('beforeunload', ask));
    });
  }

  /** The tabs of a browser share one session. Whoever signs out, or in as somebody else, does so in all of them. */
  private followOtherTabs(): void {
    const auth = inject(Authentication);
    const editedData = inject(EditedDataService);
    const window = inject(WindowWrapper);
    const isLeftBehind = signal(false);
    // A page that comes back from the browser's memory has heard of nothing.
    merge(fromEvent(window, 'storage'), fromEvent(window, 'pageshow'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => isLeftBehind.set(!auth.ownsSession));
    // Unsaved changes stay until they are stored or given up.
    effect(() => isLeftBehind() && !editedData.edited && window.location.reload());
  }
}
