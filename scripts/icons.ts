import fs from 'node:fs';

import { sourcesIn } from '../local-backend/build-once';

import { fail } from './processes';

type SubsetFont = (font: Buffer, text: string, options: object) => Promise<Buffer>;

const VENDOR = 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons';
const FONT = 'assets/fonts/Icons.ttf';
const GLYPHS = 'src/ui/controls/icon-glyphs.json';

/** Interests get their icons from the database. */
const SEED = 'supabase/seed.sql';

/** Cuts the icon font down to the names that stand in quotes anywhere in the app. */
async function cutIconFont() {
  // eslint-disable-next-line @typescript-eslint/no-require-imports -- the package has no types
  const subsetFont: SubsetFont = require('subset-font');
  const offered: Record<string, number> = JSON.parse(
    fs.readFileSync(`${VENDOR}/glyphmaps/Ionicons.json`, 'utf8'),
  );
  const files = [SEED, ...sourcesIn('src').filter((file) => /\.tsx?$/.test(file))];
  const quoted = new Set(
    files.flatMap((file) => fs.readFileSync(file, 'utf8').match(/(?<=['"])[\w-]+(?=['"])/g) ?? []),
  );
  const used = Object.entries(offered).filter(([name]) => quoted.has(name));

  const font = await subsetFont(
    fs.readFileSync(`${VENDOR}/Fonts/Ionicons.ttf`),
    String.fromCodePoint(...used.map(([, code]) => code)),
    { noLayoutClosure: true },
  );
  fs.writeFileSync(FONT, font);
  fs.writeFileSync(GLYPHS, `${JSON.stringify(Object.fromEntries(used), null, 2)}\n`);
  console.log(`${used.length} icons in ${Math.round(font.length / 1024)} KB`);
}

cutIconFont().catch(fail);
