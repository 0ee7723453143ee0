/*
 * Draws ModalService's stack from lowest to topmost, so that later entries, locks last, come over
 * earlier ones. Entries are tracked by identity, which keeps a modal's component alive while
 * others open and close. Everything below the topmost centred modal is inert: with centred ones at
 * 0 and 2 and anchored ones at 1 and 3, 0 and 1 are. Without a centred one the index is -1 and
 * nothing is.
 */
import { Component, computed, inject } from '@angular/core';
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
        <div class="kn-backdrop" animate.enter="fade-in" animate.leave="fade-out"></div>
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
})
export class ModalContainer {
  protected readonly modals = inject(ModalService);
  /**
   * The template reaches only members of the class, not imported functions.
   */
  protected readonly isCentred = isCentred;
  /** What lies below it can't be reached. */
  protected readonly topmostCentred = computed(() => this.modals.stack().findLastIndex(isCentred));
}
