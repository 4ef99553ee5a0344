import type { StoredFile } from '../_shared/backend.ts';
import { callProcedure, deleteAuthUser, discardFiles, findCaller } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serve } from '../_shared/serve.ts';

serve(async (request) => {
  const caller = await findCaller(request).catch((error) => {
    // The answer to an earlier call was lost.
    if (error instanceof Refusal && error.message === 'account_deleted') return null;
    throw error;
  });
  if (caller) {
    const files = await callProcedure<StoredFile[]>('svc_account_media', { p_user_id: caller.id });
    for (let portion = 0; portion < 200; portion += 1) {
      const parameters = { p_user_id: caller.id };
      if (!(await callProcedure<boolean>('svc_clear_account', parameters))) break;
    }
    await deleteAuthUser(caller.id);
    // The account is gone in any case; the daily sweep takes the files that are left.
    await discardFiles(files).catch(console.error);
  }
  return { ok: true };
});
