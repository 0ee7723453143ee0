import { Component, DestroyRef, computed, effect, inject, input, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { ConflictModal } from '@app/content/forms/conflict-modal/conflict-modal';
import { OfflineFormStatus } from '@app/content/queue/offline-form-info';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { OpenForms } from '@app/content/queue/open-forms';
import { isSameSubmission } from '@app/content/queue/same-submission';
import { withoutLastStep } from '@app/content/queue/without-last-step';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { DialogsService } from '@app/core/dialogs-service';
import { EditedData } from '@app/core/edited-data/edited-data';
import { ErrorService } from '@app/core/errors/error-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { KnFormSettings } from '@library/form-engine/form/kn-form-settings';
import { Form } from '@library/form-renderer/form/form';
import { FormSubmitEvent } from '@library/form-renderer/form/form-submit-event';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslateService } from '@ngx-translate/core';
import { FormData } from '@sdk';
import { OfflineFormFileUploader } from '../offline-form-file-uploader';

interface OpenedForm {
  definition: RuntimeDefinition;
  record: FormData;
  /** As it was stored: the form writes the answers into the record. */
  origin: FormData;
  /** It can be looked at, and nothing more. */
  isConflicted: boolean;
}

/** A submission that waits on the device, to be looked at and changed. */
@Component({
  selector: 'kv-offline-form',
  imports: [Breadcrumbs, ErrorMessage, Form],
  templateUrl: './offline-form.html',
  styles: ':host { display: block; height: 100% }',
  providers: [KnFormSettings, { provide: FormSettings, useExisting: KnFormSettings }],
})
export class OfflineForm extends EditedData {
  /** Of the entry; from the address. */
  readonly key = input.required<string>();

  private readonly queue = inject(OfflineQueue);
  private readonly settings = inject(FormSettings);
  private readonly definitions = inject(RuntimeDefinitionAdapter);
  private readonly errors = inject(ErrorService);
  private readonly dialogs = inject(DialogsService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly config = {
    optionalCancelButtonLabel: this.text(SharedTermsTK.ActionCancel),
    optionalSubmitButtonLabel: this.text(SharedTermsTK.ActionSubmit),
  };
  protected readonly opened = signal<OpenedForm | undefined>(undefined);
  protected readonly error = signal<string | undefined>(undefined);
  protected readonly breadcrumbs = computed(() => [
    { name: this.text(VeldraTK.OfflineFormsTitle), urlSegments: ['..'] },
    { name: this.opened()?.definition.label ?? '' },
  ]);

  constructor() {
    super();
    effect(() => void this.load(this.key()));
  }

  protected async store({ data, done, cancel }: FormSubmitEvent): Promise<void> {
    try {
      const { definition, origin } = this.opened()!;
      if (!(await this.mayReplace(origin))) return cancel();
      await this.queue.save(data, definition, { origin });
    } catch (error) {
      // The form stays as it is, or what was typed would be gone with it.
      this.toasts.error(this.errors.createError(this.errors.offlineFormSaveErrorMessage, error).message);
      return cancel();
    }
    done(data);
    this.toasts.success(this.text(VeldraTK.OfflineFormFeedbackStoreSuccess));
    this.back();
  }

  protected async cancel(): Promise<void> {
    if (!this.edited || (await this.dialogs.confirmLeaveWithoutSaving())) this.back();
  }

  /** Two windows can change the same stored form: the user decides whose answers stay. */
  private async mayReplace(origin: FormData): Promise<boolean> {
    const present = await this.queue.getData(this.key());
    if (!present || isSameSubmission(present, origin)) return true;
    const answer = await this.modals.openMedium(ConflictModal, undefined, { guard: true });
    if (answer === 'Discard') await this.load(this.key());
    return answer === 'Save';
  }

  private async load(key: string): Promise<void> {
    const message = this.errors.offlineFormLoadErrorMessage;
    this.error.set(undefined);
    try {
      const [info, record] = await Promise.all([this.queue.getFormInfo(key), this.queue.getData(key)]);
      if (!info || !record) throw new Error(message);
      this.settings.uploader = new OfflineFormFileUploader(this.queue, key);
      this.destroyRef.onDestroy(OpenForms.register(key));
      this.opened.set({
        definition: await this.definitions.transform(info.form),
        record: info.refusal ? withoutLastStep(record) : record,
        origin: structuredClone(record),
        isConflicted: info.status === OfflineFormStatus.Conflicted,
      });
    } catch (error) {
      this.error.set(this.errors.createError(message, error).message);
    }
  }

  private back(): void {
    this.edited = false;
    void this.router.navigate(['..'], { relativeTo: this.route });
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
