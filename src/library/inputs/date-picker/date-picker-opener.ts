import { DestroyRef, inject } from '@angular/core';
import { ModalPosition } from '@library/kit/modal/modal-config';
import { ModalService } from '@library/kit/modal/modal.service';
import { DatePickerData, DatePickerModal } from './date-picker-modal/date-picker-modal';

/** Opens the picker of one field under it, once at a time. */
export class DatePickerOpener {
  private readonly modals = inject(ModalService);
  private opened?: DatePickerData;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.close());
  }

  get isOpen(): boolean {
    return !!this.opened;
  }

  /** Settles when the picker closes: true when it had the focus, which is then without a place. */
  async open(
    field: Element,
    entry: Event,
    data: DatePickerData,
    pick: (value: string | undefined) => void,
  ): Promise<boolean> {
    this.opened = data;
    const position = {
      target: field,
      alignmentX: ModalPosition.Left,
      alignmentY: [ModalPosition.Bottom, ModalPosition.Top],
    };
    const options = { update: pick };
    const picked = await this.modals.openAnchor(DatePickerModal, entry, position, data, options);
    if (this.opened !== data) return false;
    this.opened = undefined;
    if (picked) pick(picked);
    return !!document.activeElement?.closest('kn-date-picker-modal');
  }

  close(): void {
    const modal = this.modals.stack().find(({ data }) => data && data === this.opened);
    this.opened = undefined;
    if (modal) this.modals.close(modal);
  }
}
