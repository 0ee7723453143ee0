/*
 * Makes saves fail in different ways and checks that the answers stay on the screen or in the
 * queue until the platform has them. Faults are added to the platform's state just before the save
 * they shall hit. Most tests then upload the queue by hand and look at what has arrived. The full
 * disk is the exception: the browser itself is given less room.
 */
import { loginFormScreen, signOut } from './screens/sign-in.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole, findIncidents } from './incidents.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { expect, test } from './test.ts';

const title = 'Loose plank';
const answers = 'form-data/incidents';
const files = 'form-data/_files';

// The reset comes first, since the sign-in gets its token, user and projects from the platform.
test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url);
});

test('a form that the platform refuses stays to be corrected', async ({ page, platform }) => {
  const form = incidentScreen(page);
  await form.open();
  await form.fill(title);
  const body = { message: 'The form is too large' };
  platform.state.faults.add({ path: answers, status: 413, body });
  await form.report.click();
  await expect(page.getByText(/Failed to save .*: The form is too large/)).toBeVisible();
  await expect(storedForms(page).badge).toBeVisible();
  // Nobody clears the fault in between, so this attempt relies on the first one having used it up.
  await form.report.click();
  await expect(page.getByText('Form Saved')).toBeVisible();
  expectWhole(platform, title);
  await expect(storedForms(page).badge).toBeHidden();
});

for (const [failure, path, fault] of [
  ['the platform has a fault', answers, { status: 500 }],
  ['the connection breaks half-way through the photo', files, { drop: 'halfway' }],
  ['the answer of the platform gets lost', answers, { drop: 'after' }],
  [
    'a login page answers in its place',
    answers,
    { status: 200, contentType: 'text/html', body: '<h1>Hi</h1>' },
  ],
] as const) {
  test(`a form is kept and arrives later when ${failure}`, async ({ context, page, platform }) => {
    const form = incidentScreen(page);
    await form.open();
    await form.title.fill(title);
    // The photo goes with the form this way, not before it.
    await context.setOffline(true);
    await form.fill(title);
    await context.setOffline(false);
    // So many times that repeated attempts fail as well; a single fault could let the next one
    // through before the form is queued.
    platform.state.faults.add({ path, ...fault, times: 99 });
    await form.report.click();
    await expect(page.getByText('Form Stored in the queue')).toBeVisible();

    platform.state.faults.clear();
    const stored = storedForms(page);
    await stored.uploadAll();
    // A list asks for exactly as many rows as it has entries, so a form that was queued twice
    // would fail here.
    await expect(stored.rows).toHaveText([/Uploaded/]);
    expectWhole(platform, title);
  });
}

test('a full disk keeps the form on the screen, and says so', async ({
  baseURL: origin = '',
  context,
  page,
  platform,
}) => {
  const session = await context.newCDPSession(page);
  // A quota of one byte leaves no room for the photo or the answers. The command belongs to
  // Chromium's own protocol.
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 });
  const form = incidentScreen(page);
  await form.open();
  await form.choosePhoto();
  const reason = page.getByText('This device has no room left. Your answers stay here until there is some.');
  await expect(reason).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await form.answer(title);
  await form.report.click();
  await expect(reason).toBeVisible();

  // Without a size the override ends and the usual quota is back. The photo was refused before, so
  // it has to be added again.
  await session.send('Storage.overrideQuotaForOrigin', { origin });
  await form.addPhoto();
  await form.report.click();
  await expect(page.getByText('Form Saved')).toBeVisible();
  expectWhole(platform, title);
});

test('a sign-out during the upload leaves the form with its user', async ({ page, platform }) => {
  const form = incidentScreen(page);
  await form.open();
  await form.fill(title);
  // The delay keeps the upload under way while the user signs out.
  platform.state.faults.add({ path: answers, delay: 60_000, status: 500 });
  await form.report.click();
  await signOut(page);
  await expect(page.getByText('Form Stored in the queue')).toBeVisible();
  expect(findIncidents(platform, title)).toEqual([]);

  // The same user as in `rememberSignIn`, whose default is `inspector`, so the waiting form has to
  // show up again.
  await loginFormScreen(page).signIn('inspector');
  const stored = storedForms(page);
  await expect(stored.badge).toBeVisible();
  await stored.uploadAll();
  await expect(stored.rows).toHaveText([/Uploaded/]);
  expectWhole(platform, title);
});
