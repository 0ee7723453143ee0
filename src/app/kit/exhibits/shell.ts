/*
 * Draws a whole shell, with header, menu drawer and navigation, inside an exhibit. The component
 * provides its own shell and navigation services, so the buttons act on these instances and not on
 * those of the surrounding application. The constructor hands the navigation a fixed structure,
 * from which the header also takes its title. One drawer serves as both the menu and the right
 * drawer.
 */
import { Component, inject } from '@angular/core';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { Permissions } from '@app/core/permissions/permissions';
import { Authentication } from '@app/core/session/auth-service';
import { ShellMode, ShellService } from '@app/core/shell/shell-service';
import { Header } from '@app/shell/header/header';
import { Shell } from '@app/shell/layout/shell';
import { MenuDrawer } from '@app/shell/menu-drawer/menu-drawer';
import { Nav } from '@app/shell/nav/nav';
import { StructureNode, StructureNodeType } from '@sdk';

const { Dashboard, Empty, Form, Link } = StructureNodeType;

/**
 * Covers the cases a menu has to cope with: a dashboard that has a child of its own, a very long
 * name, a link, and an empty node without children.
 */
const structure: StructureNode = {
  nodeId: '0',
  type: Empty,
  name: 'Harbour Bridge',
  children: [
    {
      nodeId: '1',
      type: Empty,
      name: 'Safety',
      children: [
        { nodeId: '2', type: Form, name: 'Site inspection', definitionIdentifier: 'inspection' },
        {
          nodeId: '3',
          type: Dashboard,
          name: 'Incidents and near misses of all sites that report to the harbour master',
          children: [
            { nodeId: '4', type: Form, name: 'Report an incident', definitionIdentifier: 'incident' },
          ],
        },
      ],
    },
    { nodeId: '5', type: Dashboard, name: 'Deliveries' },
    { nodeId: '6', type: Link, name: 'Tide tables', url: 'tides.example' },
    { nodeId: '7', type: Empty, name: 'No content yet' },
  ],
};

/**
 * Whoever injects the authentication below this component gets just this object: a user with a
 * list of roles that is empty.
 */
const anybody = { userInfo: { roles: [] } };
/**
 * Says yes whatever it is asked, and offers nothing but this one method.
 */
const anything = { may: () => true };

/** A frame of its own, for a user who may open everything. */
@Component({
  selector: 'kv-shell-exhibit',
  imports: [Header, MenuDrawer, Nav, Shell],
  template: `
    <kh-shell>
      <kh-header [menuDrawer]="menu" [rightDrawer]="menu" [title]="structure.name" />
      <kh-menu-drawer #menu><kh-nav [img]="logo" /></kh-menu-drawer>
      <div class="actions">
        <button type="button" class="kn-button secondary" (click)="shell.notify('OfflineQ')">
          Store a form
        </button>
        <button type="button" class="kn-button secondary" (click)="shell.reset('OfflineQ')">
          Send all forms
        </button>
        <button type="button" class="kn-button secondary" (click)="toggleMode()">Change mode</button>
        <button type="button" class="kn-button secondary" (click)="navigation.current = form">
          Open the inspection
        </button>
      </div>
    </kh-shell>
  `,
  styles: `
    .actions {
      display: flex;
      flex-wrap: wrap;
      gap: 1rem;
      padding: 1rem;
    }
  `,
  providers: [
    ShellService,
    ShellNavigationService,
    { provide: Authentication, useValue: anybody },
    { provide: Permissions, useValue: anything },
  ],
})
export class ShellExhibit {
  protected readonly structure = structure;
  /**
   * The first child of the first child, "Site inspection". Reordering the structure changes what
   * the button opens.
   */
  protected readonly form = structure.children![0].children![0];
  protected readonly logo = 'assets/svg/product-logo-dark.svg';
  protected readonly shell = inject(ShellService);
  protected readonly navigation = inject(ShellNavigationService);

  constructor() {
    // The same object that `form` was taken from, so the node opened later is one of this very
    // tree.
    this.navigation.structure = structure;
  }

  protected toggleMode(): void {
    // Any mode other than the stable one leads back to it.
    this.shell.mode = this.shell.mode === ShellMode.Stable ? ShellMode.Preview : ShellMode.Stable;
  }
}
