import { Component, computed, effect, inject, input, viewChildren } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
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
import { loadTitles } from '../tables/load-titles';
import { TableModules, paramsOfModule } from '../tables/table-modules';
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
  private readonly blocks = viewChildren(TableBlock);
  protected readonly areAllMissing = computed(
    () => this.blocks().length > 0 && this.blocks().every((block) => block.isMissing()),
  );
  protected readonly areAllEmpty = computed(() => this.blocks().every((block) => block.isEmpty()));

  /** Only its definition tells that a table has no place in the menu. */
  private readonly misplaced = computed(() => {
    const titles = this.titles.hasValue() ? this.titles.value() : [];
    return this.tables().filter((_, index) => titles[index] === '');
  });

  constructor() {
    effect(() => this.isMenu() && this.openFirst(this.misplaced()));
    inject(TableModules, { optional: true })
      ?.opened?.pipe(takeUntilDestroyed())
      .subscribe(() => this.isMenu() && this.retry());
  }

  protected refresh(): void {
    for (const block of this.blocks()) block.reload();
  }

  private openFirst(misplaced: readonly DashboardTable[]): void {
    const open = this.route.firstChild?.snapshot.url[0]?.path;
    const first = this.tables().find((table) => !misplaced.includes(table));
    if (!first || (open && !misplaced.some(({ info }) => info.identifier === open))) return;
    const commands = [first.info.identifier, paramsOfModule(first.position)];
    // Back must not stop at a menu without a choice.
    void this.router.navigate(commands, { relativeTo: this.route, replaceUrl: true });
  }
}
