/*
 * Lists the user's stays and keeps the list in step with the offline queue. Each load, whether at
 * the start, after a queue event or on retry, runs through update, which fills the signals that
 * the template reads. Only the first load may lead on to the form for a new sign-in.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink, RouterOutlet } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { MasterDetail } from '@app/core/master-detail';
import { newSegment } from '@app/core/route-segments';
import { dateText, dateTimeText, timeText } from '@library/display/texts/date-texts';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { LatestTask } from '@library/foundation/latest-task';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { Panel } from '@library/kit/panel/panel';
import { TranslatePipe } from '@ngx-translate/core';
import { KnRequestError, ensureKnRequestError, isAbortError } from '@sdk';
import { merge } from 'rxjs';
import { KeptPlace } from '../../kept-place';
import { ContentSkeleton } from '../../node/content-skeleton/content-skeleton';
import { OfflineQueue } from '../../queue/offline-queue';
import { SignInEntry, isOpen, toSignInEntry } from '../sign-in-entry';
import { SignInRecords } from '../sign-in-records';

/** Where the user is signed in, and has been. A sign-in that is opened covers it. */
@Component({
  selector: 'kv-sign-in-history',
  imports: [
    ContentSkeleton,
    Icon,
    KeptPlace,
    MasterDetail,
    Message,
    Panel,
    RouterLink,
    RouterOutlet,
    TranslatePipe,
  ],
  templateUrl: './sign-in-history.html',
  styleUrls: ['../../cards.css', '../../detail-over-list.css', './sign-in-history.css'],
})
export class SignInHistory implements OnInit {
  readonly title = input('');

  private readonly signIns = inject(SignInRecords);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly text = injectText();
  private readonly latest = new LatestTask();
  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };

  /** The newest first. */
  readonly history = signal<SignInEntry[]>([]);
  /**
   * A refused sign-in is passed over even if it is newer, so an older open stay that the platform
   * knows can still be ended.
   */
  readonly activeSignIn = computed(() => this.history().find((entry) => isOpen(entry) && !entry.isRefused));
  readonly busy = signal(true);
  readonly error = signal<KnRequestError | undefined>(undefined);
  protected readonly retry = () => void this.update();

  constructor() {
    const { additions, deletions } = inject(OfflineQueue);
    // Every save goes through the queue, also one that arrives at once.
    merge(additions, deletions)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.update());
  }

  ngOnInit(): void {
    void this.update(true);
  }

  /** Who comes first and is signed in nowhere goes straight to the form. */
  async update(first = false): Promise<void> {
    // What is known stays while news are asked for.
    this.busy.set(!this.history().length);
    // A platform failure does not throw: load returns it beside the records it still has, so the
    // list and the error can show together. The catch is for other failures, and it leaves the
    // list as it was.
    try {
      const { records, refused, error } = await this.latest.run(() => this.signIns.load());
      this.history.set(records.map((record) => toSignInEntry(record, refused.has(record.id ?? ''))));
      this.error.set(error);
    } catch (failure) {
      // A later one has taken its place.
      if (isAbortError(failure)) return;
      this.error.set(ensureKnRequestError(failure));
    }
    // Not in a finally block: a run that was overtaken returns above and leaves the busy state to
    // the later one.
    this.busy.set(false);
    // Refused entries count as open here, unlike in activeSignIn, so a user with one sees it
    // instead of landing on an empty form.
    const isNowhere = !this.history().some((entry) => isOpen(entry));
    // After an error an open stay may be missing from the list, and a child route means that a
    // sign-in is already open.
    if (first && !this.error() && isNowhere && !this.route.firstChild) this.signIn();
  }

  signIn(): void {
    // The object after the segment becomes its matrix parameters, so those of this address travel
    // on to the new form.
    void this.router.navigate([newSegment, this.route.snapshot.params], { relativeTo: this.route });
  }

  /**
   * A stay from 23:50 to 00:10 gives two full date texts. One from 08:00 to 17:00 gives the date
   * and then the span of times, with the pending message in place of a missing end. A refusal
   * comes first, whatever the times are.
   */
  protected describeStay({ signIn = '', signOut, multiday, isRefused }: SignInEntry): string[] {
    if (isRefused) return [dateTimeText(signIn), this.text(VeldraTK.SignInRefusedMessage)];
    if (signOut && multiday) return [signIn, signOut].map((time) => dateTimeText(time));
    const pending = this.text(VeldraTK.SignInSignOutPendingMessage);
    return [dateText(signIn), `${timeText(signIn)} - ${signOut ? timeText(signOut) : pending}`];
  }

  protected readonly dateTimeText = dateTimeText;
}
