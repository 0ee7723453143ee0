import { Component, ElementRef, computed, inject, input } from '@angular/core';
import { Params, UrlSegment } from '@angular/router';
import { Tabs } from './tabs';

let tabs = 0;

/** One tab of a `kn-tabs`, with its content; or, with a path, the label of a child route. */
@Component({
  selector: 'kn-tab',
  template: `<ng-content />`,
  styles: ':host(:not(.active)) { display: none }',
  host: {
    '[class.active]': 'isActive() && !isRoute()',
    '[attr.role]': 'isRoute() ? null : "tabpanel"',
    '[attr.aria-labelledby]': 'isRoute() ? null : id',
  },
})
export class Tab {
  readonly label = input<string>();
  readonly icon = input<string>();
  /** Where the arrow leads that a phone shows beside the label. */
  readonly back = input<string | unknown[]>();
  /** The first segment of the child route; the empty text stands for the route of the tabs itself. */
  readonly path = input<string | null>();
  /** Matrix parameters of the segment, where several tabs have the same path. */
  readonly params = input<Params>({});

  readonly element: Element = inject(ElementRef).nativeElement;
  /** Of the button that shows the tab. */
  readonly id = `kn-tab-${++tabs}`;
  readonly isRoute = computed(() => typeof this.path() === 'string');
  /** The parameters of the tabs' own route stay with it. */
  readonly routerLink = computed(() => (this.path() ? [this.path(), this.params()] : ['./']));
  readonly isActive = computed<boolean>(() => this.tabs.active() === this);

  private readonly tabs = parentOfTab();

  leadsTo({ path, parameters }: Pick<UrlSegment, 'path' | 'parameters'>): boolean {
    const own = Object.entries(this.params());
    return this.path() === path && own.every(([name, value]) => parameters[name] === String(value));
  }

  constructor() {
    this.tabs.members.join(this);
  }
}

function parentOfTab(): Tabs {
  const parent = inject(Tabs, { optional: true });
  if (!parent) throw new Error('TabComponent used outside of a parent TabsComponent!');
  return parent;
}
