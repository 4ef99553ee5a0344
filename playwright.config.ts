import { defineConfig } from '@playwright/test';

import { CHROMIUM_OPTIONS, chromiumPath } from './scripts/chromium';
import { patience, sideBySide } from './scripts/machine';

export default defineConfig({
  testDir: 'e2e',
  outputDir: '.local/journeys',
  workers: sideBySide(4, 2),
  fullyParallel: false,
  // `npm test` names the journeys that needed their second try.
  retries: process.env.CI ? 1 : 0,
  timeout: patience(180_000),
  expect: { timeout: patience(10_000) },
  reporter: 'list',
  use: {
    launchOptions: { executablePath: chromiumPath(), args: CHROMIUM_OPTIONS },
    viewport: { width: 412, height: 860 },
    locale: 'es-MX',
    timezoneId: 'America/Mexico_City',
    screenshot: 'only-on-failure',
    trace: 'off',
  },
});
