import type { StoredFile } from '../_shared/backend.ts';
import { callProcedure, deleteAuthUser, discardFiles, findCaller } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serve } from '../_shared/serve.ts';

const MAX_PORTIONS = 200;

serve(async (request) => {
  const caller = await findCaller(request).catch((error) => {
    // The answer to an earlier call was lost.
    if (error instanceof Refusal && error.message === 'account_deleted') return null;
    throw error;
  });
  if (caller) {
    const files = await callProcedure<StoredFile[]>('svc_account_media', { p_user_id: caller.id });
    let portions = 0;
    while (await callProcedure<boolean>('svc_clear_account', { p_user_id: caller.id })) {
      portions += 1;
      // What is left would hold up everybody's writes. The next call goes on from here.
      if (portions === MAX_PORTIONS) throw new Error('The account is not empty yet');
    }
    await deleteAuthUser(caller.id);
    // The account is gone in any case; the daily sweep takes the files that are left.
    await discardFiles(files).catch(console.error);
  }
  return { ok: true };
});
