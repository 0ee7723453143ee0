import { Component, ElementRef, afterRenderEffect, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Drawer } from '../drawer/drawer';
import { Icon } from '../icon/icon';
import { areaAround } from '../panel/areas';
import { isLed } from '../panel/hold-place';

/** An entry of a long form. Flags that change must be read from signals, or come in a new list. */
export interface NavItem {
  readonly label: string;
  /** How deep it stands; the topmost are 0. */
  readonly parentCount: number;
  readonly isRegistered: boolean;
  readonly isActive: boolean;
  readonly isDisabled: boolean;
  readonly isAccented: boolean;
  readonly hasError: boolean;
  readonly hasSuccess: boolean;
  /** Names a group and leads nowhere. */
  readonly isHeading: boolean;
}

/** The list of sections and steps beside a long form. */
@Component({
  selector: 'kn-nav, kn-navigation',
  imports: [Icon, TranslatePipe],
  template: `
    <ul>
      @for (item of navItems(); track item) {
        @if (item.isRegistered) {
          <li>
            <button
              type="button"
              class="depth-{{ item.parentCount }}"
              [class.kn-chosen]="item.isActive"
              [class.error]="item.hasError"
              [class.accented]="item.isAccented"
              [class.heading]="item.isHeading"
              [disabled]="item.isDisabled || item.isHeading"
              [attr.title]="item.hasError ? (keys.Error | translate) : null"
              [attr.aria-current]="item.isActive || null"
              (click)="selected.emit(item)"
            >
              @if (item.hasError) {
                <kn-icon class="small error" name="error" />
              } @else if (item.hasSuccess && !item.isActive) {
                <kn-icon class="small success" name="tick" />
              }
              {{ item.label }}
            </button>
          </li>
        }
      }
    </ul>
  `,
  styleUrl: './nav.css',
})
export class Nav<Item extends NavItem = NavItem> {
  readonly navItems = input<readonly Item[] | null>();
  readonly selected = output<Item>();

  protected readonly keys = SharedTermsTK;

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const drawer = inject(Drawer, { optional: true });
    let items: readonly Item[] | null | undefined;
    let marked: Item | undefined;
    let hasMoved = false;
    afterRenderEffect(() => {
      const isSeen = drawer?.open() ?? true;
      // A form that begins anew marks its place anew.
      if (items !== this.navItems()) [items, marked] = [this.navItems(), undefined];
      const active = items?.find(({ isActive }) => isActive);
      if (!active) return;
      hasMoved ||= (!!marked && active !== marked) || (isSeen && !isAtStart(host));
      marked = active;
      if (hasMoved && isSeen) host.querySelector('.kn-chosen')?.scrollIntoView({ block: 'nearest' });
    });
  }
}

/** Whether the form beside the list stands where it opened: there its first step may be far below. */
function isAtStart(list: Element): boolean {
  const area = areaAround(list);
  const page = area && areaAround(area);
  return !!page && !page.scrollTop && !isLed(page);
}
