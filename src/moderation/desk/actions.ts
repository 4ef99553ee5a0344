import { useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { invalidate } from '@/data/invalidate';
import { whileOnline } from '@/data/load-state';
import { discoveryKeys, listingKeys, publicProfileKeys } from '@/data/query-keys';

import type { SuspensionReason } from '../data';

const CASE_KEYS = [['moderation-report'], ['moderation-appeal']];
const CHANGED_KEYS = [
  ['moderation-queue'],
  ['moderation-appeals'],
  listingKeys.all,
  discoveryKeys.searchAll,
  publicProfileKeys.all,
];

/** A moderator's decision, after which cases, listings and profiles are read again. */
function useModeratorAction<Input>(act: (input: Input) => PromiseLike<{ error: unknown }>) {
  const cache = useQueryClient();
  return useMutation({
    async mutationFn(input: Input) {
      const { error } = await act(input);
      if (error) throw error;
    },
    onSettled() {
      const cases = CASE_KEYS.map((queryKey) => cache.invalidateQueries({ queryKey }));
      void invalidate(cache, CHANGED_KEYS);
      // Under way until the page shows what holds: its buttons change with it.
      return whileOnline(Promise.all(cases));
    },
  });
}

type ReportDecision = { reportId: string; status: 'reviewed' | 'actioned' };

export const useResolveReport = () =>
  useModeratorAction(({ reportId, status }: ReportDecision) =>
    supabase.rpc('resolve_report', { p_report_id: reportId, p_status: status }),
  );

export const useModerateRemoveListing = () =>
  useModeratorAction((listingId: string) =>
    supabase.rpc('moderate_remove_listing', { p_listing_id: listingId }),
  );

type SuspensionDecision = {
  userId: string;
  suspended: boolean;
  reason?: SuspensionReason;
  /** Without them the suspension has no end. */
  days?: number;
};

export const useModerateSetSuspension = () =>
  useModeratorAction(({ userId, suspended, reason, days }: SuspensionDecision) =>
    supabase.rpc('moderate_set_user_suspension', {
      p_user_id: userId,
      p_suspended: suspended,
      p_reason: reason,
      p_days: days,
    }),
  );

type AppealDecision = { appealId: string; granted: boolean; note?: string };

export const useResolveAppeal = () =>
  useModeratorAction(({ appealId, granted, note }: AppealDecision) =>
    supabase.rpc('resolve_appeal', {
      p_appeal_id: appealId,
      p_granted: granted,
      p_note: note?.trim() || undefined,
    }),
  );
