import { Location } from '@angular/common';
import { Service, inject } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';

/** Under which the router numbers the entries of the history. */
const pageId = 'ɵrouterPageId';

type PageState = Partial<Record<typeof pageId, number>> | null;

/**
 * The router counts how far to go back when the user does not leave after all. It has no number for the entry that a
 * typed address makes, and would leave a wrong address over the screen.
 */
@Service()
export class TypedAddresses {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  /** That of the screen that shows. */
  private current = 0;
  private typed = 0;

  follow(): void {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        if (event.navigationTrigger === 'popstate' && !event.restoredState) this.number();
      } else if (event instanceof NavigationEnd) {
        this.current = (this.location.getState() as PageState)?.[pageId] ?? this.current;
        this.typed = 0;
      } else if (event instanceof NavigationSkipped) {
        // Whoever has typed an address has gone back to the screen before it was left.
        this.typed = 0;
      } else if (event instanceof NavigationCancel) {
        if (event.code !== NavigationCancellationCode.SupersededByNewNavigation) this.typed = 0;
      }
    });
  }

  private number(): void {
    const known = (this.location.getState() as PageState)?.[pageId];
    if (known !== undefined) {
      // The way back to one that was typed before.
      this.typed = known - this.current;
      return;
    }
    const state = { [pageId]: this.current + ++this.typed };
    this.location.replaceState(this.location.path(true), '', state);
  }
}
