import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import { matchErrorCode } from '@/data/backend/error-codes';
import { invalidate } from '@/data/invalidate';
import { accountStatusKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';

import type { SuspensionReason } from './reasons';

export type AppealStatus = 'open' | 'granted' | 'denied';
export type AppealSubject = 'suspension' | 'listing';

export type OwnAppealEntry = {
  id: string;
  status: AppealStatus;
  subjectType: AppealSubject;
  /** The listing; a suspension has none. */
  subjectId: string | null;
  /** Missing when the listing is gone. */
  listingTitle: string | null;
  body: string;
  moderatorNote: string | null;
  createdAt: string;
};

async function fetchMyModerationStatus() {
  const { data, error } = await supabase.rpc('my_moderation_status');
  if (error) throw error;
  const [row] = data;
  if (!row) return null;
  return {
    /** Set while the account is suspended. */
    suspendedAt: row.suspended_at as string | null,
    /** Missing when the suspension has no end. */
    suspendedUntil: row.suspended_until as string | null,
    suspensionReason: row.suspension_reason as SuspensionReason | null,
    suspensionNote: row.suspension_note as string | null,
    canAppeal: row.can_appeal,
    appeals: (row.appeals as OwnAppealEntry[] | null) ?? [],
  };
}

export type ModerationStatus = NonNullable<Awaited<ReturnType<typeof fetchMyModerationStatus>>>;

export function useMyModerationStatus() {
  const userId = useUserId();
  return useQuery({
    queryKey: accountStatusKeys.mine(userId),
    queryFn: fetchMyModerationStatus,
    enabled: userId !== null,
  });
}

type AppealInput = {
  subjectType: AppealSubject;
  /** The listing; a suspension needs none. */
  subjectId?: string;
  body: string;
};

export function useSubmitAppeal() {
  const cache = useQueryClient();
  return useMutation({
    async mutationFn({ subjectType, subjectId, body }: AppealInput) {
      const words = body.trim();
      const submission = {
        p_subject_type: subjectType,
        p_subject_id: subjectId,
        p_body: words,
      };
      await answerOf(() => supabase.rpc('submit_appeal', submission)).catch(async (error) => {
        if (!matchErrorCode(error, { appeal_already_open: true })) throw error;
        // If these very words are in the way, only the answer to them was lost.
        const { appeals } = (await fetchMyModerationStatus()) ?? {};
        const newest = appeals?.find(
          (each) => each.subjectType === subjectType && each.subjectId === (subjectId ?? null),
        );
        if (newest?.body !== words) throw error;
      });
    },
    onSettled: () => void invalidate(cache, [accountStatusKeys.all]),
  });
}
