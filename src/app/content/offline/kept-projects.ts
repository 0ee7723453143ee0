/*
 * Gives the session two operations on kept projects and imports OfflineManager on the first call
 * that needs it.
 */
import { Injector, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { KeptProjects } from '@app/core/session/project-service';
import { Session } from '@app/core/session/session';

/** Loads what keeps projects on the device only for whom it has something to do. */
export function createKeptProjects(): KeptProjects {
  // Injection works only while the factory runs, so all is taken before the first await.
  const [injector, platform, session] = [inject(Injector), inject(Config).korvane, inject(Session)];
  const load = async () => {
    const { OfflineManager } = await import('./offline-manager');
    return injector.get(OfflineManager);
  };
  const isThere = async () => {
    // Built like the names from getContentDbName; the closing slash keeps project 1 from matching
    // project 12.
    const owner = [session.user.value?.id ?? '', platform.projectId].map(encodeURIComponent).join('/');
    const databases = (await indexedDB.databases?.().catch(() => undefined)) ?? [];
    return databases.some(({ name }) => name?.startsWith(`content-${platform.tenant}/${owner}/`));
  };
  return {
    holds: async (id) => (await load()).holds(id),
    remove: async () => {
      if (await isThere()) await (await load()).remove();
    },
  };
}
