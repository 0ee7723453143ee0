import { Component, computed, inject, viewChildren } from '@angular/core';
import { AnchoredModal } from '../anchored-modal/anchored-modal';
import { CenteredModal } from '../centered-modal/centered-modal';
import { ModalService, isCentred } from '../modal.service';

/** Draws the open modals; the root component holds it once. */
@Component({
  selector: 'kn-modal-container',
  imports: [AnchoredModal, CenteredModal],
  template: `
    @for (modal of modals.stack(); track modal; let index = $index) {
      @if (isCentred(modal)) {
        <div class="mask" animate.enter="fade-in" animate.leave="fade-out"></div>
        <kn-modal-centered-render
          animate.enter="fade-in"
          animate.leave="fade-out"
          [config]="modal"
          [inert]="index < topmostCentred()"
        />
      } @else {
        <kn-modal-anchored-render [config]="modal" [inert]="index < topmostCentred()" />
      }
    }
  `,
  styleUrl: './modal-container.css',
  host: { '(document:keydown)': 'press($event)' },
})
export class ModalContainer {
  protected readonly modals = inject(ModalService);
  protected readonly isCentred = isCentred;
  /** What lies below it can't be reached. */
  protected readonly topmostCentred = computed(() => this.modals.stack().findLastIndex(isCentred));

  private readonly centred = viewChildren(CenteredModal);
  private readonly anchored = viewChildren(AnchoredModal);

  /** The page's own shortcuts rest while a modal is open; Escape dismisses the topmost only. */
  protected press(event: KeyboardEvent): void {
    const topmost = this.modals.stack().at(-1);
    if (!topmost) return;
    event.stopPropagation();
    if (event.key !== 'Escape') return;
    const drawn = [...this.centred(), ...this.anchored()].find((modal) => modal.config() === topmost);
    drawn?.dismiss();
  }
}
