import type { Page } from '@playwright/test';
import { startPlatform, type RunningPlatform } from '../local-platform/platform.ts';
import { deployedWith } from './deployed-with.ts';
import {
  loginFormScreen,
  loginScreen,
  selectProjectScreen,
  signOut,
  tenantSelectorScreen,
} from './screens/sign-in.ts';
import { expect, test } from './test.ts';

/** Each company has a platform of its own, and is called by the number of its port. */
test.use(
  deployedWith(({ korvane }) => {
    delete korvane['tenant'];
    korvane['baseUrl'] = 'http://localhost:{{tenant}}';
  }),
);

const companyOf = ({ url }: RunningPlatform) => new URL(url).port;

/** The menu's root names the start page. */
function publish({ state }: RunningPlatform, name: string): void {
  const publications = state.publications.find(({ id }) => id === 'ferry')!;
  const { structure } = publications.latest().project;
  publications.publish({ structure: { ...structure!, name } });
}

async function enter(page: Page, company: RunningPlatform, username: string): Promise<void> {
  const selector = tenantSelectorScreen(page);
  await page.goto('/#/login/tenant');
  await selector.company.fill(companyOf(company));
  await selector.next.click();
  await loginScreen(page).withUsername.click();
  await loginFormScreen(page).signIn(username);
  const projects = selectProjectScreen(page);
  await projects.project.selectOption('Ferry Terminal');
  await projects.go.click();
}

const expectTitle = (page: Page, title: string) =>
  expect(page.getByRole('banner').getByRole('heading')).toHaveText(title);

test.beforeEach(({ platform }) => platform.reset());

test('users, companies and windows on one device each see their own content, before and after an update', async ({
  page,
  platform: north,
}) => {
  test.slow();
  north.reset();
  north.state.user('inspector')!.roles.push('Contractor');
  const south = await startPlatform();
  publish(south, 'South 1');
  publish(north, 'North 1');
  await enter(page, south, 'contractor');
  await expectTitle(page, 'South 1');
  await signOut(page);
  await enter(page, north, 'contractor');
  await expectTitle(page, 'North 1');

  // Another window brings the next version, and this one goes on.
  publish(north, 'North 2');
  const other = await page.context().newPage();
  // A busy machine takes longer than anybody is kept waiting: the next entry shows it.
  await expect(async () => {
    await other.goto('/');
    await other.reload();
    await expect(other.getByRole('banner')).toContainText('North 2', { timeout: 6000 });
  }).toPass();
  await page.getByRole('link', { name: 'Open the handbook' }).click();
  await expectTitle(page, 'Site handbook');
  await other.close();
  await signOut(page);

  publish(north, 'North 3');
  await enter(page, north, 'inspector');
  await expectTitle(page, 'North 3');
  await signOut(page);
  // Nothing new comes now: everybody has what was theirs.
  const busy = { path: '/versions/latest', status: 503, times: 99 };
  for (const { state } of [north, south]) state.faults.add(busy);
  await enter(page, north, 'contractor');
  await expectTitle(page, 'North 2');
  await signOut(page);
  await enter(page, south, 'contractor');
  await expectTitle(page, 'South 1');
  await south.close();
});
