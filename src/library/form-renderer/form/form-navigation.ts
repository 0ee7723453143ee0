import { Component, DestroyRef, ElementRef, afterNextRender, computed, inject, signal } from '@angular/core';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { Drawer } from '@library/kit/drawer/drawer';
import { areaAround } from '@library/kit/panel/areas';
import { Nav } from '@library/kit/nav/nav';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '@library/form-engine/navigation/form-navigation-service';

/** From this width of the page on the list has room beside the form. */
const wide = 1018;
/** From here on the form itself is wide. */
const wideForForm = 1288;
/** From here on messages that stay have room beside a form without a list. */
const wideForMessages = 1632;

/** The list of a long form's parts: beside it, or in a drawer where there is no room. */
@Component({
  selector: 'kn-form-navigation',
  imports: [Drawer, Nav, TranslatePipe],
  template: `
    @if (navigation.navItems; as items) {
      @if (isWide()) {
        <kn-nav [navItems]="items" (selected)="navigation.navigateTo($event)" />
      } @else {
        <kn-drawer showHandle handleIcon="bulletList" [label]="keys.FormNavigationLabel | translate" #drawer>
          <kn-nav [navItems]="items" (selected)="drawer.close(); navigation.navigateTo($event)" />
        </kn-drawer>
      }
    }
  `,
  styleUrl: './form-navigation.css',
  host: {
    '[class.beside]': 'isBeside()',
    '[class.kn-scrolls]': 'isBeside()',
    '[class.leaves-width]': 'width() >= wideForForm',
    '[class.leaves-room]': 'isBeside() || width() >= wideForMessages',
    '[style.--room.px]': 'room()',
  },
})
export class FormNavigation {
  protected readonly navigation = inject(NavigationService);
  protected readonly keys = SmartFormsTK;
  protected readonly wideForForm = wideForForm;
  protected readonly wideForMessages = wideForMessages;
  protected readonly width = signal(0);
  protected readonly isWide = computed(() => this.width() >= wide);
  protected readonly isBeside = computed(() => !!this.navigation.navItems && this.isWide());
  /** The height of what the form scrolls in. */
  protected readonly room = signal<number | undefined>(undefined);

  constructor() {
    const page: HTMLElement = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.parentElement!;
    const observer = new ResizeObserver((changes) => {
      for (const { target, contentRect } of changes)
        if (target === page) this.width.set(page.clientWidth);
        else this.room.set(contentRect.height);
    });
    observer.observe(page);
    afterNextRender(() => {
      // Else the form would open narrow, and grow with its second frame.
      this.width.set(page.clientWidth);
      observer.observe(areaAround(page)!);
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
