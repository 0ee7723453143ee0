/*
 * Shows the options it gets as modal data as a menu of buttons, and closes with the chosen option
 * object as its result. The focus starts inside the list, and the arrow keys carry it round from
 * there.
 */
import { Component } from '@angular/core';
import { Autofocus } from '../autofocus/autofocus';
import { Icon } from '../icon/icon';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { MarkdownRenderer } from '../markdown/markdown-renderer';
import { Modal } from '../modal/modal';
import type { DropMenuOption } from './drop-menu';

@Component({
  selector: 'kn-drop-menu-option-list',
  imports: [Autofocus, Icon, MarkdownRenderer],
  template: `
    <div class="kn-list" role="menu" tabindex="-1" knAutofocus focus-first="true" (keydown)="move($event)">
      @for (option of data; track option) {
        <button type="button" role="menuitem" (click)="runtime.close(option)">
          @if (hasIcons) {
            <kn-icon class="small" [name]="option.icon" />
          }
          @if (option.content) {
            <span [markdownRenderer]="option.content"></span>
          } @else {
            {{ option.label }}
          }
        </button>
      }
    </div>
  `,
  styles: ':host { display: block; min-width: 15rem }',
})
export class DropMenuOptionList<Option extends DropMenuOption<never>> extends Modal<Option[], Option> {
  /** Labels line up, also of options without one. */
  protected readonly hasIcons = this.data.some(({ icon }) => icon);

  protected move(event: KeyboardEvent): void {
    // Other keys find no step and keep what the browser does with them.
    const step = { [KeyboardKey.ArrowDown]: 1, [KeyboardKey.ArrowUp]: -1 }[event.key];
    if (!step) return;
    const items = [...(event.currentTarget as Element).querySelectorAll('button')];
    const focused = items.indexOf(document.activeElement as HTMLButtonElement);
    // The focus goes round at both ends. With three items, Down on the last gives 3 % 3 = 0, the
    // first; Up on the first gives -1 % 3 = -1, which `at` counts from the end.
    items.at((focused + step) % items.length)?.focus();
    // Otherwise the arrow key would scroll as well.
    event.preventDefault();
  }
}
