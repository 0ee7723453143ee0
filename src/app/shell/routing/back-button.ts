import { Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { Layers } from '@library/kit/modal/layers';
import { filter } from 'rxjs';

/** The way back closes what lies on top of the screen, and leaves the screen alone. */
@Service()
export class BackButton {
  private readonly router = inject(Router);
  private readonly layers = inject(Layers);

  follow(): void {
    // A link in a dialog, or a typed address, restores nothing.
    const isStepInHistory = (event: unknown) =>
      event instanceof NavigationStart && event.navigationTrigger === 'popstate' && !!event.restoredState;
    this.router.events.pipe(filter(isStepInHistory)).subscribe(() => {
      if (this.layers.dismissTopmost()) this.router.currentNavigation()?.abort();
    });
  }
}
