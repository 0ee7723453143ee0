import { Injector, Service, StaticProvider, Type, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { AlertModal, AlertModalData } from './alert-modal/alert-modal';
import { ConfirmModal, ConfirmModalData } from './confirm-modal/confirm-modal';
import { ModalAnchorPosition, ModalConfig, ModalOptions, ModalSize } from './modal-config';

export interface ModalOpening {
  display: ModalSize;
  data?: unknown;
  options?: ModalOptions;
  providers?: StaticProvider[];
  injector?: Injector;
  event?: Event;
  position?: ModalAnchorPosition;
}

/** Opens modals and owns their stack; `kn-modal-container` draws it. */
@Service()
export class ModalService {
  private readonly translate = inject(TranslateService);
  private readonly opened = signal<readonly ModalConfig[]>([]);

  /** From the lowest to the topmost. */
  readonly stack = computed(() => [
    ...this.opened().filter((modal) => !modal.lock),
    ...this.opened().filter((modal) => modal.lock),
  ]);

  /** A centred modal takes the whole page; an anchored one leaves it usable. */
  readonly coversPage = computed(() => this.opened().some(isCentred));

  openFit<Result>(type: Type<unknown>, data?: unknown, options?: ModalOptions, ...context: Context) {
    return this.openCentred<Result>(ModalSize.Fit, type, data, options, ...context);
  }

  openMedium<Result>(type: Type<unknown>, data?: unknown, options?: ModalOptions, ...context: Context) {
    return this.openCentred<Result>(ModalSize.Medium, type, data, options, ...context);
  }

  openLarge<Result>(type: Type<unknown>, data?: unknown, options?: ModalOptions, ...context: Context) {
    return this.openCentred<Result>(ModalSize.Large, type, data, options, ...context);
  }

  openFullScreen<Result>(type: Type<unknown>, data?: unknown, options?: ModalOptions, ...context: Context) {
    return this.openCentred<Result>(ModalSize.FullScreen, type, data, options, ...context);
  }

  /** Opens next to `position.target`; `event` is the click or the focus that asked for it. */
  openAnchor<Result>(
    type: Type<unknown>,
    event: Event,
    position: ModalAnchorPosition,
    data?: unknown,
    options?: ModalOptions,
    ...[providers, injector]: Context
  ): Promise<Result | undefined> {
    const display = ModalSize.Anchored;
    return this.open<Result>(type, { display, data, options, providers, injector, event, position });
  }

  /** Answers nothing when the question was dismissed. */
  openConfirm(data?: Partial<ConfirmModalData>): Promise<boolean | undefined> {
    return this.openFit<boolean>(ConfirmModal, {
      title: this.text(CommonTK.FeedbackModalConfirmTitle),
      message: this.text(CommonTK.FeedbackModalConfirmMessage),
      cancelLabel: this.text(SharedTermsTK.ActionCancel),
      confirmLabel: this.text(SharedTermsTK.ActionConfirm),
      ...data,
    } satisfies ConfirmModalData);
  }

  openAlert(data?: Partial<AlertModalData>): Promise<void> {
    return this.openFit<void>(AlertModal, {
      title: this.text(CommonTK.FeedbackModalAlertTitle),
      confirmLabel: this.text(SharedTermsTK.ActionOk),
      closeButtonLabel: this.text(SharedTermsTK.ActionClose),
      ...data,
    } satisfies AlertModalData);
  }

  /** Settles when the modal closes, with what it reported, or with nothing when it was dismissed. */
  open<Result>(type: Type<unknown>, opening: ModalOpening): Promise<Result | undefined> {
    const { options, providers = [], ...rest } = opening;
    return new Promise((resolve) => {
      const done = (result?: unknown) => resolve(result as Result | undefined);
      this.opened.update((modals) => [...modals, { ...rest, ...options, type, providers, done }]);
    });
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

  private openCentred<Result>(
    display: ModalSize,
    type: Type<unknown>,
    data?: unknown,
    options?: ModalOptions,
    ...[providers, injector]: Context
  ): Promise<Result | undefined> {
    return this.open<Result>(type, { display, data, options, providers, injector });
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}

type Context = [providers?: StaticProvider[], injector?: Injector];

export function isCentred(modal: ModalConfig): boolean {
  return modal.display !== ModalSize.Anchored;
}
