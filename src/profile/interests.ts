import { bySortOrder } from '@/data/format';
import { useTaxonomyName } from '@/data/taxonomy';

type Interest = {
  sort_order: number;
  interest_topics: { name_es: string; name_en: string | null } | null;
};

export const inChosenOrder = <Row extends { sort_order: number }>(interests: readonly Row[]) =>
  [...interests].sort(bySortOrder);

/** What a person is interested in, the most important first. */
export function useInterestNames(interests: readonly Interest[]) {
  const nameOf = useTaxonomyName();
  return inChosenOrder(interests).flatMap(({ interest_topics: topic }) =>
    topic ? [nameOf(topic)] : [],
  );
}
