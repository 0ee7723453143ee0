import { test as base, expect } from '@playwright/test';
import { startPlatform, type RunningPlatform } from '../local-platform/platform.ts';
import { serveApp, type AppServer } from './app-server.ts';
import { connectTo } from './connect.ts';

interface Fixtures {
  /** What the page wrote to the console as an error, and what it threw. */
  faults: string[];
}

interface WorkerFixtures {
  platform: RunningPlatform;
  app: AppServer;
}

/** Each worker has a platform and an application server of its own. */
export const test = base.extend<Fixtures, WorkerFixtures>({
  platform: [
    async ({}, use) => {
      const platform = await startPlatform();
      await use(platform);
      await platform.close();
    },
    { scope: 'worker' },
  ],
  app: [
    async ({ platform }, use) => {
      const app = await serveApp({ folder: 'dist/browser', fillIn: connectTo(platform.url) });
      await use(app);
      await app.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ app }, use) => use(app.url),
  faults: async ({ page }, use) => {
    const faults: string[] = [];
    page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
    page.on('pageerror', (error) => faults.push(String(error)));
    await use(faults);
  },
});

export { expect };
