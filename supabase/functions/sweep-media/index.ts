import type { Bucket } from '../_shared/backend.ts';
import { callProcedure, deleteObjects } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';

const BATCH = 1000;
const MAX_BATCHES = 20;

/** Deletes old files that no row names. */
serveForService(async () => {
  let deleted = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const files = await callProcedure<{ bucket: Bucket; path: string }[]>('svc_stale_media', {
      p_limit: BATCH,
    });
    for (const bucket of ['listing-photos', 'chat-images'] as const) {
      const paths = files.filter((file) => file.bucket === bucket).map((file) => file.path);
      await deleteObjects(bucket, paths);
    }
    deleted += files.length;
    if (files.length < BATCH) break;
  }
  return { deleted };
});
