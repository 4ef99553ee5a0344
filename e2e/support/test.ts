import { test as base } from '@playwright/test';

import { startPreview, type Preview } from '../../scripts/preview';
import { patience } from '../../scripts/machine';

import { writeAsHandsDo } from './press-first';

type Workers = { withWorkbench: boolean; preview: Preview; hands: void };

/** Journeys share one web build and one backend per worker, and bring their own people. */
export const test = base.extend<object, Workers>({
  withWorkbench: [false, { scope: 'worker', option: true }],
  preview: [
    async ({ withWorkbench }, provide) => {
      const preview = await startPreview({ withWorkbench, withPolicy: true });
      await provide(preview);
      await preview.stop();
    },
    { scope: 'worker', timeout: patience(600_000) },
  ],
  hands: [
    async ({ browser }, provide) => {
      await writeAsHandsDo(browser);
      await provide();
    },
    { scope: 'worker', auto: true },
  ],
  baseURL: async ({ preview }, provide) => provide(preview.app),
});

export { expect } from '@playwright/test';
