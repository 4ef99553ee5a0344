import { queryOptions, useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { UNTIL_READ } from '@/data/load-state';
import type { IconName } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';
import type { AisleName } from '@/ui/theme';

import { CATEGORY_LOOKS } from './category-looks';
import { BRAND_SELECT, CATEGORY_SELECT, ITEM_TYPE_SELECT, SUBCATEGORY_SELECT } from './selects';

export type Category = {
  id: number;
  slug: string;
  name_es: string;
  name_en: string | null;
  /** 'service' marks services. Missing in the stored start page. */
  kind?: string | null;
  short_es?: string | null;
  short_en?: string | null;
};
type Subcategory = {
  id: number;
  slug: string;
  name_es: string;
  name_en: string | null;
  /** False: one of its item types has to be chosen. */
  is_selectable: boolean;
};
export type ItemType = { id: number; slug: string; name_es: string; name_en: string | null };
export type Brand = { id: number; slug: string; name_es: string };

async function fetchCategories(): Promise<Category[]> {
  const { data, error } = await supabase
    .from('categories')
    .select(CATEGORY_SELECT)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const CATEGORIES_KEY = ['categories'];

export const categoriesQuery = queryOptions({
  ...UNTIL_READ,
  queryKey: CATEGORIES_KEY,
  queryFn: fetchCategories,
  // The stored start page seeds this list without its kinds: good to show, not to keep.
  staleTime: ({ state }) => (state.data?.[0]?.kind === undefined ? 0 : Infinity),
});

export const useCategories = ({ enabled = true } = {}) => useQuery({ ...categoriesQuery, enabled });

async function fetchSubcategories(categoryId: number): Promise<Subcategory[]> {
  const { data, error } = await supabase
    .from('subcategories')
    .select(SUBCATEGORY_SELECT)
    .eq('category_id', categoryId)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const subcategoriesQuery = (categoryId?: number | null) =>
  queryOptions({
    ...UNTIL_READ,
    queryKey: ['subcategories', categoryId],
    queryFn: () => fetchSubcategories(categoryId!),
    enabled: categoryId != null,
    staleTime: Infinity,
  });

export const useSubcategories = (categoryId?: number | null) =>
  useQuery(subcategoriesQuery(categoryId));

async function fetchItemTypes(subcategoryId: number): Promise<ItemType[]> {
  const { data, error } = await supabase
    .from('item_types')
    .select(ITEM_TYPE_SELECT)
    .eq('subcategory_id', subcategoryId)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const itemTypesQuery = (subcategoryId?: number | null) =>
  queryOptions({
    ...UNTIL_READ,
    queryKey: ['item-types', subcategoryId],
    queryFn: () => fetchItemTypes(subcategoryId!),
    enabled: subcategoryId != null,
    staleTime: Infinity,
  });

export const useItemTypes = (subcategoryId?: number | null) =>
  useQuery(itemTypesQuery(subcategoryId));

async function fetchBrands(subcategoryId: number): Promise<Brand[]> {
  const { data, error } = await supabase
    .from('brands')
    .select(BRAND_SELECT)
    .eq('subcategory_id', subcategoryId)
    .order('sort_order');
  if (error) throw error;
  return data;
}

export const brandsQueryOptions = (subcategoryId: number) =>
  queryOptions({
    ...UNTIL_READ,
    queryKey: ['brands', subcategoryId],
    queryFn: () => fetchBrands(subcategoryId),
    staleTime: Infinity,
  });

export const useBrands = (subcategoryId?: number | null) =>
  useQuery({ ...brandsQueryOptions(subcategoryId ?? 0), enabled: subcategoryId != null });

type Named = { name_es: string; name_en?: string | null };
type ShortNamed = Named & { short_es?: string | null; short_en?: string | null };

const isEnglish = (language: string) => language.startsWith('en');

export const taxonomyName = (row: Named, language: string): string =>
  isEnglish(language) ? (row.name_en ?? row.name_es) : row.name_es;

export const taxonomyShortName = (row: ShortNamed, language: string): string =>
  (isEnglish(language) ? row.short_en : row.short_es) ?? taxonomyName(row, language);

export function useTaxonomyName() {
  const { language } = useTranslate();
  return (row: Named) => taxonomyName(row, language);
}

export function useTaxonomyShortName() {
  const { language } = useTranslate();
  return (row: ShortNamed) => taxonomyShortName(row, language);
}

const looksOf = (slug?: string | null) =>
  slug && Object.hasOwn(CATEGORY_LOOKS, slug) ? CATEGORY_LOOKS[slug] : undefined;

export const categoryIcon = (slug?: string | null): IconName =>
  looksOf(slug)?.[0] ?? 'pricetag-outline';

const HASHED_AISLES = ['pizarra', 'ambar', 'ciruela', 'salvia', 'indigo', 'jade'] as const;

/** FNV-1a, 32 bits. */
function hashOf(text: string): number {
  let hash = 2166136261;
  for (let at = 0; at < text.length; at++) {
    hash = Math.imul(hash ^ text.charCodeAt(at), 16777619);
  }
  return hash >>> 0;
}

/** The colour family of a category; an unknown slug always gets the same one. */
export function categoryAisle(slug?: string | null): AisleName {
  if (!slug) return 'piedra';
  return looksOf(slug)?.[1] ?? HASHED_AISLES[hashOf(slug) % HASHED_AISLES.length]!;
}

const FEATURED_CATEGORY_SLUGS: readonly string[] = [
  'celulares',
  'ropa-mujer',
  'hogar',
  'electronica',
  'fandom',
  'accesorios',
  'juguetes',
  'medios',
  'bebes',
];
export const FEATURED_CATEGORY_COUNT = FEATURED_CATEGORY_SLUGS.length;

export const featuredCategories = <Row extends { slug: string }>(categories: readonly Row[]) =>
  FEATURED_CATEGORY_SLUGS.flatMap((slug) => categories.filter((row) => row.slug === slug));
