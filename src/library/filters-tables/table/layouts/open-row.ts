import { Directive, inject } from '@angular/core';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { RowBuilder } from '../row-builder';
import { TableRef } from '../table-ref';

const ownUse = 'a, button, input, label, select, textarea, summary, [contenteditable]';

/**
 * Opens a row wherever it is pressed, by one listener for all rows. Its link, marked with `row-link`, serves the
 * keyboard, readers of the screen and new tabs.
 */
@Directive({
  selector: '[knOpenRow]',
  host: { '(click)': 'press($event)', '(keydown)': 'pressKey($event)' },
})
export class OpenRow {
  private readonly table = inject(TableRef);
  private readonly builder = inject(RowBuilder);

  protected press(event: MouseEvent): void {
    const target = event.target as Element;
    const row = this.table.rows[Number(target.closest<HTMLElement>('[data-row]')?.dataset['row'])];
    if (!row || event.defaultPrevented) return;
    const used = target.closest(ownUse);
    // A text that somebody marks to copy it is no press.
    if (used ? !used.matches('.row-link') : !getSelection()?.isCollapsed) return;
    const { link, href } = row.memoize;
    if (event.ctrlKey || event.metaKey || event.shiftKey) {
      if (!used && href) window.open(href, '_blank', 'noopener');
      return;
    }
    event.preventDefault();
    this.table.onRowAction(row.context.$implicit);
    if (link && href) this.builder.follow(link);
  }

  protected pressKey(event: KeyboardEvent): void {
    const target = event.target as HTMLElement;
    const isPress = event.key === KeyboardKey.Enter || event.key === ' ';
    // A link with an address does so by itself.
    if (!isPress || !target.matches('.row-link:not([href])')) return;
    event.preventDefault();
    target.click();
  }
}
