import type { StoredFile } from '../_shared/backend.ts';
import { callProcedure, discardFiles } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';

const BATCH = 1000;
const MAX_BATCHES = 20;

/** Deletes old files that no row names. */
serveForService(async () => {
  let deleted = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const files = await callProcedure<StoredFile[]>('svc_stale_media', { p_limit: BATCH });
    deleted += await discardFiles(files);
    if (files.length < BATCH) break;
  }
  return { deleted };
});
