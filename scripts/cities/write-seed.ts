import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { cityRows } from './rows';

const SEED = join(__dirname, '../../supabase/seed.sql');
const CITY_VALUES = /(?<=insert into public\.cities .* values\n)[^]*?(?=\non conflict)/;

const quoted = (text: string) => `'${text.replaceAll("'", "''")}'`;
const degrees = (value: number) => Number(value.toFixed(5));

const values = cityRows().map(
  ({ id, name, state, population, lat, lng }) =>
    `  (${id}, ${quoted(name)}, ${quoted(state)}, ${population}, ${degrees(lat)}, ${degrees(lng)})`,
);

writeFileSync(SEED, readFileSync(SEED, 'utf8').replace(CITY_VALUES, values.join(',\n')));
console.log(`Wrote ${values.length} cities.`);
