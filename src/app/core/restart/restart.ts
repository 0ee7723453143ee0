import { ApplicationRef, DOCUMENT, Service, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { AtWork } from '@library/foundation/device/at-work';
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { Client } from '@sdk';
import { Subject, distinctUntilChanged, filter, map } from 'rxjs';
import { DialogsService } from '../dialogs-service';
import { EditedDataService } from '../edited-data/edited-data-service';

/** What belongs to a restart, and must not happen without it. */
type Preparation = () => void;

/**
 * Starts the page anew; nobody else does. Whether something would get lost is asked at that very moment, and a renewal
 * of the token always ends first: the page would miss the only one that still counts.
 */
@Service()
export class Restart {
  /** The page is about to start anew. */
  readonly begins = new Subject<void>();

  private readonly application = inject(ApplicationRef);
  private readonly client = inject(Client);
  private readonly dialogs = inject(DialogsService);
  private readonly document = inject(DOCUMENT);
  private readonly editedData = inject(EditedDataService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly window = inject(WindowWrapper);
  private readonly earlierUses = AtWork.uses;
  /** Before the present screen. */
  private formerUses = this.earlierUses;

  constructor() {
    const screens = inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      // Whoever looks for something in a list writes to the address, and goes on typing.
      map(({ urlAfterRedirects }) => urlAfterRedirects.replace(/[;?][^/]*/g, '')),
      distinctUntilChanged(),
    );
    screens.subscribe(() => (this.formerUses = AtWork.uses));
  }

  /** Nobody has done anything with the page yet. */
  get isUnused(): boolean {
    return this.isFree(this.earlierUses);
  }

  /** As soon as the present screen stands: whether nobody has done anything there yet. */
  async isBetweenScreens(): Promise<boolean> {
    await this.application.whenStable();
    return this.isFree(this.formerUses);
  }

  /**
   * Reads signals. Whether somebody would lose what is not saved or typed in a dialog, or miss how a save ends: such a
   * message goes by itself.
   */
  get wouldTakeAway(): boolean {
    const { editedData, modals, toasts } = this;
    return editedData.holdsWork || modals.holdsInput() || toasts.toasts().some(({ stays }) => !stays);
  }

  /** For settings, content or a build that have come late: once the page is used, they count from the next start on. */
  async forNews(prepare?: Preparation): Promise<void> {
    await this.client.whenRenewed();
    if (this.isUnused) await this.atOnce(prepare);
  }

  /** For what can't wait for the next start. */
  async forRequiredNews(prepare?: Preparation): Promise<void> {
    await this.client.whenRenewed();
    if (await this.isBetweenScreens()) await this.atOnce(prepare);
  }

  /** False when the user rather stays with it. */
  async forUser(prepare?: Preparation): Promise<boolean> {
    const isAllowed =
      !(await this.editedData.wouldLose()) ||
      (await this.dialogs.confirmLeaveWithoutSaving(SharedTermsTK.ActionRefresh));
    if (isAllowed) await this.atOnce(prepare);
    return isAllowed;
  }

  /** For whom nothing is left to lose, or who has agreed to lose it. */
  async atOnce(prepare?: Preparation): Promise<void> {
    this.coverPage();
    this.editedData.clearEdited();
    await this.client.endRenewals();
    this.begins.next();
    prepare?.();
    startAnew(this.window);
  }

  private isFree(formerUses: number): boolean {
    return (
      AtWork.uses === formerUses &&
      !this.editedData.holdsWork &&
      !SystemPrompts.areOpen &&
      !this.modals.stack().some(({ lock }) => !lock) &&
      !this.toasts.toasts().length &&
      // What is done in a frame never reaches the page.
      !(this.document.activeElement instanceof HTMLIFrameElement)
    );
  }

  /** By the dots of the start page, which comes next. */
  private coverPage(): void {
    this.document.querySelector('kh-app')?.setAttribute('hidden', '');
    this.document.querySelector('.loading-dots')?.removeAttribute('hidden');
  }
}

/** The present page has come in the place of the one before, whoever wanted that. */
export function isReloaded(): boolean {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return visit?.type === 'reload';
}

/** For a page without the application: nothing can get lost there. */
export function startAnew({ location }: WindowWrapper): void {
  location.reload();
}
