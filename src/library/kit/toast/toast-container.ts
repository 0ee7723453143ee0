/*
 * Draws the service's toasts as a live region and gives the focus back when one is closed. When
 * the focus enters from outside, its origin is remembered; closing a toast sends it back there.
 * `ToastPlace` decides where the messages stand.
 */
import { Component, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { nameOfLevel } from '@library/foundation/message-level';
import { Icon } from '../icon/icon';
import { focusQuietly } from '../modal/quiet-focus';
import { ToastPlace } from './toast-place';
import { Toast, ToastService } from './toast.service';

/** Draws the toasts above everything else; the root component holds it once. */
@Component({
  selector: 'kn-toast-container, kn-toaster',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="toasts">
      @for (toast of service.toasts(); track toast) {
        <div
          class="kn-layer toast {{ toast.level }}"
          [class.stays]="toast.stays"
          animate.enter="enter"
          animate.leave="leave"
        >
          <kn-icon [name]="toast.level" />
          <p>
            <span class="kn-visually-hidden">{{ names[toast.level] | translate }}: </span>
            <span>{{ toast.message }}</span>
          </p>
          <button
            type="button"
            class="kn-action small"
            [attr.aria-label]="keys.ActionClose | translate"
            (mousedown)="$event.preventDefault()"
            (click)="close(toast)"
          >
            <kn-icon name="close" />
          </button>
        </div>
      }
    </div>
  `,
  styleUrl: './toast-container.css',
  // Of several toasts only the new one is read.
  host: { role: 'status', 'aria-atomic': 'false', '(focusin)': 'remember($event)' },
})
export class ToastContainer {
  protected readonly service = inject(ToastService);
  protected readonly keys = SharedTermsTK;
  protected readonly names = nameOfLevel;

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  /** Where the keyboard came from. */
  private former?: EventTarget | null;

  constructor() {
    // Needs the injection context of this constructor for its own `inject` and `effect`. No
    // reference is kept, since its clean-up hangs on this component's destruction.
    new ToastPlace();
  }

  /**
   * Moves between the buttons of two toasts come from inside and keep the older origin. If the
   * focus comes from nowhere, null is stored and `close` moves nothing.
   */
  protected remember({ relatedTarget }: FocusEvent): void {
    if (!this.host.contains(relatedTarget as Node | null)) this.former = relatedTarget;
  }

  protected close(toast: Toast): void {
    // Asked before the removal, which can take the focused button away. A press of the mouse
    // leaves the focus in the page, because the button prevents the default of `mousedown`, and
    // then nothing has to be returned.
    const isEntered = this.host.contains(document.activeElement);
    this.service.remove(toast);
    if (isEntered && this.former instanceof HTMLElement) focusQuietly(this.former);
  }
}
