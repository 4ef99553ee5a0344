import { formatPrice } from '@/data/format';
import { useCategories, useItemTypes, useSubcategories, useTaxonomyName } from '@/data/taxonomy';
import type { Language } from '@/ui/i18n';

import type { PriceBounds, TaxonomyPath } from './filters';

export function priceLabel({ minPrice, maxPrice }: Partial<PriceBounds>, language: Language) {
  const [min, max] = [minPrice, maxPrice].map((pesos) =>
    pesos == null ? null : formatPrice(pesos, language),
  );
  if (min && max) return `${min} – ${max}`;
  if (min) return `≥ ${min}`;
  return max ? `≤ ${max}` : null;
}

/** The choices at each level of a path, and the name of its deepest level that is known. */
export function useTaxonomyPath({ categoryId, subcategoryId, itemTypeId }: TaxonomyPath) {
  const nameOf = useTaxonomyName();
  const categories = useCategories().data ?? [];
  const subcategories = useSubcategories(categoryId).data ?? [];
  const itemTypes = useItemTypes(subcategoryId).data ?? [];
  const deepest =
    itemTypes.find(({ id }) => id === itemTypeId) ??
    subcategories.find(({ id }) => id === subcategoryId) ??
    categories.find(({ id }) => id === categoryId);
  return { categories, subcategories, itemTypes, label: deepest ? nameOf(deepest) : null };
}
