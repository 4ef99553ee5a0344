import type { Caller } from './backend.ts';
import { readRows } from './backend.ts';

type Names = { name_es: string; name_en: string | null };
type Subcategory = Names & { id: number; category_id: number; is_selectable: boolean };
type ItemType = Names & { id: number; subcategory_id: number };
type Taxonomy = { subcategories: Subcategory[]; itemTypes: ItemType[] };

const KEPT_MS = 3_600_000;
const PAGE = 1000;
let kept: { taxonomy: Taxonomy; readAt: number } | undefined;

export async function readTaxonomy(caller: Caller): Promise<Taxonomy> {
  if (kept && Date.now() - kept.readAt < KEPT_MS) return kept.taxonomy;
  const [subcategories, itemTypes] = await Promise.all([
    readAll<Subcategory>(caller, 'subcategories', 'id,category_id,name_es,name_en,is_selectable'),
    readAll<ItemType>(caller, 'item_types', 'id,subcategory_id,name_es,name_en'),
  ]);
  const taxonomy = { subcategories, itemTypes };
  kept = { taxonomy, readAt: Date.now() };
  return taxonomy;
}

async function readAll<Row>(caller: Caller, table: string, select: string): Promise<Row[]> {
  const rows: Row[] = [];
  for (;;) {
    const page = await readRows<Row>(caller, table, {
      select,
      order: 'id',
      limit: String(PAGE),
      offset: String(rows.length),
    });
    rows.push(...page);
    if (page.length < PAGE) return rows;
  }
}

/** The choices as a model reads them: "12 Sillas (31 Silla de oficina, 32 Banco)". */
export const listTaxonomy = ({ subcategories, itemTypes }: Taxonomy) =>
  subcategories
    .map(({ id, name_es }) => {
      const types = itemTypes.filter((type) => type.subcategory_id === id);
      const listed = types.map((type) => `${type.id} ${type.name_es}`).join(', ');
      return `${id} ${name_es}${listed && ` (${listed})`}`;
    })
    .join('\n');

/** The place in the taxonomy that a model named, or null when it doesn't exist. */
export function findPlace(
  { subcategories, itemTypes }: Taxonomy,
  subcategoryId: unknown,
  typeId: unknown,
) {
  const subcategory = subcategories.find(({ id }) => id === subcategoryId);
  if (!subcategory) return null;
  const type = itemTypes.find(
    ({ id, subcategory_id }) => id === typeId && subcategory_id === subcategory.id,
  );
  if (!type && !subcategory.is_selectable) return null;
  const { name_es, name_en } = type ?? subcategory;
  return {
    category_id: subcategory.category_id,
    subcategory_id: subcategory.id,
    item_type_id: type?.id ?? null,
    name_es,
    name_en: name_en ?? name_es,
  };
}
