/*
 * Supplies the step that an installation runs on freshly stored content, as an injection token
 * with a default of its own.
 */
import { InjectionToken } from '@angular/core';
import { Observable, from, switchMap } from 'rxjs';
import type { LocalDbWrapper } from '../local-db/local-db-wrapper';
import type { OfflineContentPackage } from './content-package';
import { Part } from './update-progress';

/** Works on a version of the content that has just been installed. */
export interface PostUpdateHook {
  run(projectDb: LocalDbWrapper, contentPackage: OfflineContentPackage): Observable<Part>;
}

export const PostUpdateHook = new InjectionToken<PostUpdateHook>('PostUpdateHook', {
  factory: () => ({
    // The dynamic import starts as soon as run is called, while the hook itself runs only on
    // subscription.
    run: (projectDb) =>
      from(import('../content-index/fake-index-post-update-hook')).pipe(
        switchMap(({ FakeIndexPostUpdateHook }) => new FakeIndexPostUpdateHook().run(projectDb)),
      ),
  }),
});
