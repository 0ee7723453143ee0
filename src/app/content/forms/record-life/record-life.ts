import { DestroyRef, ErrorHandler, Service, computed, inject, signal } from '@angular/core';
import { ErrorService } from '@app/core/errors/error-service';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { userRoles } from '@library/form-engine/form/user-roles';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { FormData, isGone, isNotNull, patience } from '@sdk';
import { BehaviorSubject, Subject, Subscription, distinctUntilChanged, map } from 'rxjs';
import { OfflineFormStatus } from '../../queue/offline-form-info';
import { OfflineQueue } from '../../queue/offline-queue';
import { withoutLastStep } from '../../queue/without-last-step';
import { BucketRecords } from '../../records/bucket-records';
import { FormSaveOutcome, FormSaveResult } from '../../records/form-save-result';
import { QueuedRecords } from '../../records/queued-records';
import { RecordHome, RecordSaveOptions } from '../../records/record-home';
import { Records } from '../../records/records';
import { ConflictAnswer, ConflictKind } from '../conflict-modal/conflict-modal';
import { FormDefinitions, FormVersion } from '../form-definitions';
import { watchRevision } from './watch-revision';

/** Where the answers lie that the user has given since the record was opened. */
type Whereabouts =
  | 'none'
  /** On the screen alone. */
  | 'typed'
  /** In the queue, from where they get to the platform. */
  | 'stored'
  /** In the queue, too, but the platform takes them only when they are corrected. */
  | 'refused'
  | 'sent';

/** Answers that met others in their place. */
interface Conflict {
  answers: FormData;
  /** The queue keeps them until the user has decided. */
  isQueued?: boolean;
  /** What the queue holds in their place; without it, it is the platform that holds something else. */
  waiting?: FormData;
  /** Or the platform holds the record no more. */
  isGone?: boolean;
}

/** A record from its opening to its last save: what a form shows of it, and where the answers go. */
@Service({ autoProvided: false })
export class RecordLife {
  /** What the platform has stored. */
  readonly saved = new Subject<FormData>();
  /** A record as the platform holds it: when it is opened, and when somebody else has changed it. */
  readonly found = new Subject<FormData>();
  /** Somebody else has changed the record on the platform. */
  readonly overtaken = new Subject<void>();
  private readonly answers = new BehaviorSubject<Whereabouts>('none');
  /** Whether leaving would lose something. */
  readonly unsaved = this.answers.pipe(
    map(() => this.isUnsaved),
    distinctUntilChanged(),
  );

  private readonly allRecords = inject(Records);
  private readonly queued = inject(QueuedRecords);
  private readonly definitions = inject(FormDefinitions);
  private readonly adapter = inject(RuntimeDefinitionAdapter);
  private readonly queue = inject(OfflineQueue);
  private readonly context = inject(ContextProvider);
  private readonly errors = inject(ErrorService);
  private readonly errorHandler = inject(ErrorHandler);

  readonly definition = signal<RuntimeDefinition | undefined>(undefined);
  /** The form writes the answers into it. */
  readonly record = signal<FormData | undefined>(undefined);
  /** With its last step, which was taken back in what is shown. */
  readonly refused = signal<FormData | undefined>(undefined);
  /** None or one: in a template that tracks its id, another record gets a form of its own. */
  readonly records = computed(() => [this.record()].filter(isNotNull));
  readonly isNew = signal(false);
  /** It can be looked at, and nothing more. */
  readonly isDisabled = signal(false);

  private bucket!: BucketRecords;
  /** The bucket, or the queue when the record was opened from there. */
  private home!: RecordHome;
  /** As the user found the record, or has stored it since. */
  private origin?: FormData;
  private conflict?: Conflict;
  /** Leaves in the queue what waited there before the user saved. */
  private withdraw?: (refused: FormData) => Promise<void>;
  /** The identifier of the record that is being saved: it may not be the one that is shown by then. */
  private saving?: string;
  private watching?: Subscription;

  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.destroyRef.onDestroy(() => {
      this.watching?.unsubscribe();
      this.giveUp();
    });
  }

  get isUnsaved(): boolean {
    return ['typed', 'refused'].includes(this.answers.value);
  }

  /** What is changed of it stays in the queue. */
  get isQueued(): boolean {
    return this.home === this.queued;
  }

  get uploader(): FileUploader {
    return this.home.getFileUploader(this.record()!.id!);
  }

  /** The last step was meant to be followed by another one. */
  get isUnderWay(): boolean {
    const { _action, _state } = this.record()!;
    return FormFunctions.targetSectionNextCondition(this.definition()!.fields, _action, _state).length > 0;
  }

  /** The one that the record's state belongs to. */
  get activeSection(): RuntimeField | undefined {
    const { _state } = this.record()!;
    return this.definition()!.fields.find(({ transitions }) =>
      transitions.some(({ source }) => source === _state),
    );
  }

  get hasConflict(): boolean {
    return !!this.conflict;
  }

  get conflictKind(): ConflictKind {
    if (this.conflict?.isGone) return 'gone';
    return this.conflict?.waiting ? 'waiting' : 'changed';
  }

  /**
   * With a record of the platform, or a new one. One that waits in the queue is gone on with and sent: `origin` is
   * what waits, when something else of it is shown.
   */
  start(definition: RuntimeDefinition, stored?: FormData, origin = stored): void {
    if (!definition.bucket) throw new Error('Missing bucket');
    this.giveUp();
    this.home = this.bucket = this.allRecords.of(definition.bucket);
    this.definition.set(definition);
    // The platform gives every record a revision.
    this.isNew.set(!stored?._rev);
    this.show(stored ?? FormFunctions.amendFormData({}, definition), origin);
  }

  async startQueued(id: string): Promise<void> {
    this.home = this.queued;
    await this.showQueued(id);
  }

  maySave(answers: FormData): boolean {
    return this.isNew() ? this.home.mayAdd(answers) : this.home.mayUpdate(answers);
  }

  /** The form tells whether it holds other answers than it began with. */
  edit(isEdited: boolean): void {
    const { value } = this.answers;
    if (isEdited && value !== 'refused') this.answers.next('typed');
    if (!isEdited && value === 'typed') this.answers.next('none');
  }

  /** Fails when nothing could be stored. `onStored` hears when nothing can get lost any more. */
  async save(answers: FormData, onStored?: () => void): Promise<FormSaveOutcome> {
    const { id } = answers;
    this.saving = id;
    try {
      this.withdraw ??= await this.queue.prepareWithdrawal(id!);
      return await this.saveIn(this.home, answers, { onStored });
    } finally {
      if (this.saving === id) this.saving = undefined;
    }
  }

  /** Whether the user has more to do with what was stored. */
  goOn(saved: FormData): boolean {
    const { fields } = this.definition()!;
    if (!FormFunctions.canKeepEditingOnNext(fields, saved, userRoles(this.context))) return false;
    this.isNew.set(false);
    this.follow(saved);
    return true;
  }

  /** Does what the user has decided. It may meet with another conflict. */
  async settle(answer: ConflictAnswer): Promise<void> {
    const { answers, isQueued, waiting, isGone } = this.conflict!;
    this.conflict = undefined;
    if (answer === 'Save') {
      if (isQueued) return this.answers.next('stored');
      this.origin = waiting ?? this.origin;
      await this.saveIn(this.queued, answers, { status: waiting ? undefined : OfflineFormStatus.Conflicted });
      return;
    }
    if (isQueued) await this.queue.delete(answers.id!);
    if (answer === 'Close') return;
    if (isGone) this.giveUp();
    else await (waiting ? this.showQueued(answers.id!) : this.reload(answers.id!));
  }

  /** What the user has decided to lose must not be found sent. What waited in its place before waits again. */
  giveUp(): void {
    const { origin, withdraw, answers } = this;
    if (answers.value === 'refused') void withdraw?.(origin!);
    this.withdraw = undefined;
    answers.next('none');
  }

  private async saveIn(
    home: RecordHome,
    answers: FormData,
    { onStored, status }: RecordSaveOptions,
  ): Promise<FormSaveOutcome> {
    const isShown = () => this.record()?.id === answers.id;
    const noteStored = () => {
      if (isShown()) {
        this.origin = answers;
        this.answers.next('stored');
      }
      onStored?.();
    };
    const { origin } = this;
    const outcome = await home.save(answers, this.definition()!, { origin, status, onStored: noteStored });
    if (outcome.data) this.saved.next(outcome.data);
    return isShown() ? this.learn(answers, outcome) : outcome;
  }

  /** What became of the answers that are still on the screen. */
  private async learn(answers: FormData, outcome: FormSaveOutcome): Promise<FormSaveOutcome> {
    const { result, refusal, waiting } = outcome;
    const isDeleted = !!answers._rev && isGone(refusal);
    if (refusal && !isDeleted) {
      this.answers.next('refused');
      await this.renewForm(answers);
      return outcome;
    }
    this.withdraw = undefined;
    if (isDeleted || result === FormSaveResult.Conflict) {
      this.answers.next('typed');
      this.meet({ answers, waiting, isQueued: !waiting, isGone: isDeleted });
      return { result: FormSaveResult.Conflict };
    }
    if (outcome.data) this.answers.next('sent');
    return outcome;
  }

  /**
   * Where records follow the latest version of their form, that may ask for more than when it was opened. Part of the
   * save, during which nobody types: the form starts anew with what was typed.
   */
  private async renewForm(answers: FormData): Promise<void> {
    const later = await this.findLaterForm(this.definition()!);
    const record = this.record();
    if (!later || record?.id !== answers.id) return;
    this.definition.set(later);
    this.record.set({ ...record });
  }

  /** Nothing where there is none, or when the platform does not say so soon. */
  private findLaterForm(form: FormVersion): Promise<RuntimeDefinition | undefined> {
    const signal = AbortSignal.timeout(patience.dispensable);
    return this.definitions.findLater(form, { signal }).catch(() => undefined);
  }

  private async reload(id: string): Promise<void> {
    const { hasRollingVersion } = this.definition()!;
    const record = await this.bucket.get(id);
    this.isNew.set(false);
    if (hasRollingVersion) this.definition.set(await this.definitions.getFor(record, true));
    this.show(record, record);
  }

  private async showQueued(id: string): Promise<void> {
    const entry = await this.queue.find(id);
    if (!entry?.data) throw new Error(this.errors.offlineFormLoadErrorMessage);
    const { data: waiting, form, status, refusal } = entry;
    const later = refusal ? await this.findLaterForm(form) : undefined;
    this.definition.set(later ?? (await this.adapter.transform(form)));
    this.isDisabled.set(status === OfflineFormStatus.Conflicted);
    this.answers.next('none');
    this.origin = structuredClone(waiting);
    this.refused.set(refusal ? waiting : undefined);
    this.record.set(refusal ? withoutLastStep(waiting) : waiting);
  }

  private show(record: FormData, origin?: FormData): void {
    this.origin = structuredClone(origin);
    if (this.origin) this.found.next(this.origin);
    this.answers.next('none');
    this.refused.set(origin === record ? undefined : origin);
    this.record.set(record);
    this.follow(record);
  }

  /** Finds out what the user may do with it now, and looks out for changes by others. */
  private follow(record: FormData): void {
    this.isDisabled.set(!(this.isNew() ? this.bucket.mayAdd() : this.bucket.mayUpdate(record)));
    this.watching?.unsubscribe();
    if (this.isNew() || this.isDisabled()) return;
    const getRecord = () => (this.saving === record.id ? undefined : this.record());
    this.watching = watchRevision(this.bucket, getRecord, this.errorHandler).subscribe((overtaking) => {
      this.meet({ answers: this.record()!, isGone: overtaking === 'gone' });
      this.overtaken.next();
    });
  }

  private meet(conflict: Conflict): void {
    if (conflict.answers.id !== this.record()?.id) return;
    this.watching?.unsubscribe();
    this.conflict = conflict;
    const isOnPlatform = !conflict.waiting && !conflict.isGone;
    if (isOnPlatform) void this.tellLists(conflict.answers.id!);
  }

  /** Lists follow what others have made of the record, whatever the user decides. */
  private async tellLists(id: string): Promise<void> {
    try {
      this.found.next(await this.bucket.get(id, { skipExecutionEmit: true }));
    } catch (error) {
      console.warn('RecordLife.tellLists', error);
    }
  }
}
