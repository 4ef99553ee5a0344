import { defineConfig } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './scripts/chromium';

export default defineConfig({
  testDir: 'e2e',
  outputDir: '.local/journeys',
  workers: 3,
  fullyParallel: false,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: [['list'], ['json', { outputFile: '.local/journeys.json' }]],
  use: {
    launchOptions: { executablePath: chromiumPath(), args: CHROMIUM_OPTIONS },
    viewport: { width: 412, height: 860 },
    locale: 'es-MX',
    timezoneId: 'America/Mexico_City',
    screenshot: 'only-on-failure',
    trace: 'off',
  },
});
