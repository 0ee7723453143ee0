/*
 * Turns its host element into an opener for ContentModal: a click reads both inputs at that moment
 * and hands them to ModalService.
 */
import { Directive, inject, input } from '@angular/core';
import { Pressable } from '../../pressable/pressable';
import { ModalSize } from '../modal-config';
import { ModalService } from '../modal.service';
import { ContentModal, ContentModalData } from './content-modal';

/**
 * Anchored is left out, since that display needs a target to be placed at.
 */
const sizes = {
  fit: ModalSize.Fit,
  medium: ModalSize.Medium,
  large: ModalSize.Large,
  fullScreen: ModalSize.FullScreen,
};

/** Opens a picture or a text in a modal. */
@Directive({
  selector: '[contentViewerLink]',
  hostDirectives: [Pressable],
  host: { '(click)': 'open($event)' },
})
export class ContentViewerLink {
  readonly data = input<ContentModalData>();
  readonly modalSize = input<keyof typeof sizes>('medium');

  private readonly modals = inject(ModalService);

  protected open(event: Event): void {
    // Keeps a host that is a link from navigating, and a clickable parent from reacting too.
    event.preventDefault();
    event.stopPropagation();
    const display = sizes[this.modalSize()];
    // A size name that is not in the table opens nothing.
    if (display) void this.modals.open(ContentModal, { display, data: this.data() });
  }
}
