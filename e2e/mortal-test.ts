import type { Page } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { MortalBrowser } from './mortal-browser.ts';
import { test as base } from './test.ts';

/** The browsers of one test share a profile, and can die at any moment. */
export const test = base.extend<{ start: () => Promise<{ browser: MortalBrowser; page: Page }> }>({
  /** Starts a browser on the same profile each time. The one before must have ended. */
  start: async ({ baseURL }, use) => {
    const profile = await mkdtemp(join(tmpdir(), 'profile-'));
    let browser: MortalBrowser | undefined;
    await use(async () => {
      browser = await MortalBrowser.start(profile);
      return { browser, page: await browser.openPage(baseURL!) };
    });
    await browser?.kill();
    await rm(profile, { recursive: true });
  },
});
