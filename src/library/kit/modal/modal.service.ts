import { Injector, Service, StaticProvider, Type, computed, signal } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { AlertModal, AlertModalData } from './alert-modal/alert-modal';
import { ConfirmModal, ConfirmModalData } from './confirm-modal/confirm-modal';
import { DataOf, ReportOf, ResultOf } from './modal';
import { ModalAnchorPosition, ModalConfig, ModalOptions, ModalSize } from './modal-config';

export interface ModalOpening<Component> {
  display: ModalSize;
  data?: DataOf<Component>;
  options?: ModalOptions<ReportOf<Component>>;
  providers?: StaticProvider[];
  injector?: Injector;
  event?: Event;
  position?: ModalAnchorPosition;
}

/** Only a modal that needs no data may be opened without. */
type Content<Component> =
  undefined extends DataOf<Component>
    ? [data?: DataOf<Component>, ...Context<Component>]
    : [data: DataOf<Component>, ...Context<Component>];

type Context<Component> = [
  options?: ModalOptions<ReportOf<Component>>,
  providers?: StaticProvider[],
  injector?: Injector,
];

/** Opens modals and owns their stack; `kn-modal-container` draws it. */
@Service()
export class ModalService {
  private readonly text = injectText();
  private readonly opened = signal<readonly ModalConfig[]>([]);

  /** From the lowest to the topmost. */
  readonly stack = computed(() => [
    ...this.opened().filter((modal) => !modal.lock),
    ...this.opened().filter((modal) => modal.lock),
  ]);

  private readonly typed = signal<ReadonlySet<ModalConfig>>(new Set());
  /** Somebody has typed in one that is still open. */
  readonly holdsInput = computed(() => this.opened().some((modal) => this.typed().has(modal)));

  /** A centred modal takes the whole page; an anchored one leaves it usable. */
  readonly coversPage = computed(() => this.opened().some(isCentred));

  /** Nothing of what lies below a lock may be seen, heard or printed. */
  readonly isLocked = computed(() => this.opened().some((modal) => modal.lock));

  openFit<Component>(type: Type<Component>, ...content: Content<Component>) {
    return this.open(type, toOpening(ModalSize.Fit, content));
  }

  openMedium<Component>(type: Type<Component>, ...content: Content<Component>) {
    return this.open(type, toOpening(ModalSize.Medium, content));
  }

  openLarge<Component>(type: Type<Component>, ...content: Content<Component>) {
    return this.open(type, toOpening(ModalSize.Large, content));
  }

  openFullScreen<Component>(type: Type<Component>, ...content: Content<Component>) {
    return this.open(type, toOpening(ModalSize.FullScreen, content));
  }

  /** Opens next to `position.target`; `event` is the click or the focus that asked for it. */
  openAnchor<Component>(
    type: Type<Component>,
    event: Event,
    position: ModalAnchorPosition,
    ...content: Content<Component>
  ) {
    return this.open(type, { ...toOpening(ModalSize.Anchored, content), event, position });
  }

  /** Answers nothing when the question was dismissed. */
  openConfirm(data?: Partial<ConfirmModalData>, options?: ModalOptions): Promise<boolean | undefined> {
    const texts = {
      title: this.text(CommonTK.FeedbackModalConfirmTitle),
      message: this.text(CommonTK.FeedbackModalConfirmMessage),
      cancelLabel: this.text(SharedTermsTK.ActionCancel),
      confirmLabel: this.text(SharedTermsTK.ActionConfirm),
    };
    return this.openFit(ConfirmModal, { ...texts, ...data }, options);
  }

  /** Before an editor closes without what was changed in it. */
  openLossConfirm(): Promise<boolean | undefined> {
    return this.openConfirm({
      title: this.text(SharedTermsTK.ActionCancel),
      confirmLabel: this.text(CommonTK.YesLabel),
      cancelLabel: this.text(CommonTK.NoLabel),
      isDestructive: true,
    });
  }

  openAlert(data?: Partial<AlertModalData>, options?: ModalOptions): Promise<void> {
    const texts = {
      title: this.text(CommonTK.FeedbackModalAlertTitle),
      confirmLabel: this.text(SharedTermsTK.ActionOk),
      closeButtonLabel: this.text(SharedTermsTK.ActionClose),
    };
    return this.openFit(AlertModal, { ...texts, ...data }, options);
  }

  /** Settles when the modal closes, with what it reported, or with nothing when it was dismissed. */
  open<Component>(
    type: Type<Component>,
    opening: ModalOpening<Component>,
  ): Promise<ResultOf<Component> | undefined> {
    const { providers = [], options, ...rest } = opening;
    return new Promise((resolve) => {
      const modal = { ...rest, ...options, type, providers, done: resolve } as ModalConfig;
      this.opened.update((modals) => [...modals, modal]);
    });
  }

  /** For who draws the modal. */
  noteInput(modal: ModalConfig): void {
    if (!this.typed().has(modal)) this.typed.update((modals) => new Set(modals).add(modal));
  }

  close(modal: ModalConfig): void {
    modal.done();
    this.opened.update((modals) => modals.filter((other) => other !== modal));
  }

  /** Closes the newest modal, but never a lock. */
  closeLatest(): void {
    const latest = this.opened().findLast((modal) => !modal.lock);
    if (latest) this.close(latest);
  }

  /** Closes every modal but the locks, newest first. */
  closeAll(): void {
    while (this.opened().some((modal) => !modal.lock)) this.closeLatest();
  }
}

function toOpening<Component>(
  display: ModalSize,
  [data, options, providers, injector]: Content<Component>,
): ModalOpening<Component> {
  return { display, data, options, providers, injector };
}

export function isCentred(modal: ModalConfig): boolean {
  return modal.display !== ModalSize.Anchored;
}
