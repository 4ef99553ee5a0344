import { serveForUser } from '../_shared/serve.ts';
import { checkSize, maxBytes, signNewPhoto } from '../_shared/uploads.ts';

serveForUser(async (caller, { size, kind }) => {
  const folder = kind === 'background' ? 'cover' : 'avatar';
  checkSize(size, maxBytes(folder));
  return signNewPhoto(caller, 'listing-photos', `${folder}/${caller.id}`);
});
