import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../icon/icon';
import { HelpModal } from '../modal/help-modal/help-modal';
import { ModalService } from '../modal/modal.service';

/** An icon beside a label that opens a help text. Paper shows the text in its place. */
@Component({
  selector: 'kn-help',
  imports: [Icon, TranslatePipe],
  template: `
    @let label = keys.ActionShowMore | translate;
    <button type="button" class="kn-action small" [title]="label" [attr.aria-label]="label" (click)="open()">
      <kn-icon class="small" [name]="icon()" />
    </button>
    <div class="printed">{{ content() }}</div>
  `,
  styleUrl: './help.css',
})
export class Help {
  readonly icon = input('info');
  /** Markdown. */
  readonly content = input<string | null>();

  private readonly modals = inject(ModalService);
  protected readonly keys = SharedTermsTK;

  protected open(): void {
    void this.modals.openFit(HelpModal, this.content() ?? '');
  }
}
