import { defineConfig } from 'vitest/config';

/** Completes the configuration that `ng test` makes: every spec can reach a local platform of its run. */
export default defineConfig({
  test: {
    globalSetup: ['./local-platform/testing/vitest-platform.ts'],
    // Spec files share one page: a spy left behind would follow the next one.
    restoreMocks: true,
    unstubGlobals: true,
    // A busy machine takes its time; what comes in the end is right.
    expect: { poll: { timeout: 10_000 } },
    testTimeout: 30_000,
    retry: process.env['CI'] ? 1 : 0,
  },
});
