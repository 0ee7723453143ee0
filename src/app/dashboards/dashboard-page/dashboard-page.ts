import { Component, computed, effect, inject, input, viewChildren } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { StructureNode, TableDetailTemplate } from '@sdk';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { KeptPlace } from '@app/content/kept-place';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Panel } from '@library/kit/panel/panel';
import { Tab } from '@library/kit/tabs/tab';
import { Tabs } from '@library/kit/tabs/tabs';
import { AllEmpty } from '../table-block/all-empty';
import { TableBlock } from '../table-block/table-block';
import { TableTitle, loadTitles } from '../tables/load-titles';
import { paramsOfModule } from '../tables/table-modules';
import type { ModuleInfo } from '../tables/table-page-config';

export interface DashboardTable {
  info: ModuleInfo;
  /** Among all that are published. */
  position: number;
  pageSize?: number;
}

/** The tables of a dashboard: one below the other, or one for each entry of a menu. */
@Component({
  selector: 'kh-dashboard-page',
  imports: [AllEmpty, ErrorMessage, Icon, KeptPlace, Panel, Tab, TableBlock, Tabs, TranslatePipe],
  templateUrl: './dashboard-page.html',
  styleUrl: './dashboard-page.css',
})
export class DashboardPage {
  readonly title = input<string>();
  readonly node = input.required<StructureNode>();
  readonly tables = input.required<DashboardTable[]>();

  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK };
  protected readonly paramsOf = paramsOfModule;

  protected readonly isMenu = computed(() => !!this.node().tags?.includes(TableDetailTemplate.MenuView));
  protected readonly hidesEmpty = computed(
    () => !!this.node().tags?.includes(TableDetailTemplate.PageViewHideEmptyTables),
  );
  /** Only a menu has to know them before a table is opened. */
  protected readonly titles = loadTitles(() =>
    this.isMenu() ? this.tables().map(({ info }) => info) : undefined,
  );
  protected readonly retry = () => void this.titles.reload();
  /** None is for the user, or has a place in the menu. */
  protected readonly isBare = computed(() => {
    const titles = this.titles.hasValue() ? this.titles.value() : [];
    return this.tables().every((_, index) => titles[index] === '' || titles[index] === null);
  });
  private readonly blocks = viewChildren(TableBlock);
  protected readonly areAllMissing = computed(
    () => this.blocks().length > 0 && this.blocks().every((block) => block.isMissing()),
  );
  protected readonly areAllEmpty = computed(() => this.blocks().every((block) => block.isEmpty()));

  constructor() {
    effect(() => {
      // Its own entry in the menu, and Back, lead to it while it is open.
      this.router.lastSuccessfulNavigation();
      if (this.titles.hasValue()) this.openFirst(this.titles.value());
    });
  }

  protected refresh(): void {
    for (const block of this.blocks()) block.reload();
  }

  /** Only its definition tells whether a table has a place in the menu. */
  private openFirst(titles: readonly TableTitle[]): void {
    const open = this.route.firstChild?.snapshot.url[0]?.path;
    const isMisplaced = this.tables().some(
      ({ info }, index) => info.identifier === open && titles[index] === '',
    );
    const position = this.tables().findIndex((_, index) => titles[index] || titles[index] === undefined);
    const first = titles[position] ? this.tables()[position] : undefined;
    if (!first || (open && !isMisplaced)) return;
    const commands = [first.info.identifier, paramsOfModule(first.position)];
    // Back must not stop at a menu without a choice.
    void this.router.navigate(commands, { relativeTo: this.route, replaceUrl: true });
  }
}
