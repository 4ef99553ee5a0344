export const CATEGORY_SELECT = 'id, slug, name_es, name_en, kind, short_es, short_en';

export const SUBCATEGORY_SELECT = 'id, slug, name_es, name_en, is_selectable';

export const ITEM_TYPE_SELECT = 'id, slug, name_es, name_en';

export const BRAND_SELECT = 'id, slug, name_es';
