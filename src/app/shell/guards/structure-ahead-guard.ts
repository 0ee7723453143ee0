import { Injector, inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { PlatformConfig } from '@app/core/config/platform-config';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';
import { PublishedContent, StructureNode } from '@sdk';

/** Asks for what the home page needs while the guards that follow find out whether the user may have it. */
export const structureAheadGuard: CanActivateFn = (_route, { url }) => {
  const isWanted = inject(Authentication).isAuthenticated && !!inject(StoredContext).project;
  // The device answers at once, but may have another version by then.
  if (!isWanted || inject(PlatformConfig).offline) return true;
  const { structure } = inject(ProjectService);
  structure.askAhead();
  if (url === '/' && structure.expected) void askForHome(inject(Injector), structure.expected);
  return true;
};

async function askForHome(injector: Injector, structure: Promise<StructureNode>): Promise<void> {
  try {
    const { getHome } = await import('@app/content/node/page-ahead');
    await getHome(injector.get(PublishedContent), await structure);
  } catch {
    // Whoever opens it tells.
  }
}
