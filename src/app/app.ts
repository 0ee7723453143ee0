import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Icons } from '@library/foundation/icon/icons';
import { ModalContainer } from '@library/foundation/modal/modal-container/modal-container';
import { ModalService } from '@library/foundation/modal/modal.service';
import { ThemeProvider } from '@library/foundation/theme/theme-provider';
import { ToastContainer } from '@library/foundation/toast/toast-container';
import { Environment } from './core/environment';
import { InitStep } from './core/init-step';

@Component({
  selector: 'kh-app',
  imports: [Icons, ModalContainer, RouterOutlet, ToastContainer],
  template: `
    <div class="screen" [inert]="modals.coversPage()"><router-outlet /></div>
    <kn-modal-container />
    <kn-toast-container />
    <kn-icons />
  `,
  styleUrl: './app.css',
})
export class App {
  protected readonly modals = inject(ModalService);

  constructor() {
    const { themeConfig, theme } = inject(Environment);
    inject(ThemeProvider).theme = themeConfig?.cssVariables ?? theme ?? {};
    for (const step of inject(InitStep, { optional: true }) ?? []) step.run();
  }
}
