/*
 * Shows a content update from its first step to its end. The modal subscribes to the progress it
 * is given, passes each step to a signal and closes with true on completion. A failure is turned
 * into a readable error and leaves the modal open, and start then subscribes anew for another
 * attempt.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { UpdateProgress, waiting } from '@app/content/offline/update-progress';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { isDeviceFull } from '@library/foundation/device/device-full';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Modal } from '@library/kit/modal/modal';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorType, KnRequestError, ensureKnRequestError } from '@sdk';
import { Observable, Subscription } from 'rxjs';

export interface ContentUpdateModalData {
  /** Tries anew for each subscriber after a failure. */
  progress: Observable<UpdateProgress>;
}

/** How far new content is; closes with true when it is there, and with false when the user gives up after a failure. */
@Component({
  selector: 'kv-update-progress',
  imports: [Progress, TranslatePipe],
  templateUrl: './content-update-modal.html',
  styleUrl: './content-update-modal.css',
  host: { class: 'kn-form-card' },
})
export class ContentUpdateModal extends Modal<ContentUpdateModalData, boolean> {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  /**
   * Shown until the first step arrives.
   */
  protected readonly step = signal(waiting);
  protected readonly error = signal<KnRequestError | undefined>(undefined);

  private readonly errors = inject(ErrorService);
  private readonly text = injectText();
  private attempt?: Subscription;

  constructor() {
    super();
    // Closing the modal by any way ends the subscription, so no late step or completion reaches
    // it.
    inject(DestroyRef).onDestroy(() => this.attempt?.unsubscribe());
    this.start();
  }

  protected start(): void {
    // At most one attempt may write to the signals, so the former one goes first.
    this.attempt?.unsubscribe();
    // Cleared before subscribing: a source that fails at once would otherwise have its new error
    // wiped.
    this.error.set(undefined);
    this.attempt = this.data.progress.subscribe({
      next: (step) => this.step.set(step),
      error: (failure) => this.error.set(this.describe(failure)),
      complete: () => this.runtime.close(true),
    });
  }

  private describe(failure: unknown): KnRequestError {
    const { type, code, data, message } = ensureKnRequestError(failure);
    // Only these two types get a text of their own; others keep their message. A full device is
    // recognised from the raw failure and has its own wording among the unknown errors.
    const texts: Partial<Record<ErrorType, string>> = {
      [ErrorType.Unknown]: this.text(
        isDeviceFull(failure) ? CommonTK.DeviceFullMessage : VeldraTK.UpdateProgressErrorUpdateFail,
      ),
      [ErrorType.Connection]: this.errors.connectionErrorMessage,
    };
    // Type, data and code are carried over, so only the wording differs from the failure.
    return new KnRequestError(texts[type] ?? message, type, data, code);
  }
}
