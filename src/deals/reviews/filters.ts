import type { TextKey } from '@/ui/i18n';

import type { FacetTag, ReviewFacets } from './review';

const FILTERS = [
  ['all', 'reviews.filters.all', 'total'],
  ['photos', 'reviews.filters.photos', 'with_photos'],
  ['positive', 'reviews.filters.positive', 'positive'],
  ['negative', 'reviews.filters.negative', 'negative'],
  ['text', 'reviews.filters.text', 'with_text'],
  ['from_buyers', 'reviews.filters.fromBuyers', 'from_buyers'],
  ['from_sellers', 'reviews.filters.fromSellers', 'from_sellers'],
] as const;

/** With a tag the filter is always all. */
export type ReviewSelection = { filter: (typeof FILTERS)[number][0]; tagId: number | null };

export const ALL_REVIEWS: ReviewSelection = { filter: 'all', tagId: null };

type ReviewFilterOption = { key: string; selection: ReviewSelection; count: number } & (
  { labelKey: TextKey } | { tag: FacetTag }
);

export const isSameSelection = (a: ReviewSelection, b: ReviewSelection) =>
  a.filter === b.filter && a.tagId === b.tagId;

/** The filters that would find something; none when there is nothing to narrow down. */
export function visibleFilters(facets?: Partial<ReviewFacets> | null): ReviewFilterOption[] {
  const standard = FILTERS.map(([filter, labelKey, counted]) => ({
    key: filter,
    selection: { filter, tagId: null },
    labelKey,
    count: facets?.[counted] ?? 0,
  })).filter(({ key, count }) => key === 'all' || count > 0);
  if (standard.length === 1) return [];

  const tagged = (facets?.tags ?? [])
    .filter(({ count }) => count > 0)
    .map((tag) => ({
      key: `tag:${tag.id}`,
      selection: { ...ALL_REVIEWS, tagId: tag.id },
      tag,
      count: tag.count,
    }));
  return [...standard, ...tagged];
}

export type StarBucket = { stars: number; count: number; ratio: number };

export function starDistribution(facets?: Partial<ReviewFacets> | null): StarBucket[] {
  const total = facets?.total ?? 0;
  return [5, 4, 3, 2, 1].map((stars) => {
    const count = facets?.stars?.[stars] ?? 0;
    return { stars, count, ratio: total > 0 ? count / total : 0 };
  });
}
