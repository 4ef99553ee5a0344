import type { CategorySuggestion } from '@/data/listings/ai';
import { resolveBrandSelection } from '@/data/listings/form';
import type { Condition } from '@/data/listings/listing';
import type { LocalImage } from '@/data/media/local-image';
import type { Brand } from '@/data/taxonomy';

import { NO_CATEGORY } from '../details/form-actions';
import { suggestionKey } from '../details/useCategorySelection';
import type { ListingFormState, ListingPatch } from '../form/form-state';
import { localCover } from './analysis';
import { createCategoryAnalysis, type CategoryServices } from './category-analysis';
import { createDraftAnalysis, type DraftServices } from './draft-analysis';

type AutofillServices = CategoryServices &
  DraftServices & {
    applySuggestion: (suggestion: CategorySuggestion) => void;
    fetchBrands: (subcategoryId: number) => Promise<Brand[]>;
  };

/** Decides what of the AI's answers goes into the form: never anything over the seller's own. */
export function createAutofill(form: ListingFormState, services: AutofillServices) {
  const draft = createDraftAnalysis(services);
  const category = createCategoryAnalysis(services, (sure) => {
    if (sure) applyIfUndecided(sure);
    void resolveBrand();
  });
  let coverUri: string | undefined;
  let written: ListingPatch = {};
  let pendingBrand: string | undefined;
  let autoApplied: { key: string; conditionBefore?: Condition; condition?: Condition } | undefined;

  function write(patch: ListingPatch) {
    written = { ...written, ...patch };
    form.set(patch);
  }

  function mayReplaceText(name: 'title' | 'description') {
    const text = form.values()[name];
    return text.trim() === '' || text === written[name];
  }

  function mayReplaceBrand() {
    const { brand_id, brand_other } = form.values();
    if (brand_id === undefined && !brand_other) return true;
    return brand_id === written.brand_id && brand_other === written.brand_other;
  }

  function applyIfUndecided(suggestion: CategorySuggestion) {
    const { category_id, subcategory_id, item_type_id, condition: conditionBefore } = form.values();
    if ((category_id ?? subcategory_id ?? item_type_id) !== undefined) return;
    services.applySuggestion(suggestion);
    const { condition } = form.values();
    autoApplied = { key: suggestionKey(suggestion), conditionBefore, condition };
  }

  function clearAutoApplied() {
    const values = form.values();
    // Whoever names a brand has made the category their own.
    if (autoApplied?.key !== suggestionKey(values) || !mayReplaceBrand()) return;
    // A service had set the condition too.
    const isOurs = values.condition === autoApplied.condition;
    form.set({ ...NO_CATEGORY, ...(isOurs && { condition: autoApplied.conditionBefore }) });
    autoApplied = undefined;
  }

  async function resolveBrand() {
    const name = pendingBrand;
    const subcategoryId = form.values().subcategory_id;
    if (!name || !category.isSettled() || subcategoryId === undefined || !mayReplaceBrand()) return;
    const moment = () =>
      [category.generation(), draft.generation(), form.values().subcategory_id].join();
    const asked = moment();
    const brands = await services.fetchBrands(subcategoryId).catch(() => undefined);
    if (!brands || moment() !== asked || !mayReplaceBrand()) return;
    const selection = resolveBrandSelection(brands, name);
    if (selection) write({ brand_other: undefined, ...selection });
  }

  return {
    category,
    draft,

    onPhotosChanged(photos: LocalImage[]) {
      const cover = localCover(photos);
      if (cover?.uri === coverUri) return;
      coverUri = cover?.uri;
      pendingBrand = undefined;
      draft.lookAt(cover);
      clearAutoApplied();
      void category.lookAt(cover);
    },

    accept() {
      const { proposal } = draft.read();
      if (!proposal) return;
      const { title, description, brand } = proposal;
      if (mayReplaceText('title')) write({ title });
      if (description && mayReplaceText('description')) write({ description });
      pendingBrand = brand;
      void resolveBrand();
      draft.closeUsed();
    },

    regenerate(photos: LocalImage[]) {
      const cover = localCover(photos);
      if (!cover) return;
      pendingBrand = undefined;
      draft.lookAt(cover, { anew: true });
    },

    stop() {
      category.stop();
      draft.stop();
    },
  };
}
