/*
 * Shows breadcrumbs, plain and minimized, and the navigation of a form with entries in various
 * states, whose chosen label is printed below it.
 */
import { Component, signal } from '@angular/core';
import { Breadcrumb, Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Nav, NavItem } from '@library/kit/nav/nav';

@Component({
  selector: 'kv-navigation-exhibit',
  imports: [Breadcrumbs, Nav],
  template: `
    <section>
      <h2>Breadcrumbs</h2>
      <kn-breadcrumbs [breadcrumbs]="breadcrumbs">*</kn-breadcrumbs>
      <kn-breadcrumbs minimize [breadcrumbs]="breadcrumbs" />
    </section>
    <section>
      <h2>Navigation of a form</h2>
      <kn-nav
        class="kn-box"
        style="width: 17.5rem"
        [navItems]="items"
        (selected)="chosen.set($event.label)"
      />
      <output>{{ chosen() }}</output>
    </section>
  `,
  styleUrl: './exhibit.css',
})
export class NavigationExhibit {
  /**
   * The last crumb has no segments, as it names the current page and leads nowhere.
   */
  protected readonly breadcrumbs: Breadcrumb[] = [
    { name: 'Sites', urlSegments: ['..'] },
    { name: 'Harbour bridge, northern approach', urlSegments: ['..'] },
    { name: 'Daily inspection' },
  ];
  protected readonly chosen = signal('');
  /**
   * The list is flat, and depth is told by parentCount together with the order: Scaffold has 0,
   * Ties 1, North side 2 and Upper deck 3, so each lies under the one before. Moving an entry
   * changes what it appears to belong to.
   */
  protected readonly items = [
    item('Site', { hasSuccess: true }),
    item('Weather', { parentCount: 1, hasSuccess: true }),
    item('Scaffold', { isActive: true }),
    item('Ties', { parentCount: 1, hasError: true }),
    item('North side', { parentCount: 2 }),
    item('Upper deck', { parentCount: 3, isAccented: true }),
    item('Hand-over', { isHeading: true }),
    item('Photos', { parentCount: 1 }),
    item('Signature', { parentCount: 1, isDisabled: true }),
  ];
}

/**
 * Fills in every flag so that an entry names only what sets it apart. The given flags are spread
 * last and win over the defaults: item('Photos', { parentCount: 1 }) replaces the 0 and keeps the
 * rest. As a function declaration it is hoisted and can be used by the class above.
 */
function item(label: string, flags: Partial<NavItem> = {}): NavItem {
  const still = { isActive: false, isDisabled: false, isAccented: false, hasError: false, hasSuccess: false };
  return { label, parentCount: 0, isRegistered: true, isHeading: false, ...still, ...flags };
}
