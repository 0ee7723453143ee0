import { Component, computed, inject, input } from '@angular/core';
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
    <button
      type="button"
      class="kn-action small"
      [title]="label"
      [attr.aria-label]="about() ? label + ': ' + about() : label"
      (click)="open()"
    >
      <kn-icon class="small" [name]="icon()" />
    </button>
    <div class="printed">{{ plainText() }}</div>
  `,
  styleUrl: './help.css',
})
export class Help {
  readonly icon = input('info');
  /** Markdown. */
  readonly content = input<string | null>();

  /** What the text explains, for who hears the button alone. */
  readonly about = input<string | null>();

  /** Paper needs the words alone. */
  protected readonly plainText = computed(() =>
    this.content()
      ?.replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
      .replace(/^\s*#+\s*|[*`]{1,3}(?=\S)|(?<=\S)[*`]{1,3}/gm, '')
      .replace(/(?<!\w)_+(?=\w)|(?<=\w)_+(?!\w)/g, ''),
  );

  private readonly modals = inject(ModalService);
  protected readonly keys = SharedTermsTK;

  protected open(): void {
    void this.modals.openFit(HelpModal, this.content() ?? '');
  }
}
