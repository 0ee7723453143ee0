/*
 * Shows one record: its fields in groups, and the tables that belong to it. Mode and groups are
 * computed from the inputs, so they follow a change of page, detail or item. The list of modules
 * is different: it is built once, when the component is created, from the injected modules. The
 * breadcrumbs are filled once as well, on init. The blocks that the view has rendered report back
 * whether they are empty, and the page sums that up.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, OnInit, computed, inject, input, signal, viewChildren } from '@angular/core';
import { RouterLink, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TableDetail, TableDetailTemplate } from '@sdk';
import { KeptPlace } from '@app/content/kept-place';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { MasterDetail } from '@app/core/master-detail';
import { DataDisplayGroup } from '@library/display/list/data-display-group';
import { Breadcrumb, Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Panel } from '@library/kit/panel/panel';
import { Tab } from '@library/kit/tabs/tab';
import { Tabs } from '@library/kit/tabs/tabs';
import { TableBlock } from '../table-block/table-block';
import { AllEmpty } from '../table-block/all-empty';
import type { TableItem } from '../tables/listed-records';
import { loadTitles } from '../tables/load-titles';
import { TableModules, paramsOfModule } from '../tables/table-modules';
import type { TablePageConfig } from '../tables/table-page-config';
import { DetailGroups } from './detail-groups';
import { DetailModules } from './detail-modules';

/** Rows of a table that belongs to a record. */
const usualLimit = 5;

export interface ItemLink {
  /** A key of the dictionaries. */
  name: string;
  urlSegments: unknown[];
}

/** One record of a table: what it says, and the tables that belong to it. */
@Component({
  selector: 'kh-table-detail-page',
  imports: [
    AllEmpty,
    Breadcrumbs,
    DataDisplayGroup,
    KeptPlace,
    MasterDetail,
    NgTemplateOutlet,
    Panel,
    RouterLink,
    RouterOutlet,
    Tab,
    TableBlock,
    Tabs,
    TranslatePipe,
  ],
  templateUrl: './table-detail-page.html',
  styleUrl: './table-detail-page.css',
  providers: [BreadcrumbsService],
})
export class TableDetailPage implements OnInit {
  readonly title = input('');
  readonly page = input.required<TablePageConfig>();
  readonly detail = input.required<TableDetail>();
  readonly item = input.required<TableItem>();
  readonly itemLink = input<ItemLink>();

  private readonly trail = inject(BreadcrumbsService);
  private readonly groupsOf = inject(DetailGroups);
  /**
   * The cast isn't checked at run time. Whoever creates this page has to provide a DetailModules
   * under the TableModules token.
   */
  private readonly detailModules = inject(TableModules) as DetailModules;
  protected readonly keys = ShellTK;

  protected readonly mode = computed(() => this.detail().detailTemplate);
  protected readonly isMenu = computed(() => this.mode() === TableDetailTemplate.MenuView);
  protected readonly hidesEmpty = computed(() => this.mode() === TableDetailTemplate.PageViewHideEmptyTables);
  protected readonly breadcrumbs = signal<Breadcrumb[]>([]);
  /**
   * A detail without fields is treated like one with an empty list.
   */
  protected readonly groups = computed(() =>
    this.groupsOf.create(this.page(), this.detail().fields ?? [], this.item()),
  );
  protected readonly modules = this.detailModules.modules.flatMap(
    ({ identifier, title, limit = usualLimit }, position) => {
      // The position is the one in the full list, and it has to stay so, because both the info and
      // the params are looked up by it. If the second of three modules has no info, it is dropped,
      // and the third still asks with 2.
      const info = this.detailModules.getModule(position);
      return info
        ? [{ info, title: title?.trim(), limit, identifier, params: paramsOfModule(position) }]
        : [];
    },
  );
  /** Only a menu has to know them before a table is opened. */
  protected readonly titles = loadTitles(() => (this.isMenu() ? this.modules : undefined));
  private readonly blocks = viewChildren(TableBlock);
  /**
   * The check of the length is needed because every() is true for an empty list: before any block
   * is rendered, the page would count as empty.
   */
  protected readonly areAllEmpty = computed(
    () => this.blocks().length > 0 && this.blocks().every((block) => block.isEmpty()),
  );

  /**
   * Inputs aren't set yet in the constructor, where the title would still be ''. The trail gets
   * its title before it is asked for the breadcrumbs.
   */
  ngOnInit(): void {
    this.trail.title = this.title();
    this.breadcrumbs.set(this.trail.getBreadcrumbs());
  }
}
