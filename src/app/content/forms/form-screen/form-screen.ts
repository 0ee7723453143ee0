import {
  Component,
  DestroyRef,
  ElementRef,
  ErrorHandler,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { DialogsService } from '@app/core/dialogs-service';
import { EditedData } from '@app/core/edited-data/edited-data';
import { ErrorService } from '@app/core/errors/error-service';
import { formDataSegment } from '@app/core/route-segments';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { TableContainerManager } from '@library/filters-tables/table-container-manager';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { KnFormSettings } from '@library/form-engine/form/kn-form-settings';
import { userRoles } from '@library/form-engine/form/user-roles';
import { Form } from '@library/form-renderer/form/form';
import { FormSubmitEvent } from '@library/form-renderer/form/form-submit-event';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { FormData, ensureKnRequestError, isNotNull } from '@sdk';
import { Subscription } from 'rxjs';
import { ShellNavigationService } from '../../navigation/navigation-service';
import { OfflineFormStatus } from '../../queue/offline-form-info';
import { OfflineQueue } from '../../queue/offline-queue';
import { OpenForms } from '../../queue/open-forms';
import { BucketRecords } from '../../records/bucket-records';
import { Records } from '../../records/records';
import { ConflictModal } from '../conflict-modal/conflict-modal';
import { FormDefinitions } from '../form-definitions';
import { FormSaveResult } from '../form-save-result';
import { RecordOrigin, findOrigin } from './find-origin';
import { RecordAddress } from './record-address';
import { watchRevision } from './watch-revision';

/** One submission: a new one, or one that the platform holds. */
@Component({
  selector: 'kv-form',
  imports: [Breadcrumbs, DataDisplayList, Form, RouterLink, TranslatePipe],
  templateUrl: './form-screen.html',
  styleUrl: './form-screen.css',
  providers: [
    BreadcrumbsService,
    RecordAddress,
    KnFormSettings,
    { provide: FormSettings, useExisting: KnFormSettings },
  ],
})
export class FormScreen extends EditedData implements OnInit {
  /** This screen's own: a new submission writes its automatic values into it. */
  readonly definition = input.required<RuntimeDefinition>();
  /** Absent for a new submission. */
  readonly formData = input<FormData>();
  readonly title = input<string>();

  private readonly allRecords = inject(Records);
  private readonly definitions = inject(FormDefinitions);
  private readonly queue = inject(OfflineQueue);
  private readonly settings = inject(FormSettings);
  private readonly trail = inject(BreadcrumbsService);
  private readonly table = inject(TableContainerManager, { optional: true });
  private readonly context = inject(ContextProvider);
  private readonly errors = inject(ErrorService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly navigation = inject(ShellNavigationService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly address = inject(RecordAddress);
  private readonly modals = inject(ModalService);
  private readonly dialogs = inject(DialogsService);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly keys = ShellTK;
  protected readonly config = {
    optionalCancelButtonLabel: this.text(SharedTermsTK.ActionCancel),
    optionalSubmitButtonLabel: this.text(SharedTermsTK.ActionSubmit),
  };
  /** What is shown; the form writes the answers into the record. */
  protected readonly form = linkedSignal(this.definition);
  protected readonly record = signal<FormData | undefined>(undefined);
  protected readonly shown = computed(() => [this.record()].filter(isNotNull));
  protected readonly isNew = signal(false);
  protected readonly isDisabled = signal(false);
  protected readonly origin = signal<RecordOrigin | undefined>(undefined);

  protected readonly identifier = computed(() => [
    { term: this.text(CommonTK.FormMetadataFieldIdLabel), data: this.record()?.id },
  ]);
  protected readonly version = computed(() => {
    const { version } = this.form();
    return version
      ? [{ term: this.text(CommonTK.FormMetadataFieldDefinitionVersionLabel), data: version }]
      : [];
  });
  protected readonly breadcrumbs = computed(() => (this.table ? this.trail.getBreadcrumbs() : undefined));

  private records!: BucketRecords;
  private isBusy = false;
  private watching?: Subscription;

  constructor() {
    super();
    effect(() => {
      const name = this.isNew() ? this.text(SharedTermsTK.NewLabel) : (this.record()?._seqId ?? this.title());
      this.trail.title = `${name}${this.edited ? ' *' : ''}`;
    });
    this.address.left.subscribe(() => void this.startAnew());
    this.destroyRef.onDestroy(() => this.watching?.unsubscribe());
  }

  ngOnInit(): void {
    const { bucket } = this.definition();
    if (!bucket) throw new Error('Missing bucket');
    this.records = this.allRecords.of(bucket);
    this.start(this.formData());
  }

  protected async save({ data, done, cancel }: FormSubmitEvent): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    try {
      if (this.isNew() ? this.records.mayAdd(data) : this.records.mayUpdate(data))
        await this.store(data, done);
      else this.toasts.info(this.errors.unauthorizedRequestErrorMessage);
    } catch (error) {
      this.tell(error);
    } finally {
      this.isBusy = false;
      cancel();
    }
  }

  protected async cancel(): Promise<void> {
    if (this.edited && !(await this.dialogs.confirmLeaveWithoutSaving())) return;
    this.edited = false;
    this.back();
  }

  private start(stored?: FormData): void {
    const definition = this.form();
    if (!stored) FormFunctions.amendDefinitionAutofills(definition, this.route.snapshot.params);
    this.isNew.set(!stored);
    this.show(stored ?? FormFunctions.amendFormData({}, definition));
    void findOrigin(this.definitions, stored?._parent).then((origin) => this.origin.set(origin));
  }

  private async startAnew(): Promise<void> {
    if (this.edited && !(await this.dialogs.confirmLeaveWithoutSaving()))
      return this.nameAddress(this.record()!);
    const definition = await this.definitions.get(this.form().identifier);
    this.edited = false;
    this.form.set(definition);
    this.start();
  }

  private show(record: FormData): void {
    this.record.set(record);
    this.settings.uploader = this.records.getFileUploader(record.id!);
    this.destroyRef.onDestroy(OpenForms.register(record.id!));
    this.follow(record);
  }

  /** Goes on with the record where its last action leads, and from now on looks out for changes by others. */
  private follow(record: FormData): void {
    const { _action, _state } = record;
    if (FormFunctions.targetSectionNextCondition(this.form().fields, _action, _state).length) {
      if (this.isNew()) this.nameAddress(record);
      this.isNew.set(false);
      afterNextRender(() => FormFunctions.scrollToActiveSection(this.element), { injector: this.injector });
    }
    this.isDisabled.set(!(this.isNew() ? this.records.mayAdd() : this.records.mayUpdate(record)));
    this.watching?.unsubscribe();
    if (this.isNew() || this.isDisabled()) return;
    const getRecord = () => (this.isBusy ? undefined : this.record());
    this.watching = watchRevision(this.records, getRecord, this.errorHandler).subscribe(
      () => void this.resolveConflict().catch((error: unknown) => this.tell(error)),
    );
  }

  private async store(data: FormData, done: FormSubmitEvent['done']): Promise<void> {
    // From then on nothing can get lost, and nobody needs to be asked: the session may turn out to have expired.
    const onStored = () => (this.edited = false);
    const { result, data: saved, refusal } = await this.records.save(data, this.form(), onStored);
    if (result === FormSaveResult.Conflict || refusal) this.edited = !this.destroyRef.destroyed;
    const failure = this.errors.createSaveError('form').message;
    if (result === FormSaveResult.Failed) return this.toasts.error(failure);
    if (result === FormSaveResult.Conflict) return this.resolveConflict(data);
    // It stays on the screen to be corrected, and in the queue in case the user gives up.
    if (refusal) return this.toasts.error(`${failure}: ${refusal.message}`);

    // The user may have left meanwhile, and still wants to know.
    if (!this.destroyRef.destroyed) done(saved);
    this.edited = false;
    if (!saved) {
      this.toasts.warning(this.text(ShellTK.FormFeedbackQueued));
      return this.back();
    }
    this.table?.updateItem.next({ item: saved, trackBy: 'id' });
    this.toasts.success(this.text(ShellTK.FormFeedbackSaved));
    const goesOn = FormFunctions.canKeepEditingOnNext(this.form().fields, saved, userRoles(this.context));
    if (goesOn) this.follow(saved);
    else this.back();
  }

  /** Somebody else has changed the record. What the user has submitted is in the queue until the user decides. */
  private async resolveConflict(submitted?: FormData): Promise<void> {
    this.watching?.unsubscribe();
    if (this.destroyRef.destroyed) return this.toasts.warning(this.text(ShellTK.ConflictModalTitle));

    const answer = await this.modals.openMedium(ConflictModal, undefined, { guard: true });
    if (!answer) return;
    if (answer === 'Save') {
      if (!submitted)
        await this.queue.save(this.record()!, this.form(), { status: OfflineFormStatus.Conflicted });
      this.edited = false;
      return this.back();
    }
    if (submitted) await this.queue.delete(submitted.id!);
    if (answer === 'Discard') await this.reload();
  }

  private async reload(): Promise<void> {
    const { identifier, hasRollingVersion } = this.form();
    const record = await this.records.get(this.record()!.id!);
    if (hasRollingVersion) this.form.set(await this.definitions.get(identifier));
    this.edited = false;
    this.show(record);
  }

  /** A reload finds the record again. */
  private nameAddress({ id }: FormData): void {
    if (this.table) this.address.replace(['..', id], this.route);
    else this.address.replace(['/', formDataSegment, this.records.bucket, id]);
  }

  private back(): void {
    if (this.destroyRef.destroyed) return;
    if (this.table) void this.router.navigate(['..'], { relativeTo: this.route });
    else this.navigation.back(true);
  }

  private tell(error: unknown): void {
    this.toasts.error(ensureKnRequestError(error, 'Form').message);
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
