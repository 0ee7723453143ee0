import { Service, inject } from '@angular/core';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { ShellService } from '@app/core/shell/shell-service';
import { PageLife } from '@library/foundation/device/page-life';
import { Observable, merge, startWith, switchMap, tap } from 'rxjs';

const counter = 'OfflineQ';

/** Shows how many submissions wait on the device. Only the queue knows: its signals say just that something changed. */
@Service()
export class StoredFormsCounter {
  private readonly queue = inject(OfflineQueue);
  private readonly shell = inject(ShellService);

  get count(): number {
    return this.shell.getNotificationCount(counter);
  }

  /** For as long as somebody is subscribed. */
  follow(): Observable<number> {
    // Another window may have sent some before this one is shown again.
    return merge(this.queue.additions, this.queue.deletions, PageLife.shown).pipe(
      startWith(undefined),
      // A count that fails must not be the last one.
      switchMap(() => this.queue.count().catch(() => this.count)),
      tap((count) => this.shell.reset(counter, count)),
    );
  }
}
