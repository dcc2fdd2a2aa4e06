import { defineConfig } from 'vitest/config';

const browser = { globalSetup: 'tools/browser-setup.ts', testTimeout: 120_000, hookTimeout: 120_000, maxWorkers: 3, retry: 1 };
const faults = 'src/faults.browser.test.ts';

export default defineConfig({
  test: {
    projects: [
      {
        test: { name: 'unit', include: ['{src,local,tools,assets}/**/*.test.ts'], exclude: ['**/*.browser.test.ts'], testTimeout: 30_000 },
      },
      { test: { ...browser, name: 'browser', include: ['{src,local}/**/*.browser.test.ts'], exclude: [faults] } },
      // They make trouble for everybody on the server, so they run alone, when asked for: `npm test faults`.
      { test: { ...browser, name: 'faults', include: [faults] } },
    ],
  },
});
