import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** The text files of a folder, cut at empty lines: each block is a line of fields and more lines. */
export function readBlocks(name: string) {
  const folder = join(__dirname, name);
  return readdirSync(folder)
    .sort()
    .flatMap((file) =>
      readFileSync(join(folder, file), 'utf8')
        .trim()
        .split(/(?:\r?\n){2,}/),
    )
    .map((block) => {
      const [head = '', ...lines] = block.split(/\r?\n/);
      return { fields: head.split(' | '), lines };
    });
}
