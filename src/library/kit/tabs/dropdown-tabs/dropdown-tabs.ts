/*
 * Offers a set of tabs as one bar that opens a list box anchored to it. The tabs and the active
 * one come in from the parent, and a choice goes out through activeChange; nothing is switched
 * here, so the bar shows another tab only once the parent passes it in.
 */
import { Component, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ExpanderButton } from '../../expander-button/expander-button';
import { Icon } from '../../icon/icon';
import { ListBox } from '../../list-box/list-box';
import { ModalPosition } from '../../modal/modal-config';
import { ModalService } from '../../modal/modal.service';
import type { Tab } from '../tab';

/** Shows the name of the active tab, and opens the list of all under it. */
@Component({
  selector: 'kn-dropdown-tabs',
  imports: [ExpanderButton, Icon, RouterLink, TranslatePipe],
  templateUrl: './dropdown-tabs.html',
  styleUrl: './dropdown-tabs.css',
})
export class DropdownTabs {
  readonly tabs = input<readonly Tab[]>([]);
  readonly active = input<Tab>();
  readonly activeChange = output<Tab>();

  protected readonly keys = SharedTermsTK;
  protected readonly isExpanded = signal(false);
  private readonly bar = viewChild<ElementRef<HTMLElement>>('bar');
  private readonly modals = inject(ModalService);

  /** A second click closes the list, as any click beside it does. */
  protected async open(event: Event): Promise<void> {
    if (this.isExpanded()) return;
    // Set before the wait and cleared after it, so a click in between returns early and opens no
    // second list.
    this.isExpanded.set(true);
    const target = this.bar()!.nativeElement;
    const position = {
      target,
      alignmentX: ModalPosition.Left,
      alignmentY: [ModalPosition.Bottom, ModalPosition.Top],
    };
    // Names and the active mark are read once, at opening. Each option carries its tab, so the
    // choice leads straight back to it. A bar 300 pixels wide gives a minimum width of "300px".
    const data = {
      options: this.tabs().map((tab) => ({ name: tab.label(), active: tab.isActive(), tab })),
      minWidth: `${target.clientWidth}px`,
      cssClass: 'full-height',
      label: this.active()?.label(),
    };
    const chosen = await this.modals.openAnchor(ListBox<{ tab: Tab }>, event, position, data);
    this.isExpanded.set(false);
    // Closing the list without a choice yields nothing, and the active tab stays.
    if (chosen) this.activeChange.emit(chosen.tab);
  }
}
