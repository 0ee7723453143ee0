/*
 * The root component lays out what the screens share: the icons, the router outlet, and the
 * containers for modals and toasts. Its constructor puts on the theme, then starts the services
 * that accompany navigation, and last the work with the device. ModalService ties the template
 * together: while a modal covers the page, the routed screen is inert, and the host carries a
 * class while it is locked.
 */
import { Component, DOCUMENT, DestroyRef, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AtWork } from '@library/foundation/device/at-work';
import { Icons } from '@library/kit/icon/icons';
import { openLinksBeside } from '@library/kit/link-target/open-links-beside';
import { stayForCalls } from '@library/kit/link-target/stay-for-calls';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { ToastContainer } from '@library/kit/toast/toast-container';
import { ShellNavigationService } from './content/navigation/navigation-service';
import { Config } from './core/config/app-config';
import { AppDeviceService } from './core/device/app-device-service';
import { LostScripts } from './core/errors/lost-scripts';
import { InitStep } from './core/init-step';
import { OtherTabs } from './shell/other-tabs';
import { PageTitle } from './shell/page-title';
import { BackButton } from './shell/routing/back-button';
import { MissingScreens } from './shell/routing/missing-screens';

@Component({
  selector: 'kh-app',
  imports: [Icons, ModalContainer, RouterOutlet, ToastContainer],
  template: `
    <kn-icons />
    <div class="screen" [inert]="modals.coversPage()"><router-outlet (activate)="endLoading()" /></div>
    <kn-modal-container />
    <kn-toast-container />
  `,
  styleUrl: './app.css',
  host: { '[class.locked]': 'modals.isLocked()' },
})
export class App {
  protected readonly modals = inject(ModalService);
  private readonly document = inject(DOCUMENT);

  constructor() {
    this.wearTheme();
    inject(ShellNavigationService).init();
    inject(PageTitle).follow();
    inject(OtherTabs).follow();
    inject(BackButton).follow();
    inject(LostScripts).follow();
    // After the navigation service, which closes all modals.
    inject(MissingScreens).follow();
    openLinksBeside();
    stayForCalls();
    // dropStrayPresses() runs right here; what it returns is the clean-up that is kept for the end
    // of the app.
    inject(DestroyRef).onDestroy(AtWork.dropStrayPresses());
    // Steps are optional: without a provider inject gives null, and the loop has nothing to run.
    for (const step of inject(InitStep, { optional: true }) ?? []) step.run();

    const device = inject(AppDeviceService);
    // Nobody waits for these two, so a slow device does not hold up the first screen.
    void device.initDeepLinks();
    void device.hideSplashScreen();
  }

  /** Beneath the screen the dots would go on moving, and keep the device awake. */
  protected endLoading(): void {
    // The dots are outside this template, hence the search in the document. Later activations find
    // them hidden already, or find none, and change nothing.
    this.document.querySelector('.loading-dots')?.setAttribute('hidden', '');
  }

  private wearTheme(): void {
    const { themeConfig, theme, korvane } = inject(Config);
    const themes = inject(ThemeProvider);
    // The first one that is set wins: cssVariables, then theme, then no variables at all. An empty
    // cssVariables object still counts as set.
    themes.theme = themeConfig.cssVariables ?? theme ?? {};
    themes.setStyle('ui-main-background-image', `url("${korvane.productBackground}")`);
  }
}
