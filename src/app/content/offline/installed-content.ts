import { ErrorService } from '@app/core/errors/error-service';
import { IDBPDatabase } from 'idb';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { AssetUrls } from './asset-urls';
import { openContentDb } from './content-database';
import { ContentInfo, ContentOwner, isUsable } from './content-info';
import { TenantDatabase } from './tenant-database';

/** What the device holds of one project for one user. */
export class InstalledContent {
  readonly tenant: TenantDatabase;
  readonly urls: AssetUrls;
  /** Opens the version in use by then: another window may have put a new one in the place of ours. */
  readonly db: LocalDbWrapper;
  /** The version that is open. */
  info?: ContentInfo;

  constructor(
    readonly owner: ContentOwner,
    private readonly isPreviewMode: () => boolean,
    private readonly errors: ErrorService,
  ) {
    this.tenant = new TenantDatabase(owner.tenant, errors);
    this.urls = new AssetUrls(this.tenant);
    this.db = new LocalDbWrapper(errors, () => this.open());
  }

  isOf({ tenant, userId, projectId }: ContentOwner): boolean {
    const { owner } = this;
    return owner.tenant === tenant && owner.userId === userId && owner.projectId === projectId;
  }

  /** The next reading finds the version in use. */
  changeOver(): void {
    this.db.db = undefined;
    this.info = undefined;
  }

  close(): void {
    this.changeOver();
    this.urls.release();
    this.tenant.close();
  }

  private async open(): Promise<IDBPDatabase> {
    const info = await this.tenant.getActive(this.owner);
    if (info && isUsable(info, this.isPreviewMode())) {
      const database = await openContentDb(info);
      if (database) {
        this.info = info;
        return database;
      }
      await this.tenant.deactivate(info);
    }
    throw this.errors.createNotFoundError('offline DB');
  }
}
