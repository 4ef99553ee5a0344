import { checkConversation } from '../_shared/conversations.ts';
import { serveForUser } from '../_shared/serve.ts';
import { checkSize, readId, signNewPhoto } from '../_shared/uploads.ts';

serveForUser(async (caller, body) => {
  const id = readId(body, 'conversation_id');
  checkSize(body.size);
  await checkConversation(caller, id);
  return signNewPhoto(caller, 'chat-images', `${id}/${caller.id}`);
});
