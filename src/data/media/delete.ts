import AsyncStorage from '@react-native-async-storage/async-storage';

import { supabase } from '@/data/backend';
import { createOrder } from '@/data/in-order';

type MediaBucket = 'listing' | 'chat';

type FailedDeletion = { bucket: MediaBucket; path: string };

const QUEUE_KEY = 'brivola:pending-media-cleanup';
const PATHS_PER_CALL = 20;

const inOrder = createOrder();

const sameFile = (a: FailedDeletion, b: FailedDeletion) =>
  a.bucket === b.bucket && a.path === b.path;

async function deleteNow(bucket: MediaBucket, paths: string[]) {
  const { data, error } = await supabase.functions.invoke('delete-media', {
    body: { bucket, paths },
  });
  if (error) throw error;
  if (data?.ok !== true) throw new Error('delete-media returned no data');
}

async function readQueue(): Promise<FailedDeletion[]> {
  const queue = JSON.parse((await AsyncStorage.getItem(QUEUE_KEY)) ?? '[]');
  if (!Array.isArray(queue)) throw new Error('unreadable_cleanup_queue');
  return queue;
}

/** Changes the stored queue; one that can't be read or written stays as it is. */
const changeQueue = (change: (queue: FailedDeletion[]) => FailedDeletion[]) =>
  inOrder(async () => {
    await AsyncStorage.setItem(QUEUE_KEY, JSON.stringify(change(await readQueue())));
  }).catch(() => undefined);

const deleteLater = (failed: FailedDeletion[]) =>
  changeQueue((queue) => {
    const joined = [...queue, ...failed];
    return joined.filter((file, at) => joined.findIndex((other) => sameFile(file, other)) === at);
  });

/** Deletes stored files. What fails is tried again later, so this never fails. */
export async function deleteMediaObjects(bucket: MediaBucket, paths: string[]): Promise<void> {
  const wanted = [...new Set(paths.filter(Boolean))];
  for (let start = 0; start < wanted.length; start += PATHS_PER_CALL) {
    const some = wanted.slice(start, start + PATHS_PER_CALL);
    try {
      await deleteNow(bucket, some);
    } catch {
      await deleteLater(some.map((path) => ({ bucket, path })));
    }
  }
}

/** Tries the failed deletions again. */
export async function flushPendingMediaCleanup(): Promise<void> {
  const queue = await inOrder(readQueue).catch(() => []);
  const done: FailedDeletion[] = [];
  for (const file of queue) {
    try {
      await deleteNow(file.bucket, [file.path]);
      done.push(file);
    } catch {
      // Stays for the next time.
    }
  }
  if (queue.length === 0) return;
  await changeQueue((now) => now.filter((file) => !done.some((other) => sameFile(file, other))));
}
