import { defineConfig } from '@playwright/test';

export default defineConfig({
  testDir: '.',
  testMatch: '*.spec.ts',
  outputDir: '../test-results',
  fullyParallel: true,
  workers: 4,
  // A busy machine takes its time.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  forbidOnly: !!process.env['CI'],
  // A second try tells a busy machine from a fault; the report names what needed one.
  retries: process.env['CI'] ? 1 : 0,
  reporter: [['list']],
  use: {
    launchOptions: { executablePath: process.env['CHROME_BIN'] },
    trace: 'retain-on-failure',
    // It would answer in place of the tests' own routes; those without a network allow it.
    serviceWorkers: 'block',
  },
});
