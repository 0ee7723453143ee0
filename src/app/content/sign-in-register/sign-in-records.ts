import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Epoch } from '@app/core/epoch';
import { Authentication } from '@app/core/session/auth-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import {
  Definition,
  FormData,
  KnError,
  KnRequestError,
  Query,
  SortDirections,
  ensureKnRequestError,
} from '@sdk';
import { OfflineFormStatus } from '../queue/offline-form-info';
import { KnContentDataResolver } from '../kn-content-data-resolver';
import { OfflineQueue } from '../queue/offline-queue';
import { QueuedForm } from '../queue/queue-database';
import { withoutLastStep } from '../queue/without-last-step';
import { Records } from '../records/records';
import { isOpen, signInBucket } from './sign-in-entry';

const limit = 30;

/** A sign-in that the platform does not know, or not as it is now. */
export interface WaitingSignIn {
  form: QueuedForm;
  stored: FormData;
  /** Without the step that the platform has refused. */
  record: FormData;
}

/** The user's own sign-ins: those that the platform holds, and over them those that wait on the device. */
@Service({ autoProvided: false })
export class SignInRecords {
  private readonly records = inject(Records).of(signInBucket);
  private readonly queue = inject(OfflineQueue);
  private readonly auth = inject(Authentication);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly content = inject(KnContentDataResolver);
  private readonly epoch = inject(Epoch);
  private readonly text = injectText();
  /** As the platform last told. */
  private known = this.recall();

  /** The newest first. With an error only those that wait are up to date. */
  async load(): Promise<{ records: FormData[]; refused: Set<string>; error?: KnRequestError }> {
    const isCurrent = this.epoch.begin();
    // Before the platform is asked: what arrives meanwhile is then in both places, and not in none.
    const waiting = await this.listWaiting();
    const error = await this.askPlatform();
    const all = [
      ...this.known,
      ...waiting.map(({ form, record }) => ({ _createdAt: form.storedAt.toISOString(), ...record })),
    ];
    const latest = new Map(all.map((record) => [record.id, record]));
    const records = [...latest.values()].sort(byAge).slice(0, limit);
    // A refused sign-out leaves the stay as it was, unless it came with the sign-in.
    const unknown = waiting.filter(({ form, stored }) => form.refusal && !stored._rev);
    const refused = new Set(unknown.map(({ form }) => form.id));
    const open = records.find(({ id = '', _state: state }) => isOpen({ state }) && !refused.has(id));
    // The store may belong to whom another window has signed in meanwhile.
    if (isCurrent() && this.auth.ownsSession) this.remember(open);
    return { records, refused, error };
  }

  async findWaiting(id: string): Promise<WaitingSignIn | undefined> {
    return (await this.listWaiting()).find(({ form }) => form.id === id);
  }

  /** For when the platform can't be reached. */
  findKnown(id: string): FormData | undefined {
    return this.known.find((record) => record.id === id);
  }

  /** That of the open stay, as it was made with. */
  findForm(record: FormData | undefined): Definition | undefined {
    const { signIn } = this.context;
    const isSame =
      signIn?.record.id === record?.id && signIn?.record._definitionVersion === record?._definitionVersion;
    return isSame ? signIn?.form : undefined;
  }

  private async listWaiting(): Promise<WaitingSignIn[]> {
    return (await this.queue.list()).flatMap((form) => {
      const { bucket, status, data, refusal } = form;
      // Where others have changed a record meanwhile, theirs counts.
      if (bucket !== signInBucket || status === OfflineFormStatus.Conflicted || !data) return [];
      if (data._createdBy && data._createdBy !== this.username) return [];
      return [{ form, stored: data, record: refusal ? withoutLastStep(data) : data }];
    });
  }

  private async askPlatform(): Promise<KnRequestError | undefined> {
    try {
      const { username } = this;
      if (!username) throw new KnError(this.text(VeldraTK.SignInErrorLoadingHistory));
      const query = new Query().eq('_createdBy', username).sort('_createdAt', SortDirections.Descending);
      this.known = await this.records.query(query.limit(limit));
      return undefined;
    } catch (error) {
      return ensureKnRequestError(error);
    }
  }

  private remember(record: FormData | undefined): void {
    // In another project the user may still be on a site.
    if (!record && !this.recall().length) return;
    const { projectId, preview } = this.config;
    const form = this.findForm(record);
    this.context.signIn = record && { projectId, preview, record, form };
    if (record && !form) void this.keepForm(record);
  }

  private async keepForm({ id, _definitionVersion: version }: FormData): Promise<void> {
    const isCurrent = this.epoch.begin();
    try {
      const { _original: form } = await this.content.getForm(signInBucket, version);
      const { signIn } = this.context;
      if (isCurrent() && signIn && signIn.record.id === id) this.context.signIn = { ...signIn, form };
    } catch (error) {
      console.warn('SignInRecords: the stay can be ended only with a network', error);
    }
  }

  private recall(): FormData[] {
    const { projectId, preview, record } = this.context.signIn ?? {};
    const isSame = projectId === this.config.projectId && preview === this.config.preview;
    return record && isSame ? [record] : [];
  }

  private get username(): string | undefined {
    return this.auth.userInfo?.username;
  }
}

const byAge = (a: FormData, b: FormData) => Date.parse(b._createdAt ?? '') - Date.parse(a._createdAt ?? '');
