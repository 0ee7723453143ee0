import { Service, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { Authentication } from '@app/core/session/auth-service';
import { EMPTY, Observable } from 'rxjs';

/** Loads what users need when the network is gone, once they are signed in: routes whose data has `worksOffline`. */
@Service()
export class PreloadForOffline implements PreloadingStrategy {
  private readonly auth = inject(Authentication);

  preload({ data }: Route, load: () => Observable<unknown>): Observable<unknown> {
    return data?.['worksOffline'] && this.auth.isAuthenticated ? load() : EMPTY;
  }
}
