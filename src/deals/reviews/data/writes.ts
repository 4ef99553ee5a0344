import { useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { answerOf } from '@/data/backend/answer-of';
import { invalidate } from '@/data/invalidate';
import type { PhotoRowInput } from '@/data/listings/save';
import { deleteMediaObjects } from '@/data/media/delete';
import { chatKeys, REVIEW_LISTS, reviewKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';

/** The whole review: photos and tags that are left out are taken off it. */
export type ReviewInput = {
  rating: number;
  body: string;
  /** In storage already. */
  photos?: PhotoRowInput[];
  tagIds?: number[];
};

async function saveReview(saleId: string, { rating, body, photos = [], tagIds = [] }: ReviewInput) {
  const answer = await answerOf(() =>
    supabase.rpc('create_or_update_review', {
      p_sale_id: saleId,
      p_rating: rating,
      p_body: body,
      p_photos: photos,
      p_tag_ids: tagIds,
    }),
  );
  return answer as { removed_paths?: string[] | null } | null;
}

export function useSubmitReview(saleId: string) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: (review: ReviewInput) => saveReview(saleId, review),
    onSuccess: (answer) => deleteMediaObjects('listing', answer?.removed_paths ?? []),
    onSettled() {
      readAgain(cache, 'deal');
      invalidate(cache, [
        reviewKeys.sale(saleId),
        reviewKeys.drafts(saleId),
        ...REVIEW_LISTS,
        // An edited review brings no message, but its card stands in the thread.
        chatKeys.messagesAll,
      ]);
    },
  });
}

/** The same call posts a note on a review and replaces it. */
function useReviewNote(procedure: 'reply_to_review' | 'add_review_followup') {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: ({ reviewId, body }: { reviewId: string; body: string }) =>
      answerOf(() => supabase.rpc(procedure, { p_review_id: reviewId, p_body: body })),
    onSettled() {
      readAgain(cache, 'deal');
      invalidate(cache, REVIEW_LISTS);
    },
  });
}

export const useReplyToReview = () => useReviewNote('reply_to_review');

export const useAddReviewFollowup = () => useReviewNote('add_review_followup');
