/*
 * Weighs the work a page does for 50 stored forms against that for 500, so that the limits are
 * ratios and not times. Forms are written straight into the application's IndexedDB, then the list
 * is opened and scrolled while the browser's own counter of work is read. The queue grows from
 * step to step, so the number handed to a look must be the sum of all that was put in before.
 */
import type { Page } from '@playwright/test';
import { siteInspection } from '../local-platform/content/harbour/site-inspection.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { storedForms } from './screens/forms.ts';
import { expect, test } from './test.ts';

/** Puts submissions into the queue of the signed-in user as if they had been filled in without a network. */
async function fillQueue(page: Page, count: number): Promise<void> {
  await page.evaluate(
    async ({ form, count }) => {
      // Stands inside the callback because that runs in the page, where nothing of this module can
      // be reached but the argument.
      const settled = <T>(request: IDBRequest<T>) =>
        new Promise<T>((resolve, reject) => {
          request.onsuccess = () => resolve(request.result);
          request.onerror = () => reject(request.error);
        });
      // The database must exist by now, which is why the list is opened once beforehand: with no
      // match the destructuring throws.
      const [{ name = '' }] = await indexedDB
        .databases()
        .then((all) => all.filter(({ name }) => name?.startsWith('KnOffline')));
      const database = await settled(indexedDB.open(name));
      const transaction = database.transaction(['FormData', 'FormMeta'], 'readwrite');
      for (let index = 0; index < count; index++) {
        const id = crypto.randomUUID();
        const record = {
          id,
          remark: 'All is well. '.repeat(50),
          _state: 'Submitted',
          _history: [{ state: 'Start', action: 'Submit' }],
        };
        // Minutes beyond 59 run over into hours, so index 449 gives 07:29. A second call begins at
        // midnight again and repeats the times of the first; the random ids alone keep the records
        // apart.
        const storedAt = new Date(2026, 0, 1, 0, index);
        const info = {
          id,
          projectId: 'harbour',
          preview: false,
          bucket: form.bucket,
          storedAt,
          form,
          state: 'Submitted',
          status: 'Pending',
          size: 900,
        };
        // Both stores take the same key, which ties the content of a form to its description.
        transaction.objectStore('FormData').put(record, id);
        transaction.objectStore('FormMeta').put(info, id);
      }
      await new Promise((resolve) => (transaction.oncomplete = resolve));
      database.close();
    },
    { form: siteInspection, count },
  );
}

/** How long the page has worked, in milliseconds; other programs on the machine do not count. */
async function measureWork(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    // The metric counts seconds and only grows, so callers subtract one reading from another.
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  };
}

/** The work of opening the stored forms, and that of each frame in which they are scrolled to their end. */
async function lookThrough(page: Page, count: number): Promise<{ opening: number; frame: number }> {
  const stored = storedForms(page);
  await page.goto('/#/error');
  // Rows of an earlier look must be gone, or the count below could be met before the list opens
  // anew.
  await expect(stored.rows).toHaveCount(0);
  const work = await measureWork(page);
  const start = await work();
  await stored.open();
  await expect(stored.rows).toHaveCount(count);
  const opened = await work();
  const frames = await page.evaluate(async () => {
    const panel = document.querySelector('kv-offline-forms-list .kn-scrolls')!;
    let frames = 0;
    // The 1 allows for fractions of a pixel at the end. A panel of 800 pixels with 2000 of content
    // takes three frames: 400, 800, 1200.
    for (; panel.scrollTop + panel.clientHeight < panel.scrollHeight - 1; frames++) {
      panel.scrollTop += 400;
      await new Promise((resolve) => requestAnimationFrame(resolve));
    }
    return frames;
  });
  // Needs a list longer than its panel, as otherwise there are no frames to divide by.
  return { opening: opened - start, frame: ((await work()) - opened) / frames };
}

test.beforeEach(({ platform }) => platform.reset());

test('a list of 500 stored forms opens at once and scrolls as smoothly as a short one', async ({
  page,
  platform,
}) => {
  await rememberSignIn(page, platform.url);
  await storedForms(page).open();
  await expect(page.getByText('No Results')).toBeVisible();
  await fillQueue(page, 50);
  const short = await lookThrough(page, 50);
  await fillQueue(page, 450);
  const long = await lookThrough(page, 500);
  // How fast the machine is, and what else it does, is in both.
  expect(long.opening).toBeLessThan(short.opening * 15);
  // Ten times the forms may cost less than eight times the work: 2 ms a frame would allow anything
  // below 16.
  expect(long.frame).toBeLessThan(short.frame * 8);
});
