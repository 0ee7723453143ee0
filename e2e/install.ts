import { expect, type Page } from '@playwright/test';
import { rememberSignIn } from './earlier-visit.ts';

/** Leaves the project "ferry" on the device and the application, with every screen, in the browser. */
export async function install(page: Page, platformUrl: string): Promise<void> {
  await rememberSignIn(page, platformUrl, { username: 'contractor', project: 'ferry' });
  await page.goto('/');
  // A busy machine takes its time.
  const timeout = 90_000;
  await page.getByRole('banner').waitFor({ timeout });
  const isKept = async () => !!(await navigator.serviceWorker.getRegistration())?.active;
  await expect.poll(() => page.evaluate(isKept), { timeout }).toBe(true);
}
