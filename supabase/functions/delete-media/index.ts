import type { Bucket } from '../_shared/backend.ts';
import { discardFiles } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { photoOwner } from '../_shared/uploads.ts';

const MAX_PATHS = 20;
const buckets = new Map<unknown, Bucket>([
  ['listing', 'listing-photos'],
  ['chat', 'chat-images'],
]);

serveForUser(async (caller, { bucket: name, paths }) => {
  const bucket = buckets.get(name);
  if (!bucket || !Array.isArray(paths) || paths.length > MAX_PATHS) {
    throw new Refusal(400, 'invalid_input');
  }
  if (!paths.every((path) => typeof path === 'string' && photoOwner(bucket, path) === caller.id)) {
    throw new Refusal(403, 'not_allowed');
  }
  // The app also asks after a save whose answer was lost: what a row still names stays.
  await discardFiles(paths.map((path) => ({ bucket, path })));
  return { ok: true };
});
