/*
 * Plays a queue whose signals carry no number and checks that the counter reads the count anew
 * after each of them.
 */
import { TestBed } from '@angular/core/testing';
import { OfflineQueue } from '@app/content/queue/offline-queue';
import { startCore } from '@app/core/testing/start-core';
import { Subject } from 'rxjs';
import { StoredFormsCounter } from './stored-forms-counter';

it('shows what the queue counts, however many changes a signal stands for', async () => {
  let waiting = 3;
  const queue = {
    additions: new Subject<void>(),
    deletions: new Subject<void>(),
    count: async () => waiting,
  };
  startCore({ providers: [{ provide: OfflineQueue, useValue: queue }] });
  const counter = TestBed.inject(StoredFormsCounter);
  const following = counter.follow().subscribe();
  await expect.poll(() => counter.count).toBe(3);
  // Only the next count fails. The 3 that is shown stays, and the subscription lives on for the
  // deletion that follows.
  const counting = vi.spyOn(queue, 'count').mockRejectedValueOnce(new Error('Disk'));
  queue.additions.next();
  // The failing count has to be used up first, or the deletion would meet it instead.
  await expect.poll(() => counting.mock.calls.length).toBe(1);
  waiting = 0;
  queue.deletions.next();
  await expect.poll(() => counter.count).toBe(0);
  waiting = 2;
  // The queue signals nothing here; being shown again is enough.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => counter.count).toBe(2);
  following.unsubscribe();
});
