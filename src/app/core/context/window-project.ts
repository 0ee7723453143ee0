import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { SessionStorageWrapper } from '@library/foundation/device/storage-wrapper';
import { UserInfo } from '@sdk';
import { tenantKey } from '../session/local-token-storage';

export const projectKey = 'VeldraProject';
export const previewKey = 'VeldraPreview';
export const structureKey = 'VeldraStructure';
const keys = [projectKey, previewKey, structureKey];

interface Kept {
  /** Another user may have signed in before the window is loaded anew. */
  owner: string;
  values: [key: string, value: unknown][];
}

const windowKey = 'VeldraWindow';

/**
 * All windows share one store, and a new one opens the project that was opened last. Each keeps its own beside it, and
 * puts it back when it is loaded anew.
 */
@Service()
export class WindowProject {
  private readonly shared = inject(StorageService);
  private readonly own = inject(SessionStorageWrapper);

  constructor() {
    const kept = JSON.parse(this.own.getItem(windowKey) ?? 'null') as Kept | null;
    if (kept?.owner === this.owner) for (const [key, value] of kept.values) this.shared.store(key, value);
    this.keep();
  }

  /** Whenever something of it has changed. */
  keep(): void {
    if (!this.shared.load(projectKey)) return this.forget();
    const values = keys.map((key): [string, unknown] => [key, this.shared.load(key)]);
    this.own.setItem(windowKey, JSON.stringify({ owner: this.owner, values } satisfies Kept));
  }

  /** The session has ended in another window. */
  forget(): void {
    this.own.removeItem(windowKey);
  }

  private get owner(): string {
    const user = this.shared.load<UserInfo>('KnUser');
    return `${this.shared.loadString(tenantKey)}/${user?.id}`;
  }
}
