import { mkdirSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import sharp from 'sharp';

import { hashPassword } from '../auth/passwords';
import { createUser } from '../auth/users';
import { openPreparedDatabase } from '../snapshot';
import { backToNow, hoursAgo, travelTo } from './clock';
import { openTaxonomy, placesNamed, publish } from './listings';
import { readPeople } from './people';
import { Chance } from './pictures/random';
import { openStudio } from './studio';
import { DEMO_USERS } from './users';
import { actAs } from './world';

const DAY = 24;

/** Fills a folder with a dump of the demo database and the photos that it names. */
async function build(folder: string) {
  sharp.concurrency(1);
  travelTo(hoursAgo(120 * DAY));
  mkdirSync(folder, { recursive: true });
  const db = await openPreparedDatabase();
  const studio = openStudio(join(folder, 'files'));
  const passwordHash = await hashPassword(DEMO_USERS[0].password);
  const kindOf = await openTaxonomy(db);
  const { rows: cities } = await db.query<{ id: number; name: string }>(
    'select id, name from public.cities order by population',
  );
  const cityIds = new Map(cities.map(({ id, name }) => [name, id]));

  const events: { at: number; run: () => Promise<unknown> }[] = [];
  for (const person of readPeople()) {
    const email = `${person.username.split('_')[0]}@brivola.test`;
    const user = await db.transaction((tx) =>
      createUser(tx, { contact: { email }, passwordHash, isConfirmed: true }),
    );
    const seller = actAs(db, user.id);
    const cityId = cityIds.get(person.city);
    if (!cityId) throw new Error(`No city is called ${person.city}`);
    await seller.rows(
      `update public.profiles set username = $1, display_name = $2, bio = $3, city_id = $4 where id = $5`,
      [person.username, person.name, person.bio, cityId, user.id],
    );
    const places = placesNamed(person.places, person.city);
    for (const listing of person.listings) {
      const at = hoursAgo(0.2 + 50 * DAY * new Chance(listing.title).next() ** 2);
      const kind = kindOf(listing);
      const run = () =>
        publish({ seller, username: person.username, cityId, places, listing, studio, kind });
      events.push({ at, run });
    }
  }
  for (const { at, run } of events.sort((one, other) => one.at - other.at)) {
    travelTo(at);
    await run();
  }
  const photos = await studio.finish();
  await db.query(
    `insert into storage.objects (id, bucket_id, name, metadata)
     select id, bucket, path, jsonb_build_object(
       'mimetype', 'image/jpeg', 'size', size, 'cacheControl', 'public, max-age=31536000, immutable')
     from jsonb_to_recordset($1) as photo (id uuid, bucket text, path text, size int)`,
    [photos],
  );
  backToNow();
  const dump = await db.dumpDataDir('none');
  await writeFile(join(folder, 'database.tar'), new Uint8Array(await dump.arrayBuffer()));
  await db.close();
}

build(process.argv[2]!).catch((error) => {
  console.error(error);
  process.exit(1);
});
