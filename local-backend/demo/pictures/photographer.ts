import { rename, writeFile } from 'node:fs/promises';
import sharp from 'sharp';

import { takePhoto } from './photo';
import type { Recipe } from './recipe';

export type Order = { recipe: Recipe; file: string };

/** A process that takes the photos it is sent. Two at a time: one computes while the other waits. */
process.once('message', async (orders: Order[]) => {
  sharp.concurrency(1);
  sharp.cache(false);
  const work = async () => {
    for (let order = orders.shift(); order; order = orders.shift()) {
      const draft = `${order.file}.draft-${process.pid}`;
      await writeFile(draft, await takePhoto(order.recipe));
      await rename(draft, order.file);
    }
  };
  await Promise.all([work(), work()]);
  process.exit();
});
