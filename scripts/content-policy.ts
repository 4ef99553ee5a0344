import { createHash } from 'node:crypto';
import fs from 'node:fs';

const [, POLICY] = fs
  .readFileSync('docs/going-online.md', 'utf8')
  .match(/```text\nContent-Security-Policy: ([^`]+)```/)!;

const sha256 = (text: string) => createHash('sha256').update(text).digest('base64');

/** What going-online.md tells to send with the page; here one backend stands for every service. */
export function contentPolicy(page: string, backend: string) {
  const [, script = ''] = page.match(/<script>(.*?)<\/script>/s) ?? [];
  return POLICY!
    .replace(/'sha256-[^']+'/, `'sha256-${sha256(script)}'`)
    .replace(/wss:\S+?(?=[;\s])/g, backend.replace('http', 'ws'))
    .replace(/https:\S+?(?=[;\s])/g, backend)
    .replace(/\s+/g, ' ');
}
