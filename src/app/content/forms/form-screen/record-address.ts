import { Location } from '@angular/common';
import { Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { Subject, filter } from 'rxjs';

/** Lets the address name a record that has just been stored for the first time, without opening it anew. */
@Service({ autoProvided: false })
export class RecordAddress {
  /** The user has asked for another new record, and the router has kept the screen for it. */
  readonly left = new Subject<void>();

  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private isReplaced = false;

  constructor() {
    const isOver = (event: unknown) => event instanceof NavigationEnd && this.isReplaced;
    this.router.events.pipe(filter(isOver), takeUntilDestroyed()).subscribe(() => {
      this.isReplaced = false;
      this.left.next();
    });
  }

  replace(commands: unknown[], relativeTo?: ActivatedRoute): void {
    const url = this.router.createUrlTree(commands, { relativeTo }).toString();
    // The router counts on the state that it has left in the history.
    this.location.replaceState(url, '', this.location.getState());
    this.isReplaced = true;
  }
}
