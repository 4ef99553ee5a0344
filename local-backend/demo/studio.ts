import { randomUUID } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';

import type { Bucket } from '../storage/objects';

type Order = { bucket: Bucket; path: string; take: () => Promise<Buffer> };

type StoredPhoto = { id: string; bucket: Bucket; path: string; size: number };

/** Takes photos while the database fills, a few at a time. */
export function openStudio(folder: string) {
  mkdirSync(folder, { recursive: true });
  const waiting: Order[] = [];
  const stored: StoredPhoto[] = [];
  const workers = new Set<Promise<void>>();

  async function work() {
    for (let order = waiting.shift(); order; order = waiting.shift()) {
      const bytes = await order.take();
      const id = randomUUID();
      await writeFile(join(folder, id), bytes);
      stored.push({ id, bucket: order.bucket, path: order.path, size: bytes.length });
    }
  }

  return {
    order(bucket: Bucket, path: string, take: () => Promise<Buffer>) {
      waiting.push({ bucket, path, take });
      if (workers.size >= availableParallelism() + 2) return;
      const worker = work().finally(() => workers.delete(worker));
      workers.add(worker);
    },
    async finish() {
      while (workers.size > 0) await Promise.all(workers);
      return stored;
    },
  };
}

export type Studio = ReturnType<typeof openStudio>;
