/*
 * Shows projected content followed by a small arrow button that opens the given content in a
 * modal. The button's `::after` is stretched over the host, which is why a click on the projected
 * text reaches the button. This relies on the host being the nearest positioned ancestor, so
 * giving the button a position of its own would shrink the area.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ContentModalData } from '@library/kit/modal/content-modal/content-modal';
import { ContentViewerLink } from '@library/kit/modal/content-modal/content-viewer-link';

/** Leads from a short text to what it stands for. A text between its tags is pressed like the button itself. */
@Component({
  selector: 'kn-content-button',
  imports: [ContentViewerLink, Icon, TranslatePipe],
  template: `
    <ng-content />
    <button
      type="button"
      class="kn-action small"
      contentViewerLink
      [data]="content()"
      [modalSize]="size()"
      [title]="keys.ActionView | translate"
    >
      <kn-icon name="arrowForward" />
    </button>
  `,
  styles: `
    :host {
      position: relative;
      display: inline-block;
    }

    button {
      margin-block: -0.375rem;
      vertical-align: middle;

      &::after {
        position: absolute;
        inset: 0;
        content: '';
      }
    }
  `,
})
export class ContentButton {
  readonly content = input.required<ContentModalData>();
  readonly size = input<'fit' | 'medium'>('medium');
  /**
   * Templates reach only members of the class, so the imported keys are exposed here.
   */
  protected readonly keys = SharedTermsTK;
}
