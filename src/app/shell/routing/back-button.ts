import { Service, inject } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';
import { PageHistory } from '@app/core/page-history';
import { Layers } from '@library/kit/modal/layers';
import { filter, pairwise } from 'rxjs';

/** The way back closes what lies on top of the screen, and leaves the screen alone. */
@Service()
export class BackButton {
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly layers = inject(Layers);

  follow(): void {
    // A link in a dialog, or a typed address, restores nothing.
    const isStep = (event: unknown) => event instanceof NavigationStart && this.history.target !== undefined;
    this.router.events.pipe(filter(isStep)).subscribe(() => {
      if (this.layers.dismissTopmost()) this.router.currentNavigation()?.abort();
    });
    // From a typed address, whose question is still open, it leads to the screen that shows anyway.
    const isReturn = ([former, event]: [unknown, unknown]) =>
      former instanceof NavigationCancel &&
      former.code === NavigationCancellationCode.SupersededByNewNavigation &&
      event instanceof NavigationSkipped;
    this.router.events.pipe(pairwise(), filter(isReturn)).subscribe(() => this.layers.dismissTopmost());
  }
}
