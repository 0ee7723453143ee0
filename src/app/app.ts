import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Icons } from '@library/foundation/icon/icons';
import { ModalContainer } from '@library/foundation/modal/modal-container/modal-container';
import { ModalService } from '@library/foundation/modal/modal.service';
import { ToastContainer } from '@library/foundation/toast/toast-container';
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
    for (const step of inject(InitStep, { optional: true }) ?? []) step.run();
  }
}
