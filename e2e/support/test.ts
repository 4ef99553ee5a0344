import { test as base } from '@playwright/test';

import { startPreview, type Preview } from '../../scripts/preview';

/** Journeys share one web build and one backend per worker, and bring their own people. */
export const test = base.extend<object, { withWorkbench: boolean; preview: Preview }>({
  withWorkbench: [false, { scope: 'worker', option: true }],
  preview: [
    async ({ withWorkbench }, provide) => {
      const preview = await startPreview({ withWorkbench });
      await provide(preview);
      await preview.stop();
    },
    { scope: 'worker', timeout: 600_000 },
  ],
  baseURL: async ({ preview }, provide) => provide(preview.app),
});

export { expect } from '@playwright/test';
