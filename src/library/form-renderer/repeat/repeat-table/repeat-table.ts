/*
 * Lays out the items of a repeat in rows and works out which columns to leave out. A listener for
 * window sizes puts field identifiers into a signal, from which the set of hidden columns is
 * derived, so a resize or a change of columns updates it without further calls.
 */
import { Component, DestroyRef, OnInit, computed, inject, output, signal } from '@angular/core';
import { ScreenSize, WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { WideContent } from '@library/kit/wide-content/wide-content';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { itemDisplayProvider } from '../item-table/repeat-data-display-component-registry';
import { ItemHeading } from '../item-table/item-heading';
import { ItemTable } from '../item-table/item-table';
import { RepeatTableRow } from './repeat-table-row';

/** Paper has no room for more of them side by side. */
const columnsOnPaper = 6;

/** The items of a repeat as rows. */
@Component({
  selector: 'kn-repeat-table',
  imports: [ItemHeading, RepeatTableRow, WideContent],
  templateUrl: './repeat-table.html',
  styleUrl: './repeat-table.css',
  providers: [itemDisplayProvider],
})
export class RepeatTable extends ItemTable implements OnInit {
  readonly rowClick = output<number>();

  private readonly resizes = inject(WindowResizeEventHandler, { optional: true });
  private readonly destroyRef = inject(DestroyRef);
  private readonly isPrinting = inject(FormSettings).print;

  /** They have no room on the screen, but on paper, where nobody can open an item. */
  protected readonly hiddenColumns = computed(
    () => new Set(this.columns().filter(({ field }) => this.hiddenFields().includes(field?.identifier))),
  );
  /**
   * Six columns are not long yet, seven are.
   */
  protected readonly isLong = computed(() => this.columns().length > columnsOnPaper);
  /**
   * Stays empty in print, without configured columns or without a resize handler; then no column
   * is hidden.
   */
  private readonly hiddenFields = signal<readonly (string | undefined)[]>([]);

  ngOnInit(): void {
    const { hideFromColumnsOnMobile: onMobile = [], hideFromColumnsOnDesktop: onDesktop = [] } =
      this.field().templateConfig ?? {};
    // One list is enough to register: if only the mobile one is filled, leaving the small size
    // sets the empty desktop list and brings the columns back.
    if (this.isPrinting || (!onMobile.length && !onDesktop.length)) return;
    // Firing on registration applies the current size at once, without waiting for a first resize.
    this.resizes?.register({
      listener: ({ screenSize }) =>
        this.hiddenFields.set(screenSize === ScreenSize.ScreenWidthSm ? onMobile : onDesktop),
      fireOnRegister: true,
      destroy: this.destroyRef,
    });
  }
}
