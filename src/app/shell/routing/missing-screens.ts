import { Service, inject } from '@angular/core';
import { NavigationError, Router } from '@angular/router';
import { DialogsService } from '@app/core/dialogs-service';
import { LostScripts } from '@app/core/errors/lost-scripts';
import { isScriptFailure } from '@app/core/errors/script-failure';
import { filter } from 'rxjs';

/** When the script of a screen does not arrive, the router stays where it is without a word. */
@Service()
export class MissingScreens {
  private readonly router = inject(Router);
  private readonly dialogs = inject(DialogsService);
  private readonly lostScripts = inject(LostScripts);

  follow(): void {
    const isMissing = (event: unknown): event is NavigationError =>
      event instanceof NavigationError && isScriptFailure(event.error);
    this.router.events.pipe(filter(isMissing)).subscribe(({ url }) => void this.offerRetry(url));
  }

  private async offerRetry(url: string): Promise<void> {
    const { extras } = this.router.currentNavigation() ?? {};
    await this.lostScripts.count();
    const isWanted = await this.dialogs.confirmRetry();
    // On an empty page there is nothing else to do.
    if (isWanted || !this.router.navigated) await this.router.navigateByUrl(url, extras);
  }
}
