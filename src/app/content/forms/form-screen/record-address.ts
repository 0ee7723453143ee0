import { Location } from '@angular/common';
import { DestroyRef, Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Params, Router } from '@angular/router';
import { answersIn } from '@app/core/address-params';
import { Subject, filter } from 'rxjs';

/** The address of a new record: with what it begins, and how it is called once it is stored. */
@Service({ autoProvided: false })
export class RecordAddress {
  /** The user has asked for another new record, and the router has kept the screen for it. */
  readonly left = new Subject<void>();

  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(Location);
  private readonly destroyRef = inject(DestroyRef);
  private begunWith = '';
  /** Of the record on the screen. */
  private own = '';
  /** The router knows only the address on which the screen opened. */
  private isReplaced = false;

  constructor() {
    const isLeft = (event: unknown) =>
      event instanceof NavigationEnd && (this.isReplaced || JSON.stringify(this.answers) !== this.begunWith);
    this.router.events.pipe(filter(isLeft), takeUntilDestroyed()).subscribe(() => this.left.next());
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

  private show(): void {
    // The router counts on the state that it has left in the history.
    this.location.replaceState(this.own, '', this.location.getState());
  }
}
