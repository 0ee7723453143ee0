import { startPlatform } from '../local-platform/platform.ts';
import { test as base } from './test.ts';

export { expect } from './test.ts';

/** Finds thousands of records on the platform. */
export const test = base.extend<object, { platform: Awaited<ReturnType<typeof startPlatform>> }>({
  platform: [
    async ({}, use) => {
      const platform = await startPlatform({ isLivedIn: true });
      await use(platform);
      await platform.close();
    },
    { scope: 'worker' },
  ],
});
