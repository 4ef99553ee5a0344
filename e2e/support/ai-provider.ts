import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

import { startPreview } from '../../scripts/preview';
import { patience } from '../../scripts/machine';

import { expect, test as base } from './test';

/** Stands in for the AI provider, behind the real server functions. It speaks when a journey says so. */
async function startProvider() {
  const waiting = { text: [] as ServerResponse[], category: [] as ServerResponse[] };
  const server = createServer({ keepAliveTimeout: 0 }, async (request, response) => {
    let body = '';
    for await (const chunk of request) body += chunk;
    waiting[JSON.parse(body).stream ? 'text' : 'category'].push(response);
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');

  async function next(kind: keyof typeof waiting) {
    await expect.poll(() => waiting[kind].length, { timeout: 30_000 }).toBeGreaterThan(0);
    return waiting[kind].shift()!;
  }

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop: () => server.close().closeAllConnections(),

    /** The next description: its first line is the title, its second the brand. */
    async nextText() {
      const response = await next('text');
      const chunk = (content: string) =>
        `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`;
      return {
        write: (content: string) => response.write(chunk(content)),
        end: (content: string) => response.end(chunk(content)),
      };
    },

    async suggest(subcategoryIds: number[], { confident = true } = {}) {
      const places = subcategoryIds.map((subcategory) => ({ subcategory, type: null }));
      const content = JSON.stringify({ places, confident });
      (await next('category')).end(JSON.stringify({ choices: [{ message: { content } }] }));
    },
  };
}

/** For journeys whose backend has an AI provider. */
export const test = base.extend<object, { ai: Awaited<ReturnType<typeof startProvider>> }>({
  ai: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads a fixture's needs from it
    async ({}, provide) => {
      const provider = await startProvider();
      await provide(provider);
      provider.stop();
    },
    { scope: 'worker' },
  ],
  preview: [
    async ({ ai }, provide) => {
      const preview = await startPreview({}, { AI_URL: ai.url });
      await provide(preview);
      await preview.stop();
    },
    { scope: 'worker', timeout: patience(600_000) },
  ],
});
