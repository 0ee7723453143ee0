/*
 * Lets answers to the same form collide, between two users or between the device and the screen,
 * and checks what becomes of each side. The first three tests start from `overtake`, which ends
 * with the conflict on the late user's screen, and then take one way out each. `stored` reads the
 * platform's state directly, so a test can tell that the first user's answers are still there. The
 * last two tests need one page only: one finds earlier answers in the queue, the other makes sure
 * that no conflict is reported.
 */
import type { Browser } from '@playwright/test';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { expect, test } from './test.ts';

const record = 'harbour/incidents';
const theirs = { measures: 'Removed the plank' };

test.beforeEach(({ platform }) => platform.reset());

/** An incident that waits to be closed: one supervisor has done so since another one opened it. */
async function overtake(browser: Browser, platform: RunningPlatform, baseURL?: string) {
  const { id } = platform.state.documents.list(record).find(({ _state }) => _state === 'Reported')!;
  const open = async (username: string) => {
    // A context for each user keeps their sign-ins apart, as these lie in the local storage that
    // pages of one context share.
    const page = await (await browser.newContext({ baseURL })).newPage();
    await rememberSignIn(page, platform.url, { username });
    const form = incidentScreen(page);
    await form.open(`form-data/incidents/${id}`);
    await form.measures.waitFor();
    return { page, form };
  };
  // Both have to open the incident before either closes it. The late page then still rests on the
  // state that the early one is about to replace.
  const [late, early] = [await open('admin'), await open('supervisor')];
  // A page that looks for changes by others would ask sooner on a slow machine.
  await late.page.route('**/form-data/**', (route) =>
    route.request().method() === 'HEAD' ? route.abort() : route.fallback(),
  );
  await early.form.measures.fill(theirs.measures);
  await early.form.close.click();
  const stored = () => platform.state.documents.find(record, id);
  // The click returns before the save has arrived. Without this wait the late answers could get
  // there first, and the conflict would show on the other page.
  await expect.poll(stored).toMatchObject(theirs);
  await late.form.measures.fill('Nailed the plank');
  await late.form.close.click();
  await expect(late.page.getByRole('heading', { name: 'Conflict Detected' })).toBeVisible();
  return { ...late, stored };
}

test('who comes second can go on looking at the own answers', async ({ browser, baseURL, platform }) => {
  const { page, form, stored } = await overtake(browser, platform, baseURL);
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await expect(form.measures).toHaveValue('Nailed the plank');
  await expect(form.close).toBeEnabled();
  expect(stored()).toMatchObject(theirs);
});

test('who comes second can take over what the first has written', async ({ browser, baseURL, platform }) => {
  const { page, form, stored } = await overtake(browser, platform, baseURL);
  await page.getByRole('button', { name: 'Discard Changes & Reload' }).click();
  await expect(page.getByText(theirs.measures)).toBeVisible();
  await expect(form.close).toBeHidden();
  expect(stored()).toMatchObject(theirs);
});

test('who comes second can keep the own answers on the device', async ({ browser, baseURL, platform }) => {
  const { page, stored } = await overtake(browser, platform, baseURL);
  await page.getByRole('button', { name: 'Save Locally' }).click();
  const list = storedForms(page);
  await expect(list.badge).toBeVisible();
  await list.open();
  await expect(list.rows).toHaveText([/Conflict Detected/]);
  await list.rows.getByRole('button', { name: 'Incident report' }).click();
  await expect(page.getByText('Nailed the plank')).toBeVisible();
  expect(stored()).toMatchObject(theirs);
});

test('what waits on the device is not overwritten without a question', async ({
  context,
  page,
  platform,
}) => {
  const { id } = platform.state.documents.list(record).find(({ _state }) => _state === 'Reported')!;
  const address = `form-data/incidents/${id}`;
  await rememberSignIn(page, platform.url, { username: 'supervisor' });
  const form = incidentScreen(page);
  await form.open(address);
  await form.measures.fill('Nailed the plank');
  // Without a connection the answers go to the queue on the device, which the second attempt below
  // then meets.
  await context.setOffline(true);
  await form.close.click();
  await expect(storedForms(page).badge).toBeVisible();
  await context.setOffline(false);

  await form.open(address);
  await form.measures.fill('Removed the plank');
  await form.close.click();
  await expect(page.getByText('Earlier answers of yours are still waiting on this device')).toBeVisible();
  // This discards the second answers, not the waiting ones, so it is the plank that was nailed
  // that gets uploaded in the end.
  await page.getByRole('button', { name: 'Discard Changes & Reload' }).click();
  await expect(page.getByText('Nailed the plank')).toBeVisible();
  await storedForms(page).uploadAll();
  await expect
    .poll(() => platform.state.documents.find(record, id))
    .toMatchObject({ measures: 'Nailed the plank' });
});

test("a user's own save is no conflict, however late the platform tells of it", async ({
  page,
  platform,
}) => {
  await rememberSignIn(page, platform.url);
  // Installed before the page loads, so that the timers of the application run on the clock that
  // the test moves.
  await page.clock.install();
  await page.goto('/#/n/2/site-inspection');
  const save = page.getByRole('button', { name: 'Save draft' });
  const saved = page.getByText('Form Saved');
  await save.click();
  await expect(saved).toBeVisible();
  // The first message has to be gone, or it would pass for that of the second save.
  await expect(saved).toBeHidden();

  // Holds back the answer to a question that is put before the second save, so that it is still
  // open when that save is done.
  platform.state.faults.add({ method: 'HEAD', path: 'form-data/inspections', delay: 60_000 });
  const askAgain = async () => {
    // Listening starts before the clock moves, since the request may go out while it does.
    const asked = page.waitForRequest((request) => request.method() === 'HEAD');
    await page.clock.fastForward(15_000);
    return asked;
  };
  const asked = await askAgain();
  await save.click();
  await expect(saved).toBeVisible();
  platform.state.faults.clear();
  await asked.response();
  // A second round, asked after the save, must not raise a conflict either. Both answers are
  // awaited first because a heading that has not come yet counts as hidden, too.
  await (await askAgain()).response();
  await expect(page.getByRole('heading', { name: 'Conflict Detected' })).toBeHidden();
});
