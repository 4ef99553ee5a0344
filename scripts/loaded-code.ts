import { gzipSync } from 'node:zlib';

import type { Page } from '@playwright/test';

/** How much more than its modules, each counted once, a purchase may download. */
export const MOST_REPEATED = 1.15;

export const gzippedKb = (code: string) => gzipSync(code).length / 1024;

/** Starts to note the scripts that a page fetches; the answer tells those that have come so far. */
export function watchScripts(page: Page) {
  const scripts = new Map<string, Promise<{ name: string; code: string }>>();
  page.on('requestfinished', (request) => {
    const name = new URL(request.url()).pathname.split('/').pop()!;
    if (!name.endsWith('.js') || scripts.has(name)) return;
    // A page that is left takes its answers with it, so each is fetched anew.
    const code = fetch(request.url()).then((answer) => answer.text());
    scripts.set(
      name,
      code.then((code) => ({ name, code })),
    );
  });
  return () => Promise.all(scripts.values());
}

/** What the scripts weigh on the wire, and what they would as one file that holds no module twice. */
export function weigh(scripts: { code: string }[]) {
  // A release has each module on a line of its own.
  const modules = new Set(scripts.flatMap(({ code }) => code.split('\n')));
  const loadedKb = scripts.reduce((sum, { code }) => sum + gzippedKb(code), 0);
  return { loadedKb, repeated: loadedKb / gzippedKb([...modules].join('\n')) };
}
