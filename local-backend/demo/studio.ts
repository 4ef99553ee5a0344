import type { PGlite } from '@electric-sql/pglite';
import { fork } from 'node:child_process';
import { createHash, randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { link, mkdir, stat } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';

import { buildOnce, sourcesIn } from '../build-once';
import type { Bucket } from '../storage/objects';
import type { Order } from './pictures/photographer';
import type { Recipe } from './pictures/recipe';
import { SHAPES } from './pictures/recipe';

/** Each one loads all icons, which takes a second and half a gigabyte. */
const MAX_PHOTOGRAPHERS = 4;
const MIN_ORDERS_EACH = 50;

/**
 * Takes the photos while the database fills. They are the slow part, so they are kept by their
 * recipes and outlive changes of the schema and of the texts.
 */
export async function openStudio() {
  const archive = await buildOnce('photos', sourcesIn('local-backend/demo/pictures'), mkdir);
  const orders: Order[] = [];
  const uploads: { bucket: Bucket; path: string; file: string }[] = [];

  return {
    /** Plans a photo. Its upload gives a new path in a folder; the file follows at the end. */
    order(recipe: Recipe) {
      const file = join(archive, createHash('sha1').update(JSON.stringify(recipe)).digest('hex'));
      orders.push({ recipe, file });
      const [width, height] = SHAPES[recipe.shape];
      return (folder: string, bucket: Bucket = 'listing-photos') => {
        const path = `${folder}/${randomUUID()}.jpg`;
        uploads.push({ bucket, path, file });
        return { storage_path: path, width, height };
      };
    },

    takePhotos: () => hire(orders.filter(({ file }) => !existsSync(file))),

    /** Puts what was uploaded where the storage service looks for it. */
    async store(db: PGlite, folder: string) {
      await mkdir(folder, { recursive: true });
      const objects = uploads.map(async ({ bucket, path, file }) => {
        const id = randomUUID();
        await link(file, join(folder, id));
        return { id, bucket, path, size: (await stat(file)).size };
      });
      await db.query(
        `insert into storage.objects (id, bucket_id, name, metadata)
         select id, bucket, path, jsonb_build_object(
           'mimetype', 'image/jpeg', 'size', size, 'cacheControl', 'public, max-age=31536000, immutable')
         from jsonb_to_recordset($1) as photo (id uuid, bucket text, path text, size int)`,
        [await Promise.all(objects)],
      );
    },
  };
}

export type Studio = Awaited<ReturnType<typeof openStudio>>;

async function hire(orders: Order[]) {
  // Photos of one place follow each other, so that its backdrop is drawn once.
  const placeOf = ({ recipe: { spot } }: Order) => `${spot.home} ${spot.scene}`;
  orders.sort((one, other) => placeOf(one).localeCompare(placeOf(other)));
  const count = Math.min(MAX_PHOTOGRAPHERS, availableParallelism());
  const share = Math.max(Math.ceil(orders.length / count), MIN_ORDERS_EACH);
  const shifts = Array.from({ length: Math.ceil(orders.length / share) }, async (_, index) => {
    const photographer = fork(join(__dirname, 'pictures/photographer.ts'));
    photographer.send(orders.slice(index * share, (index + 1) * share));
    const [code] = await once(photographer, 'exit');
    if (code !== 0) throw new Error('The photos could not be taken.');
  });
  await Promise.all(shifts);
}
