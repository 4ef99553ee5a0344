import { signDownloads } from '../_shared/backend.ts';
import { checkConversation } from '../_shared/conversations.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { photoOwner, readId } from '../_shared/uploads.ts';

const MAX_PATHS = 60;
const VALID_SECONDS = 3600;

serveForUser(async (caller, body) => {
  const id = readId(body, 'conversation_id');
  const { paths } = body;
  if (!Array.isArray(paths) || paths.length < 1 || paths.length > MAX_PATHS) {
    throw new Refusal(400, 'invalid_input');
  }
  await checkConversation(caller, id);
  const own = paths.filter(
    (path) =>
      typeof path === 'string' && path.startsWith(`${id}/`) && photoOwner('chat-images', path),
  );
  return { urls: own.length ? await signDownloads('chat-images', own, VALID_SECONDS) : {} };
});
