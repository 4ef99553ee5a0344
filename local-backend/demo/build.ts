import { join } from 'node:path';

import { openPreparedDatabase, saveSnapshot } from '../snapshot';
import { noteLastMoment } from './catch-up';
import { planBrowsing } from './life/browsing';
import { planDealing } from './life/dealing';
import { planJoining } from './life/joining';
import { planModerating } from './life/moderating';
import { planSelling } from './life/selling';
import { openStudio } from './studio';
import { openTimeline } from './timeline';
import { openWorld } from './world';

/**
 * Fills a folder with a dump of the demo database and the photos that it names. The people do
 * everything themselves, with their own rights and through the procedures that the app calls.
 */
async function build(folder: string) {
  const studio = await openStudio();
  const timeline = openTimeline();
  const db = await openPreparedDatabase();
  const world = await openWorld(db, timeline, studio);
  for (const plan of [planJoining, planSelling, planBrowsing, planDealing, planModerating]) {
    plan(world);
  }
  await Promise.all([studio.takePhotos(), timeline.play()]);
  await studio.store(db, join(folder, 'files'));
  await noteLastMoment(db);
  await db.exec('truncate private.push_outbox');
  await db.exec('vacuum analyze');
  await db.exec('checkpoint');
  await saveSnapshot(db, join(folder, 'database.tar'));
}

build(process.argv[2]!).catch((error) => {
  console.error(error);
  process.exit(1);
});
