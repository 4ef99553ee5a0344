import { serveForUser } from '../_shared/serve.ts';
import { checkSize, signNewPhoto } from '../_shared/uploads.ts';

const AVATAR_BYTES = 1_048_576;
const BACKGROUND_BYTES = 5_242_880;

serveForUser(async (caller, { size, kind }) => {
  const isBackground = kind === 'background';
  checkSize(size, isBackground ? BACKGROUND_BYTES : AVATAR_BYTES);
  const folder = isBackground ? 'cover' : 'avatar';
  return signNewPhoto(caller, 'listing-photos', `${folder}/${caller.id}`);
});
