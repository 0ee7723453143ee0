import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { answersIn } from '@app/core/address-params';
import { ShellTK } from '@app/core/dictionaries/shell';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ShellService } from '@app/core/shell/shell-service';
import { askAgain } from '@library/foundation/device/ask-again';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { LatestTask } from '@library/foundation/latest-task';
import { ErrorType, KnRequestError, StructureNode, ensureError, isAbortError, judgeFailure } from '@sdk';
import { skip } from 'rxjs';
import { ErrorMessage } from '../error-message/error-message';
import { Home } from '../home/home';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ProjectStructure } from '../navigation/project-structure';
import { OfflineQueue } from '../queue/offline-queue';
import { ContentComponentFactory } from './content-component-factory';
import { ContentDetailsService } from './content-details-service';
import { ContentScreen, ContentTarget, ListedRecords } from './content-screen';
import { ContentSkeleton } from './content-skeleton/content-skeleton';
import { findContentTarget } from './content-target';
import { OpenScreen, injectOpener } from './inject-opener';
import { findNodeTarget, isSameTarget, namesContent } from './node-target';
import { OpeningScreen } from './page-ahead';

/** Stands at every address of published content and shows the screen that belongs there. */
@Component({
  selector: 'kh-content-node',
  imports: [ContentSkeleton, ErrorMessage, NgComponentOutlet],
  template: `
    @if (screen(); as screen) {
      <ng-container *ngComponentOutlet="screen.component; inputs: screen.inputs; injector: screen.injector" />
    } @else if (failure(); as failure) {
      <kh-error-message [error]="failure" [message]="failure.message" [retry]="retry" [ways]="ways()" />
    } @else {
      <kh-content-skeleton animate.leave="leaving" />
    }
  `,
  styleUrl: './content-node.css',
  host: { class: 'kn-fills kn-place' },
})
export class ContentNode {
  private readonly activated = inject(ActivatedRoute);
  private readonly route = this.activated.snapshot;
  private readonly navigation = inject(ShellNavigationService);
  private readonly structure = inject(ProjectStructure);
  private readonly queue = inject(OfflineQueue);
  private readonly factory = inject(ContentComponentFactory);
  private readonly details = inject(ContentDetailsService);
  private readonly shell = inject(ShellService);
  private readonly editedData = inject(EditedDataService);
  private readonly text = injectText();
  private readonly opener = injectOpener();
  private readonly latest = new LatestTask();

  private readonly router = inject(Router);
  private readonly outer = inject(ContentNode, { skipSelf: true, optional: true });

  protected readonly screen = signal<OpenScreen | undefined>(undefined);
  protected readonly failure = signal<Error | undefined>(undefined);
  /** Why a greeting stands in the place of the home page. */
  private readonly missing = signal<unknown>(undefined);
  protected readonly retry = () => void this.open();
  /** Whoever finds nothing here goes on from the list, or from the home page. */
  protected readonly ways = computed(() => {
    if (judgeFailure(this.failure()) !== 'refused' || this.isHome) return [];
    const label = this.outer?.screen()?.inputs.title || this.text(ShellTK.ContentNodeHomePageTitle);
    const action = () =>
      void this.router.navigate(this.outer ? ['..'] : ['/'], { relativeTo: this.activated });
    return [{ label, action }];
  });
  private readonly outlet = viewChild(NgComponentOutlet);
  private target?: ContentTarget;

  constructor() {
    void this.open();
    // What greets in the place of something better makes way for it.
    askAgain(this.missing, this.retry);
    toObservable(this.structure.state)
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe((state) => state === 'published' && this.followMenu());
    // The way back from what stood in it leads to a screen that is still there.
    this.navigation.navigationEnd.pipe(takeUntilDestroyed()).subscribe(() => this.namePage());
  }

  /** Whether leaving would lose something. */
  get edited(): boolean {
    const screen = this.outlet()?.componentInstance as object | null | undefined;
    return !!screen && this.editedData.getEditedStatus(screen);
  }

  /** The menu of an earlier visit may have named another home page, or none that is there. */
  private followMenu(): void {
    const { structure, home } = this.navigation;
    const isOther = this.isHome && structure && !isSameTarget(findNodeTarget(structure), this.target);
    if (!this.failure() && (!isOther || this.edited)) return;
    const staysHere = home.length === 1 && this.navigation.isRoot(this.router.routerState.snapshot);
    if (isOther && !staysHere) void this.router.navigate(home, { replaceUrl: true });
    else this.retry();
  }

  private async open(): Promise<void> {
    this.failure.set(undefined);
    this.missing.set(undefined);
    try {
      const screen = await this.latest.run((signal) => this.load(signal));
      if (!screen) return void this.router.navigate(['..'], { relativeTo: this.activated });
      this.show(screen);
    } catch (error) {
      // The user has gone on meanwhile, or the menu names another page.
      if (isAbortError(error)) return;
      console.warn('ContentNode: the screen did not open', error);
      if (this.isHome && judgeFailure(error) === 'out of reach' && (await this.queue.count())) {
        const inputs: object = { notice: this.text(ShellTK.FormFeedbackQueued) };
        this.show({ component: Home, inputs });
        this.missing.set(error);
      } else {
        this.screen.set(undefined);
        this.failure.set(ensureError(error));
      }
    }
  }

  private show(screen: ContentScreen): void {
    this.screen.set(this.opener.open(screen));
    this.namePage();
  }

  /** The innermost screen does, unless the navigation has a name for the page. */
  private namePage(): void {
    const screen = this.screen();
    const isInnermost = !this.activated.snapshot.firstChild;
    if (screen && isInnermost && !this.node?.nodeId) this.shell.setTitle(screen.inputs.title);
  }

  /**
   * What stands in other content, or at an address that names its content, belongs to no node. Asked for each time,
   * since the navigation may be published anew; its current node may still be that of the page before.
   */
  private get node(): StructureNode | null {
    if (this.outer || namesContent(this.route)) return null;
    return this.navigation.getNodeFromSnapshot(this.router.routerState.snapshot);
  }

  private get isHome(): boolean {
    if (this.outer) return false;
    const { node, navigation, router } = this;
    return navigation.isRoot(router.routerState.snapshot) || (!!node && node === navigation.structure);
  }

  /** Nothing when the user has turned away from what the address asks. */
  private async load(signal: AbortSignal): Promise<ContentScreen | undefined> {
    const { isHome } = this;
    if (isHome && !this.navigation.structure && (await this.structure.settle()) !== 'published') {
      throw new KnRequestError('', ErrorType.Connection);
    }
    const { node } = this;
    if (node && !isHome && !this.navigation.getNodeAccessInfo(node)?.matchACLs) {
      throw new KnRequestError('', ErrorType.Unauthorized);
    }
    const { outer, details } = this;
    this.target = await findContentTarget(this.route, {
      node,
      outer: outer && { ...outer.target, records: this.listed(outer.screen()?.records) },
      getTags: (identifier) => this.navigation.findTags(identifier),
      getContentType: (identifier) => details.getContentType(identifier, { signal }),
    });
    if (!this.target) return undefined;
    const { type, ...options } = this.target;
    if (isHome && !this.factory.knows(type)) return { component: Home, inputs: {} };
    const ahead = this.route.data['opening'] as OpeningScreen | undefined;
    return ahead?.take(this.target, signal) ?? this.opener.load(type, { ...options, signal });
  }

  /** The address names the form that is chosen for a new record: whoever reloads the page is not asked again. */
  private listed(records?: ListedRecords): ListedRecords | undefined {
    if (!records) return undefined;
    const chooseForm = async () => {
      const $definition = await records.chooseForm();
      if (!$definition) return undefined;
      const answers = { ...answersIn(this.route), $definition };
      await this.router.navigate([answers], { relativeTo: this.activated, replaceUrl: true });
      return $definition;
    };
    return { ...records, chooseForm };
  }
}
