/*
 * Filters the given options by their predicates, hides the whole component when none is left, and
 * otherwise opens them as a list anchored to its button. The list's result comes back through the
 * modal service and goes out as `selected`.
 */
import { Component, DestroyRef, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '../icon/icon';
import { ModalPosition } from '../modal/modal-config';
import { ModalService } from '../modal/modal.service';
import { DropMenuOptionList } from './drop-menu-option-list';

export interface DropMenuOption<Context = unknown> {
  label: string;
  icon?: string;
  /** Markdown, in place of the label. */
  content?: string;
  /** Whether the option applies to the menu's context. */
  predicate?: (context: Context) => boolean;
}

/** A button that opens a menu of the actions that apply; hidden where none does. */
@Component({
  selector: 'kn-drop-menu',
  imports: [Icon, TranslatePipe],
  template: `
    <button
      type="button"
      class="kn-action"
      aria-haspopup="menu"
      [title]="title() || (keys.DropMenuLabel | translate)"
      [disabled]="disabled()"
      (click)="open($event)"
    >
      <kn-icon [name]="icon()" />
    </button>
  `,
  host: { '[style.display]': 'applicable().length ? "flex" : "none"' },
})
export class DropMenu<Option extends DropMenuOption<Context>, Context = unknown> {
  readonly icon = input('contextual');
  readonly title = input<string>();
  /**
   * Handed to each predicate as it is; where the owner binds none, predicates get `undefined`.
   */
  readonly context = input<Context>();
  readonly options = input<readonly Option[]>();
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly selected = output<Option>();

  private readonly modals = inject(ModalService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly keys = CommonTK;

  /**
   * Options without a predicate always apply. Without any options the result is empty, which hides
   * the host.
   */
  protected applicable(): Option[] {
    const context = this.context() as Context;
    return (this.options() ?? []).filter(({ predicate }) => !predicate || predicate(context));
  }

  /**
   * Waits until the list closes; a result that is empty, as when nothing was chosen, emits
   * nothing.
   */
  protected async open(event: Event): Promise<void> {
    // The button has to be read before the first `await`, since the browser clears `currentTarget`
    // once the event has been dispatched.
    const position = { target: event.currentTarget as Element, alignmentY: ModalPosition.Bottom };
    // The list gets the options that apply at this moment. If the context changes while it is
    // open, its entries stay as they were.
    const chosen = await this.modals.openAnchor(
      DropMenuOptionList<Option>,
      event,
      position,
      this.applicable(),
    );
    // The row that held the menu may be gone by now.
    if (chosen && !this.destroyRef.destroyed) this.selected.emit(chosen);
  }
}
