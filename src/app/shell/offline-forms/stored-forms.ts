import { Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OfflineFormStatus } from '@app/content/queue/offline-form-info';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { QueuedForm } from '@app/content/queue/queue-database';
import { RunningUploads } from '@app/content/queue/running-uploads';
import { Records } from '@app/content/records/records';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { asWritten } from '@library/foundation/dictionaries/as-written';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ErrorType, ensureKnRequestError, isAbortError, isGone } from '@sdk';
import { Subject } from 'rxjs';

export type SyncState = 'waiting' | 'uploading' | 'deleting' | 'completed' | 'failed' | 'conflict';

/** What has become of a submission since the list was opened. */
interface Outcome {
  state: Exclude<SyncState, 'waiting' | 'uploading'>;
  /** Why it did not get through. */
  reason?: string;
}

export interface UploadProblem {
  title: string;
  message: string;
}

/** More at once would only hold each other up, and the memory of a phone. */
const parallelUploads = 4;

/** What becomes of the queue's submissions while their list is open, also of those that have left the queue. */
@Service({ autoProvided: false })
export class StoredForms {
  private readonly queue = inject(OfflineQueue);
  private readonly uploads = inject(RunningUploads);
  private readonly records = inject(Records);
  private readonly text = injectText();

  private readonly outcomes = signal<ReadonlyMap<string, Outcome>>(new Map());

  /** The identifiers of those that another window has dealt with. */
  readonly departures = new Subject<string>();

  constructor() {
    this.queue.arrivals.pipe(takeUntilDestroyed()).subscribe((id) => this.note(id, { state: 'completed' }));
  }

  /** The oldest first. */
  async list(): Promise<QueuedForm[]> {
    const forms = await this.queue.list();
    const isOpen = ([, { state }]: [string, Outcome]) => state === 'deleting' || state === 'failed';
    this.outcomes.update((outcomes) => new Map([...outcomes].filter(isOpen)));
    const conflicts = forms.filter(({ status }) => status === OfflineFormStatus.Conflicted);
    for (const { id } of conflicts) void this.queue.lookAgain(id);
    return forms.sort((a, b) => a.storedAt.getTime() - b.storedAt.getTime());
  }

  getState({ id, status, refusal }: QueuedForm): SyncState {
    const outcome = this.outcomes().get(id)?.state;
    if (outcome === 'completed') return outcome;
    if (this.uploads.get(id)) return 'uploading';
    if (outcome === 'deleting') return outcome;
    if (status === OfflineFormStatus.Conflicted) return 'conflict';
    return outcome ?? (refusal ? 'failed' : 'waiting');
  }

  /** Why it did not get through the last time. */
  getFailure({ id, refusal }: QueuedForm): string | undefined {
    return this.outcomes().get(id)?.reason ?? refusal;
  }

  /** From 0 to 1. */
  getProgress({ id }: QueuedForm): number {
    const { done, total } = this.uploads.get(id)?.progress() ?? { done: 0, total: 1 };
    return total ? done / total : 0;
  }

  canOpen(form: QueuedForm): boolean {
    return !['completed', 'uploading', 'deleting'].includes(this.getState(form));
  }

  canUpload(form: QueuedForm): boolean {
    return ['waiting', 'failed'].includes(this.getState(form)) && this.isGranted(form);
  }

  canDelete(form: QueuedForm): boolean {
    return !this.uploads.any && !['completed', 'deleting'].includes(this.getState(form));
  }

  canCancel(form: QueuedForm): boolean {
    return this.getState(form) === 'uploading';
  }

  cancel({ id }: QueuedForm): void {
    this.uploads.get(id)?.cancel();
  }

  /** Gives those for which it came too late. */
  async delete(forms: readonly QueuedForm[]): Promise<QueuedForm[]> {
    const former = this.outcomes();
    for (const { id } of forms) this.note(id, { state: 'deleting' });
    try {
      const deleted = await Promise.all(forms.map(({ id }) => this.queue.delete(id)));
      const late = forms.filter((_, index) => !deleted[index]);
      // The count of this window does not know yet.
      if (late.length) this.queue.emitDeletion();
      return late;
    } finally {
      for (const { id } of forms)
        if (this.outcomes().get(id)?.state === 'deleting') this.note(id, former.get(id));
    }
  }

  /** Gives what went wrong, in the order of the forms; what went wrong alike only once. */
  async upload(forms: readonly QueuedForm[]): Promise<UploadProblem[]> {
    const chosen = forms.filter((form) => this.canUpload(form));
    const problems: (UploadProblem | undefined)[] = [];
    let next = 0;
    const work = async () => {
      while (next < chosen.length) {
        const index = next++;
        problems[index] = await this.uploadOne(chosen[index]);
      }
    };
    await Promise.all(Array.from({ length: parallelUploads }, work));
    this.queue.emitDeletion();
    const told = new Map(problems.filter((one) => !!one).map((one) => [`${one.title}\n${one.message}`, one]));
    return [...told.values()];
  }

  private async uploadOne({ id, data }: QueuedForm): Promise<UploadProblem | undefined> {
    this.note(id);
    try {
      const saved = await this.queue.upload(id);
      if (!saved) this.departures.next(id);
      return undefined;
    } catch (failure) {
      if (isAbortError(failure)) return undefined;
      const { type, code, message: reason } = ensureKnRequestError(failure);
      if (type === ErrorType.Conflict) return this.markConflicted(id, ShellTK.ConflictModalMessage);
      if (data?._rev && isGone(failure)) return this.markConflicted(id, ShellTK.ConflictModalGoneMessage);
      // Without an answer of the platform the browser's own words help nobody.
      const message = code ? reason : this.text(VeldraTK.OfflineFormsErrorUpload);
      this.note(id, { state: 'failed', reason: message });
      return { title: String(code ?? this.text(SharedTermsTK.Error)), message: asWritten(message) };
    }
  }

  private markConflicted(id: string, message: string): UploadProblem {
    this.note(id, { state: 'conflict' });
    return {
      title: this.text(ShellTK.ConflictModalTitle),
      message: this.text(message),
    };
  }

  private note(id: string, outcome?: Outcome): void {
    this.outcomes.update((outcomes) => {
      const others = new Map(outcomes);
      others.delete(id);
      return outcome ? others.set(id, outcome) : others;
    });
  }

  /** What has been through more than one step is there already, and gets changed. */
  private isGranted(form: QueuedForm): boolean {
    const { id, bucket, data = { id } } = form;
    const records = this.records.of(bucket, form);
    return (data._history?.length ?? 0) > 1 ? records.mayUpdate(data) : records.mayAdd(data);
  }
}
