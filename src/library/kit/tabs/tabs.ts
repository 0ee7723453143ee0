/*
 * Holds which of the registered tabs is active and reports it after rendering. Without paths the
 * choice is kept here; as soon as one tab has a path, the router's state decides, and `select`
 * only starts a navigation. The arrow keys go through `select` too, and `active` is what the
 * reporting effect follows, so both ways end in the same output.
 */
import {
  Component,
  Signal,
  afterRenderEffect,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router, RouterLink, RouterOutlet } from '@angular/router';
import { filter } from 'rxjs';
import { Icon } from '../icon/icon';
import { Members } from '@library/foundation/members';
import { DropdownTabs } from './dropdown-tabs/dropdown-tabs';
import type { Tab } from './tab';

/**
 * Other keys give undefined, and `press` then leaves the event alone.
 */
const steps: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

export interface TabSelection {
  index: number;
  tab: Tab;
}

/**
 * Shows one of its `kn-tab` children, or, where these have paths, the child route that the address names. Classes on
 * it: `vertical` puts the tabs beside their content, `small` makes the tabs lower.
 */
@Component({
  selector: 'kn-tabs',
  imports: [DropdownTabs, Icon, RouterLink, RouterOutlet],
  templateUrl: './tabs.html',
  styleUrl: './tabs.css',
  host: { class: 'kn-fills', '[class.responsive]': 'responsive()' },
})
export class Tabs {
  /** On a phone a list takes the place of the row of tabs. */
  readonly responsive = input(false, { transform: booleanAttribute });
  /** Scrolls the content, and the tabs stay. */
  readonly scrollable = input(false, { transform: booleanAttribute });
  readonly selectedChange = output<TabSelection | undefined>();

  readonly members = new Members<Tab>();
  readonly tabs = this.members.list;
  readonly active: Signal<Tab | undefined> = computed(() =>
    this.hasRoutes() ? this.ofRoute() : this.chosen(),
  );
  protected readonly hasRoutes = computed(() => this.tabs().some((tab) => tab.isRoute()));

  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute, { optional: true });
  private readonly navigation = toSignal(
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)),
  );
  /**
   * A choice outlives changes of the list while its tab is still there; otherwise the first tab
   * takes over, or undefined if the list is empty.
   */
  private readonly chosen = linkedSignal<readonly Tab[], Tab | undefined>({
    source: this.tabs,
    computation: (tabs, previous) => tabs.find((tab) => tab === previous?.value) ?? tabs[0],
  });
  private reported?: Tab;

  constructor() {
    afterRenderEffect(() => {
      const tab = this.active();
      // Untracked, since `report` reads the list and runs listeners, whose signals must not start
      // this effect again. `reported` is undefined at first, so an empty start emits nothing.
      untracked(() => tab !== this.reported && this.report(tab));
    });
  }

  select(tab: Tab | undefined): void {
    if (!this.hasRoutes()) this.chosen.set(tab);
    else if (tab) void this.router.navigate(tab.routerLink(), { relativeTo: this.route });
  }

  protected press(event: KeyboardEvent): void {
    const step = steps[event.key];
    const tabs = this.tabs();
    // Wraps at both ends: of three tabs, left from the first is -1 % 3 = -1, which `at` takes as
    // the last, and right from the last is 3 % 3 = 0.
    const tab = step && tabs.at((tabs.indexOf(this.active()!) + step) % tabs.length);
    if (!tab) return;
    event.preventDefault();
    this.select(tab);
    document.getElementById(tab.id)?.focus();
  }

  private ofRoute(): Tab | undefined {
    // Read only as a dependency: the snapshot below is no signal, so without this the result would
    // stay that of an earlier address.
    this.navigation();
    const segment = this.route?.firstChild?.snapshot.url[0] ?? { path: '', parameters: {} };
    return this.tabs().find((tab) => tab.leadsTo(segment));
  }

  private report(tab: Tab | undefined): void {
    this.reported = tab;
    this.selectedChange.emit(tab && { index: this.tabs().indexOf(tab), tab });
  }
}
