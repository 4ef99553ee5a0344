import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import { transformFileSync } from '@babel/core';
import type { LoggerEvent } from 'babel-plugin-react-compiler';

// Cards and grids have no hand-written memos, and the compiler passes over what it can't read in silence.
test('the React compiler takes every component and hook', () => {
  const outcomes: string[] = [];
  const logEvent = (file: string, event: LoggerEvent) =>
    outcomes.push(event.kind === 'CompileSuccess' ? `${event.fnName}` : `Left out in ${file}`);

  for (const name of readdirSync(__dirname, { recursive: true, encoding: 'utf8' })) {
    if (!/\.tsx?$/.test(name) || /test/.test(name)) continue;
    const file = join(__dirname, name);
    // Only these can hold a component or a hook.
    if (!name.endsWith('x') && !/\buse[A-Z]/.test(readFileSync(file, 'utf8'))) continue;
    transformFileSync(file, {
      configFile: false,
      code: false,
      parserOpts: { plugins: ['typescript', 'jsx'] },
      plugins: [['babel-plugin-react-compiler', { logger: { logEvent } }]],
    });
  }
  expect(outcomes.filter((outcome) => outcome.startsWith('Left out'))).toEqual([]);
  expect(outcomes).toEqual(expect.arrayContaining(['ListingCard', 'ListingGrid']));
});
