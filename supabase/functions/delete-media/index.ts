import type { Bucket } from '../_shared/backend.ts';
import { callProcedure, deleteObjects } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { photoOwner } from '../_shared/uploads.ts';

const MAX_PATHS = 20;
const buckets: Record<string, Bucket> = { listing: 'listing-photos', chat: 'chat-images' };

serveForUser(async (caller, { bucket: name, paths }) => {
  const bucket = buckets[String(name)];
  if (!bucket || !Array.isArray(paths) || paths.length > MAX_PATHS) {
    throw new Refusal(400, 'invalid_input');
  }
  if (!paths.every((path) => typeof path === 'string' && photoOwner(bucket, path) === caller.id)) {
    throw new Refusal(403, 'not_allowed');
  }
  // The app also asks after a save whose answer was lost: what a row still names stays.
  const unused = await callProcedure<string[]>('svc_unreferenced_media', {
    p_bucket: bucket,
    p_paths: paths,
  });
  await deleteObjects(bucket, unused);
  return { ok: true };
});
