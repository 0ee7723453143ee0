/*
 * Shows one node of the menu and derives all its state from the navigation service, so that it
 * follows the current place and the user's access by itself. Only whether it is expanded is its
 * own. A node out of reach is hidden on the host, not removed.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { Icon } from '@library/kit/icon/icon';
import { StructureNode, StructureNodeType } from '@sdk';

/** One node of the project's navigation, with those below it. */
@Component({
  selector: 'kh-nav-item',
  imports: [Icon, RouterLink],
  templateUrl: './nav-item.html',
  styleUrls: ['./menu-entry.css', './nav-item.css'],
  host: {
    role: 'listitem',
    '[hidden]': '!isShown()',
    '[class.expanded]': 'isExpanded()',
    '[class.active-child]': 'leadsToCurrent()',
    '[style.--level]': 'level()',
  },
})
export class NavItem {
  readonly node = input.required<StructureNode>();
  readonly level = input(0);

  protected readonly isExpanded = signal(false);
  private readonly navigation = inject(ShellNavigationService);

  protected readonly isShown = computed(() => this.navigation.canAccessNode(this.node()));
  protected readonly hasChildren = computed(
    () => !!this.navigation.getNodeAccessInfo(this.node())?.hasAccessibleChildren,
  );
  protected readonly link = computed(() => this.navigation.nodeToUrl(this.node()));
  protected readonly href = computed(() => {
    const { type, url } = this.node();
    // Only nodes of the type Link have an address outside the router; the others get null here.
    return type === StructureNodeType.Link ? this.navigation.linkify(url) : null;
  });
  /**
   * Compares objects, not ids, so the node passed in has to be the very one that the navigation
   * service holds.
   */
  protected readonly isCurrent = computed(() => this.navigation.current === this.node());
  protected readonly leadsToCurrent = computed(() => {
    const { current } = this.navigation;
    // Marks the whole way down: with "Incidents" open below "Safety", both entries count.
    return this.isCurrent() || [...this.navigation.getAncestors(current)].includes(this.node());
  });
}
