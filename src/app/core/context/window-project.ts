import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { SessionStorageWrapper } from '@library/foundation/device/storage-wrapper';
import { ProjectInfo, UserInfo } from '@sdk';
import { tenantKey } from '../session/local-token-storage';
import { ValueStore } from '../stored-value';

export const projectKey = 'VeldraProject';
export const previewKey = 'VeldraPreview';
export const structureKey = 'VeldraStructure';
const keys = [projectKey, previewKey, structureKey];

type Values = Partial<Record<string, unknown>>;

interface Kept {
  /** Another user may have signed in before the window is loaded anew. */
  owner: string;
  /** Milliseconds since 1970. */
  since: number;
  values: [key: string, value: unknown][];
}

interface Refusal {
  projectId: string;
  at: number;
}

const windowKey = 'VeldraWindow';
const refusalKey = 'VeldraRefusedProject';

/**
 * The project that the window works in. All windows share one store, in which a new one finds the project of the window
 * that was looked at last. Each keeps its own beside it, also over a sign-out in another one.
 */
@Service()
export class WindowProject implements ValueStore {
  private readonly shared = inject(StorageService);
  private readonly own = inject(SessionStorageWrapper);
  private readonly values: Values;

  constructor() {
    const kept = JSON.parse(this.own.getItem(windowKey) ?? 'null') as Kept | null;
    const isOpen = kept?.owner === this.owner && !this.isRefused(kept);
    this.values = Object.fromEntries(isOpen ? kept.values : keys.map((key) => [key, this.shared.load(key)]));
    if (this.project) this.keep();
    if (document.hasFocus()) this.share();
  }

  load<T>(key: string): T | null {
    return (this.values[key] ?? null) as T | null;
  }

  loadShared<T>(key: string): T | null {
    return this.shared.loadShared(key);
  }

  outlivesPage(key: string): boolean {
    return this.shared.outlivesPage(key);
  }

  store(key: string, value: unknown): void {
    // What happens in the background changes nothing for the window that is looked at.
    const isShared = value === null || this.isShared || document.hasFocus();
    this.values[key] = value;
    if (isShared) this.shared.store(key, value);
    if (this.project) this.keep();
    else this.own.removeItem(windowKey);
  }

  /** A link that is opened beside the window belongs to its project. */
  share(): void {
    if (this.project && !this.isShared) for (const key of keys) this.shared.store(key, this.values[key]);
  }

  /** The platform lets the user in there no more: no window goes back. */
  refuse(): void {
    const { project } = this;
    if (project) {
      this.shared.store(refusalKey, { projectId: project.id, at: Date.now() } satisfies Refusal);
    }
  }

  private get project(): ProjectInfo | null {
    return this.load(projectKey);
  }

  private get isShared(): boolean {
    const project = this.loadShared<ProjectInfo>(projectKey);
    return project?.id === this.project?.id && !!this.loadShared(previewKey) === !!this.load(previewKey);
  }

  private get owner(): string {
    const user = this.shared.load<UserInfo>('KnUser');
    return `${this.shared.loadString(tenantKey)}/${user?.id}`;
  }

  private keep(): void {
    const kept: Kept = { owner: this.owner, since: Date.now(), values: Object.entries(this.values) };
    this.own.setItem(windowKey, JSON.stringify(kept));
  }

  private isRefused({ since, values }: Kept): boolean {
    const refusal = this.shared.load<Refusal>(refusalKey);
    const project = Object.fromEntries(values)[projectKey] as ProjectInfo | undefined;
    return !!refusal && refusal.projectId === project?.id && refusal.at >= since;
  }
}
