import type { Bucket } from '../_shared/backend.ts';
import { askWhoCalls, callProcedure, deleteAuthUser, deleteObjects } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serve } from '../_shared/serve.ts';

type StoredFile = { bucket: Bucket; path: string };

serve(async (request) => {
  const answer = await askWhoCalls(request);
  const user = await answer.json();
  // The answer to an earlier call was lost: the account is gone already.
  if ((user.error_code ?? user.code) === 'user_not_found') return { ok: true };
  if (!answer.ok) throw new Refusal(401, 'not_authenticated');

  const files = await callProcedure<StoredFile[]>('svc_account_media', { p_user_id: user.id });
  await deleteAuthUser(user.id);
  try {
    for (const bucket of ['listing-photos', 'chat-images'] as const) {
      const paths = files.filter((file) => file.bucket === bucket).map((file) => file.path);
      await deleteObjects(bucket, paths);
    }
  } catch (error) {
    // The account is deleted; the daily sweep takes the files.
    console.error(error);
  }
  return { ok: true };
});
