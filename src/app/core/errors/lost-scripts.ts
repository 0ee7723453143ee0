import { Location } from '@angular/common';
import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { lateFailures, missedParts } from '@library/foundation/load-late';
import { ToastService } from '@library/kit/toast/toast.service';
import { exhaustMap, filter } from 'rxjs';
import { Restart, isReloaded } from '../restart/restart';
import { ErrorService } from './error-service';
import { isScriptFailure } from './script-failure';

/** Firefox never asks again for a script that failed: after so many tries only another page helps. */
const patience = 3;

const hasServer = (): Promise<boolean> =>
  fetch(document.baseURI, { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  );

/** What loads behind the screens never comes, although the server answers. Another page that helps no more is the last. */
export const scriptsGivenUp = lateFailures.pipe(
  filter(({ tries, error }) => tries >= patience && isScriptFailure(error) && !isReloaded()),
  exhaustMap(hasServer),
  filter(Boolean),
);

/** Brings scripts that the browser has given up, by starting the page anew once the server answers. */
@Service()
export class LostScripts {
  private readonly destroyRef = inject(DestroyRef);
  private readonly errors = inject(ErrorService);
  private readonly location = inject(Location);
  private readonly restart = inject(Restart);
  private readonly router = inject(Router);
  private readonly toasts = inject(ToastService);
  private address?: string;
  private failures = 0;

  /** Whoever misses one that nobody has asked for gets it as soon as nothing would get lost. */
  follow(): void {
    scriptsGivenUp.subscribe(() => void this.restart.forRequiredNews());
    const missed = missedParts.pipe(filter(isScriptFailure), takeUntilDestroyed(this.destroyRef));
    missed.subscribe(() => void this.replace());
  }

  /** Somebody has pressed what can't open. A deployment may have taken its script away: the new page has another. */
  private async replace(): Promise<void> {
    if (await hasServer()) await this.restart.forUser();
    else this.toasts.error(this.errors.connectionErrorMessage, { about: this });
  }

  /** For each failure to open what stands at an address. The user has pressed "Retry" since the one before. */
  async count(): Promise<void> {
    const address = this.router.currentNavigation()?.extractedUrl.toString() ?? this.router.url;
    this.failures = address === this.address ? this.failures + 1 : 1;
    this.address = address;
    if (this.failures < patience || !(await hasServer())) return;
    await this.restart.forUser(() => {
      if (!this.location.isCurrentPathEqualTo(address)) this.location.go(address);
    });
  }
}
