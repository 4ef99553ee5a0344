import { test as base } from '@playwright/test';

import { startPreview, type Preview } from '../../scripts/preview';

/** Journeys share one web build and one backend per worker, and bring their own people. */
export const test = base.extend<object, { preview: Preview }>({
  preview: [
    // Playwright reads the names of the fixtures from this pattern.
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const preview = await startPreview();
      await use(preview);
      await preview.stop();
    },
    { scope: 'worker', timeout: 120_000 },
  ],
  baseURL: async ({ preview }, use) => use(preview.app),
});

export { expect } from '@playwright/test';
