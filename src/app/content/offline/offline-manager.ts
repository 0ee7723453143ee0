import { Service, computed, effect, inject, untracked } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { Epoch } from '@app/core/epoch';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { SessionEnd } from '@app/core/session/session-end';
import {
  ContentVersion,
  DOMExceptionAbortErrorName,
  ErrorType,
  ensureKnRequestError,
  isAbortError,
  lockManagerFactory,
} from '@sdk';
import { deleteDB } from 'idb';
import { Observable, ReplaySubject, defer } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { createContentDb, openContentDb } from './content-database';
import {
  ContentInfo,
  ContentOwner,
  ContentVersionState,
  getContentDbName,
  isUpdate,
  isUsable,
} from './content-info';
import { ContentLoader } from './content-loader';
import { unlessRefused } from './unless-refused';
import { ContentDbStore, onlyKey } from './content-stores';
import { InstallationNews } from './installation-news';
import { InstalledContent } from './installed-content';
import { fetchLeftOut, runHook, storeAssets, storeContent } from './offline-content-updater';
import { PostUpdateHook } from './post-update-hook';
import { TenantDatabase } from './tenant-database';
import { Part, UpdateProgress, createUpdateProgress, stages, unneeded, waiting } from './update-progress';

type Loader = Pick<ContentLoader, 'getLatestInfo' | 'getLatestVersion' | 'load' | 'loadAsset'>;

interface Installation {
  /** False once the user has left the project or signed out. */
  isCurrent: () => boolean;
  progress: ReplaySubject<UpdateProgress>;
}

/** Over all windows one installation or clean-up runs at a time. */
const lockName = 'veldra-offline-content';

/**
 * Keeps projects on the device, so that their users work without a network. A new version is stored beside the one in
 * use and takes its place in one step: what comes before or after that step may break off anywhere.
 */
@Service()
export class OfflineManager {
  private readonly auth = inject(Authentication);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);
  private readonly errors = inject(ErrorService);
  private readonly hook = inject(PostUpdateHook, { optional: true });
  private readonly loader = inject(ContentLoader);
  private readonly locks = lockManagerFactory();

  private readonly owner = computed(() =>
    this.context.project ? this.ownerOf(this.config.projectId) : undefined,
  );
  private opened?: InstalledContent;
  private running?: Installation;

  constructor() {
    effect(() => {
      const owner = this.owner();
      if (!owner || !this.opened?.isOf(owner)) untracked(() => this.projectChanged());
    });
  }

  /** Of the user's present project. */
  get installed(): InstalledContent {
    const owner = this.owner();
    if (!owner) throw this.errors.createNotFoundError('offline DB');
    if (!this.opened?.isOf(owner)) {
      this.projectChanged();
      this.opened = new InstalledContent(owner, () => this.config.preview, this.errors);
    }
    return this.opened!;
  }

  projectChanged(): void {
    this.opened?.close();
    this.opened = undefined;
  }

  /** The version that the screens read; nothing when the device has none for them. */
  async openContentDB(): Promise<ContentInfo | undefined> {
    const { installed } = this;
    try {
      await installed.db.count(ContentDbStore.Structure);
      return installed.info;
    } catch (error) {
      console.info('OfflineContent: nothing to open', error);
      return undefined;
    }
  }

  /** Whether the user could also work in that project without a network. None needs to be open. */
  async holds(projectId: string): Promise<boolean> {
    const owner = this.ownerOf(projectId);
    if (!owner) return false;
    const database = new TenantDatabase(owner.tenant, this.errors);
    try {
      return isUsable(await database.getActive(owner), this.config.preview);
    } finally {
      database.close();
    }
  }

  /**
   * A version that is newer than the one on the screens; it may lie on the device already. What else calls for an
   * installation is a matter for the next start.
   */
  async updateAvailable(loader: Loader = this.loader): Promise<ContentVersion | undefined> {
    try {
      const { info } = this.installed;
      const latest = await loader.getLatestVersion();
      const { shape, rights } = { ...info };
      return isUpdate({ ...latest, shape, rights }, info, this.config.preview) ? latest : undefined;
    } catch {
      return undefined;
    }
  }

  /** Installs the latest version unless it is there. Whoever subscribes while that goes on follows it. */
  updateContent(loader: Loader = this.loader): Observable<UpdateProgress> {
    return defer(() => {
      if (!this.running?.isCurrent()) this.running = this.begin(loader);
      return this.running.progress;
    });
  }

  /** Deletes the content of a project that is read from the platform again. */
  async remove(): Promise<void> {
    if (this.config.offline) return;
    const { installed } = this;
    const { tenant, owner } = installed;
    try {
      const active = await tenant.getActive(owner);
      const own = (await tenant.listOthers()).filter((info) => installed.isOf(info));
      for (const info of active ? [...own, active] : own) {
        await tenant.note(info, ContentVersionState.Delete);
        await tenant.deactivate(info);
      }
    } catch (error) {
      console.warn('OfflineContent: the content stays', error);
    }
    installed.changeOver();
    await this.cleanUp();
  }

  /** Deletes what nobody uses any more. */
  async cleanUp(): Promise<void> {
    const { installed } = this;
    try {
      await this.locks.request(lockName, () => removeUnused(installed));
    } catch (error) {
      console.warn('OfflineContent: the next start cleans up', error);
    }
  }

  /** Asks again for the files that could not be had when they were wanted. */
  async fetchLeftOut(): Promise<void> {
    try {
      await fetchLeftOut(this.installed.tenant, this.loader, this.epoch.begin());
    } catch (error) {
      console.warn('OfflineContent: the next start asks again for what was left out', error);
    }
  }

  private ownerOf(projectId: string): ContentOwner | undefined {
    const { tenant } = this.config;
    const userId = this.auth.userInfo?.id;
    return tenant && userId ? { tenant, userId, projectId } : undefined;
  }

  private begin(loader: Loader): Installation {
    const { installed } = this;
    const installation = { isCurrent: this.epoch.begin(), progress: new ReplaySubject<UpdateProgress>(1) };
    const { progress } = installation;
    // Whoever asks from then on wants the next version, even while the lock or a hook still holds this one.
    const forget = () => {
      if (this.running === installation) this.running = undefined;
    };
    progress.subscribe({ complete: forget, error: forget });
    progress.next(waiting);
    const news = new InstallationNews(lockName, progress);
    const begin = () => {
      const telling = news.tell();
      return this.install(installed, loader, installation).finally(() => telling.unsubscribe());
    };
    this.locks
      .request(lockName, begin)
      .finally(() => news.end())
      .then(
        () => progress.complete(),
        (error) => progress.error(error),
      );
    return installation;
  }

  private async install(
    installed: InstalledContent,
    loader: Loader,
    { isCurrent, progress }: Installation,
  ): Promise<void> {
    const { tenant, owner } = installed;
    demand(isCurrent);
    const asking = loader.getLatestInfo().catch(async (failure: unknown) => {
      if (isCurrent()) await this.sessionEnd.endIfProjectRefused(failure);
      throw failure;
    });
    const latest = await unlessRefused(asking);
    if (!latest) return progress.next(unneeded);
    const current = await tenant.getActive(owner);
    const isPreviewMode = this.config.preview;
    if (!isUpdate(latest, current, isPreviewMode)) {
      if (isUsable(current, isPreviewMode)) return progress.next(unneeded);
      throw new Error('No existing or installable content!');
    }

    // Browsers clear what they were not asked to keep when the disk runs low.
    void navigator.storage?.persist();
    const { name } = latest;
    const report = (stage: readonly [number, number], part?: Part) => {
      demand(isCurrent);
      progress.next(createUpdateProgress(name, stage, part));
    };
    report([0, 5]);
    await tenant.note(latest, ContentVersionState.Next);
    await deleteDatabase(latest);
    const db = new LocalDbWrapper(this.errors, () => createContentDb(latest));
    const isAlike = current && current.rights === latest.rights;
    const former = isAlike ? await openContentDb(current).catch(() => undefined) : undefined;
    try {
      const content = await loader
        .load(latest, (part) => report(stages.load, part), former)
        .finally(() => former?.close());
      await storeContent(db, content, (part) => report(stages.store, part));
      await storeAssets(db, tenant, content, loader, (part) => report(stages.assets, part));
      report(stages.assets);
      await tenant.activate(latest);
      console.log(`OfflineContent: version ${name} is in use`);
      progress.next(createUpdateProgress(name, [99, 100]));
      progress.complete();
      await runHook(db, content, this.hook, isCurrent);
    } catch (error) {
      if (isOfDevice(error)) await makeRoom(installed, latest);
      throw error;
    } finally {
      db.db = undefined;
    }
  }
}

function demand(isCurrent: () => boolean): void {
  if (!isCurrent()) throw new DOMException('The user has left the project', DOMExceptionAbortErrorName);
}

/** A full disk, say: no network mends that. */
export function isOfDevice(error: unknown): boolean {
  if (isAbortError(error)) return false;
  const { type, code } = ensureKnRequestError(error);
  return type === ErrorType.Unknown && code === undefined;
}

/** On a full disk nothing must stand in the way of what the user enters. */
async function makeRoom(installed: InstalledContent, failed: ContentInfo): Promise<void> {
  try {
    await deleteDatabase(failed);
    await installed.tenant.note(failed, ContentVersionState.Delete);
    await removeUnused(installed);
  } catch (error) {
    console.warn('OfflineContent: the next start cleans up', error);
  }
}

/** The files of a half installed version stay for its next try, unless it was another user's or another project's. */
async function removeUnused(installed: InstalledContent): Promise<void> {
  const { tenant } = installed;
  let isHalfDone = false;
  const inUse = new Set((await tenant.listActive()).map(getContentDbName));
  for (const info of await tenant.listOthers()) {
    if (info.state === ContentVersionState.Previous || inUse.has(getContentDbName(info))) continue;
    const goesOn = info.state === ContentVersionState.Next && installed.isOf(info);
    isHalfDone ||= goesOn;
    if (goesOn) continue;
    await deleteDatabase(info);
    await tenant.note(info, ContentVersionState.Previous);
  }
  if (!isHalfDone) await pruneAssets(installed);
}

/** Deletes the files that no content in use needs. */
async function pruneAssets({ tenant }: InstalledContent): Promise<void> {
  const unused = await tenant.listAssets();
  for (const info of await tenant.listActive()) {
    const database = await openContentDb(info);
    if (!database) continue;
    try {
      const keys = (await database.get(ContentDbStore.Assets, onlyKey)) as string[];
      keys.forEach((key) => unused.delete(key));
    } finally {
      database.close();
    }
  }
  await tenant.deleteAssets([...unused]);
}

/** Fails while another window still has it open. */
async function deleteDatabase(info: ContentInfo): Promise<void> {
  const { promise: blocked, reject } = Promise.withResolvers<never>();
  await Promise.race([
    deleteDB(getContentDbName(info), { blocked: () => reject(new Error('In use')) }),
    blocked,
  ]);
}
