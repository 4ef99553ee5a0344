import type { ReviewSelection } from '../filters';

type Id = string | null | undefined;

export const reviewKeys = {
  statsAll: ['review-stats'] as const,
  stats: (profileId: Id) => ['review-stats', profileId] as const,
  facetsAll: ['review-facets'] as const,
  facets: (profileId: Id) => ['review-facets', profileId] as const,
  receivedAll: ['profile-reviews'] as const,
  received: (profileId: Id, { filter, tagId }: ReviewSelection) =>
    ['profile-reviews', profileId, filter, tagId] as const,
  writtenAll: ['written-reviews'] as const,
  written: (userId: Id) => ['written-reviews', userId] as const,
  detailAll: ['sale-review-detail'] as const,
  detail: (saleId: Id) => ['sale-review-detail', saleId] as const,
  sale: (saleId: Id) => ['sale-review', saleId] as const,
  drafts: (saleId: Id) => ['my-review-draft', saleId] as const,
  draft: (saleId: Id, userId: Id) => ['my-review-draft', saleId, userId] as const,
  tags: ['review-tags'] as const,
};
