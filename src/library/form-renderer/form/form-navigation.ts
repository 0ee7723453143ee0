import { Component, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { Drawer } from '@library/kit/drawer/drawer';
import { Nav } from '@library/kit/nav/nav';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '@library/form-engine/navigation/form-navigation-service';

/** From this width on the list has room beside the form. */
const wide = 1018;

/** The list of a long form's parts: beside it, or in a drawer where there is no room. */
@Component({
  selector: 'kn-form-navigation',
  imports: [Drawer, Nav, TranslatePipe],
  template: `
    @if (navigation.navItems; as items) {
      @if (isWide()) {
        <kn-nav [navItems]="items" (selected)="navigation.navigateTo($event)" />
      } @else {
        <kn-drawer showHandle handleIcon="bulletList" [label]="keys.FormNavigationLabel | translate">
          <kn-nav [navItems]="items" (selected)="navigation.navigateTo($event)" />
        </kn-drawer>
      }
    }
  `,
  styleUrl: './form-navigation.css',
  host: { '[class.beside]': '!!navigation.navItems && isWide()' },
})
export class FormNavigation {
  protected readonly navigation = inject(NavigationService);
  protected readonly keys = SmartFormsTK;
  protected readonly isWide = signal(false);

  constructor() {
    const page: HTMLElement = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.parentElement!;
    const observer = new ResizeObserver(([{ contentRect }]) => this.isWide.set(contentRect.width >= wide));
    observer.observe(page);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
