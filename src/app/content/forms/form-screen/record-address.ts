import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivatedRoute,
  Event,
  NavigationEnd,
  NavigationSkipped,
  NavigationStart,
  Params,
  Router,
} from '@angular/router';
import { answersIn } from '@app/core/address-params';
import { PageHistory } from '@app/core/page-history';
import { Subject } from 'rxjs';

/** The address of a new record: with what it begins, and how it is called once it is stored. */
@Service({ autoProvided: false })
export class RecordAddress {
  /** The user has asked for another new record, and the router has kept the screen for it. */
  readonly left = new Subject<void>();

  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly history = inject(PageHistory);
  private readonly destroyRef = inject(DestroyRef);
  private begunWith = '';
  /** Of the record on the screen. */
  private own = '';
  /** The router knows only the address on which the screen opened. */
  private isReplaced = false;
  /** The one whose address is replaced. */
  private page?: number;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => this.follow(event));
  }

  get answers(): Params {
    return answersIn(this.route.snapshot);
  }

  /** The record on the screen is the one that the router's address asks for. */
  begin(): void {
    this.begunWith = JSON.stringify(this.answers);
    this.own = this.router.url;
    if (this.isReplaced) this.show();
    this.isReplaced = false;
  }

  /** Names a record that has just been stored for the first time, without opening it anew. */
  replace(commands: unknown[], relativeTo?: ActivatedRoute): void {
    this.own = this.router.createUrlTree(commands, { relativeTo }).toString();
    this.keep();
  }

  /** The user stays with the record on the screen. */
  keep(): void {
    if (this.destroyRef.destroyed) return;
    this.isReplaced = true;
    this.show();
  }

  private follow(event: Event): void {
    if (event instanceof NavigationStart) {
      // Whoever does not leave after all is led back to an address that the router would open.
      const isReturn = this.isReplaced && this.history.target === this.page;
      if (isReturn && event.url === this.own) this.router.currentNavigation()?.abort();
    } else if (event instanceof NavigationEnd || event instanceof NavigationSkipped) {
      const isKnown = this.history.page !== undefined;
      if (this.router.url === this.own) this.isReplaced = false;
      // The way back has closed the question, and leads here again.
      else if (this.isReplaced && isKnown && event instanceof NavigationSkipped) this.keep();
      else if (this.isReplaced || JSON.stringify(this.answers) !== this.begunWith) this.left.next();
    }
  }

  private show(): void {
    this.page = this.history.page;
    this.history.rename(this.own);
  }
}
