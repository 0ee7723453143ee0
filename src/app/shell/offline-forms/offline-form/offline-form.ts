/*
 * Opens one entry of the offline queue for viewing and changing, and loads it again whenever its
 * key changes. RecordLife holds the state of the opened record, and this class adds the error
 * text, the breadcrumbs and the way out. If the loaded record is disabled, the user is asked at
 * once what to do: he can go back, stay, or swap his entry for the record on the platform.
 */
import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { ConflictModal } from '@app/content/forms/conflict-modal/conflict-modal';
import { RecordForm } from '@app/content/forms/record-form/record-form';
import { RecordLife } from '@app/content/forms/record-life/record-life';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { Records } from '@app/content/records/records';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedData } from '@app/core/edited-data/edited-data';
import { ErrorService } from '@app/core/errors/error-service';
import { formDataSegment } from '@app/core/route-segments';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { ensureKnError } from '@sdk';

/** A submission that waits on the device, to be looked at and changed. */
@Component({
  selector: 'kv-offline-form',
  imports: [Breadcrumbs, ErrorMessage, RecordForm],
  templateUrl: './offline-form.html',
  styles: ':host { display: block; }',
  providers: [RecordLife],
  host: { class: 'kn-fills' },
})
export class OfflineForm extends EditedData {
  /** Of the entry; from the address. */
  readonly key = input.required<string>();

  /**
   * Provided by this component, so each screen has its own and the state of one entry never shows
   * up in another.
   */
  protected readonly life = inject(RecordLife);
  private readonly records = inject(Records);
  private readonly queue = inject(OfflineQueue);
  private readonly errors = inject(ErrorService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly navigation = inject(ShellNavigationService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly error = signal<string | undefined>(undefined);
  protected readonly breadcrumbs = computed(() => [
    { name: this.text(VeldraTK.OfflineFormsTitle), urlSegments: ['..'] },
    { name: this.life.definition()?.label ?? '' },
  ]);

  constructor() {
    super();
    // Only reads before the first await inside load are tracked, so the later isDisabled() does
    // not start the load again.
    effect(() => void this.load(this.key()));
  }

  protected back(): void {
    this.navigation.backTo(['..'], this.route);
  }

  private async load(key: string): Promise<void> {
    // The key can change on a living screen; the message of the previous entry must not outlast
    // it.
    this.error.set(undefined);
    try {
      await this.life.startQueued(key);
    } catch (error) {
      return this.error.set(this.errors.createError(this.errors.offlineFormLoadErrorMessage, error).message);
    }
    if (this.life.isDisabled()) await this.offerStored(key);
  }

  /** After a conflict the platform never takes the answers: here is the way to what it holds. */
  private async offerStored(key: string): Promise<void> {
    const answer = await this.modals.openMedium(ConflictModal, { kind: 'changed' }, { guard: true });
    if (answer === 'Save') this.back();
    // Both Save, which merely leads back, and closing the dialog leave the entry in the queue as
    // it is.
    if (answer !== 'Discard') return;
    // Can be read without a check, since this runs only after startQueued has succeeded and a
    // queued form comes with its definition.
    const bucket = this.life.definition()!.bucket!;
    try {
      // The own answers stay until there is something in their place.
      await this.records.of(bucket).get(key);
      await this.queue.delete(key);
      // Replaces the address in the browser history, so that the back button does not return to an
      // entry that was just deleted.
      await this.router.navigate(['/', formDataSegment, bucket, key], { replaceUrl: true });
    } catch (error) {
      this.toasts.error(ensureKnError(error).message, { about: this });
    }
  }
}
