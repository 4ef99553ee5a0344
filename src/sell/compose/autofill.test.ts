import type {
  CategorySuggestionResult,
  DescribeRequest,
  DescriptionResult,
} from '@/data/listings/ai';
import { OTHER_BRAND_ID } from '@/data/listings/listing';
import type { Brand, Category } from '@/data/taxonomy';

import { listingFormActions } from '../details/form-actions';
import { createListingFormState } from '../form/form-state';
import { createAutofill } from './autofill';

jest.useFakeTimers();

const SERVICES = 9;
const photo = (uri: string) => ({ uri, width: 4, height: 3 });
const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

function questions<Question, Answer>() {
  const asked: { question: Question; answer: (answer: Answer) => void }[] = [];
  const ask = (question: Question) =>
    new Promise<Answer>((answer) => asked.push({ question, answer }));
  return { asked, ask };
}

function openForm() {
  const form = createListingFormState();
  const actions = listingFormActions(form, () => [{ id: SERVICES, kind: 'service' } as Category]);
  const categories = questions<unknown, CategorySuggestionResult>();
  const texts = questions<DescribeRequest, DescriptionResult>();
  const brands = questions<number, Brand[]>();
  const autofill = createAutofill(form, {
    prepare: async ({ uri }) => ({ image_base64: uri, mime_type: 'image/jpeg' }),
    suggest: categories.ask,
    describe: texts.ask,
    fetchBrands: brands.ask,
    applySuggestion: actions.applySuggestion,
  });

  return {
    ...{ form, actions, autofill, texts: texts.asked, brands: brands.asked },
    async show(...uris: string[]) {
      autofill.onPhotosChanged(uris.map(photo));
      await pass();
    },
    async suggest(category_id: number, { confident = true, waitMs = 450 } = {}) {
      const place = { category_id, subcategory_id: category_id * 10, item_type_id: null };
      const suggestions = [{ ...place, name_es: 'Sillas', name_en: null }];
      categories.asked.at(-1)!.answer({ suggestions, confident });
      await pass(waitMs);
    },
    async propose(title: string, brand?: string) {
      texts.asked.at(-1)!.answer({ filled: true, title, description: `Sobre ${title}`, brand });
      await pass(450);
    },
  };
}

test('a quick answer is held back; after streamed text the last word comes at once', async () => {
  const { autofill, texts, show, suggest } = openForm();
  await show('a');
  await pass(100);
  texts[0]!.question.onProgress({ title: 'Si' });
  texts[0]!.answer({ filled: true, title: 'Silla' });
  await suggest(1, { waitMs: 349 });
  expect([autofill.category.read().phase, autofill.draft.read().phase]).toEqual([
    'loading',
    'done',
  ]);
  await pass(1);
  expect(autofill.category.read().phase).toBe('done');
});

test('only what is empty or still the AI’s own is replaced', async () => {
  const { form, autofill, show, propose } = openForm();
  await show('a');
  await propose('Silla');
  autofill.accept();
  form.set({ description: 'Sobre Silla, sin rayones' });
  await show('b');
  await propose('Mesa');
  autofill.accept();
  expect(form.values()).toMatchObject({ title: 'Mesa', description: 'Sobre Silla, sin rayones' });
});

test('a new cover silences the old one, whose answer is kept for its return', async () => {
  const { autofill, texts, show } = openForm();
  await show('a');
  await show('b', 'a');
  expect(texts[0]!.question.signal.aborted).toBe(true);
  texts[0]!.question.onProgress({ title: 'Si' });
  texts[0]!.answer({ filled: true, title: 'Silla' });
  await pass(1000);
  expect(autofill.draft.read()).toEqual({ phase: 'loading', dismissed: false });

  await show('a', 'b');
  await show('a');
  expect([autofill.draft.read().proposal?.title, texts.length]).toEqual(['Silla', 2]);
  autofill.draft.dismiss();
  autofill.regenerate([photo('a')]);
  await pass();
  expect([autofill.draft.read().phase, texts.length]).toEqual(['loading', 3]);
});

type Form = ReturnType<typeof openForm>;

test.each<[string, (form: Form) => void, number]>([
  ['untouched', () => {}, 2],
  ['changed', ({ actions }) => actions.applyCategory(5), 5],
  ['given a brand', ({ form }) => form.set({ brand_id: OTHER_BRAND_ID, brand_other: 'Mía' }), 1],
])('under a new cover, the AI’s category that was %s', async (_, act, categoryId) => {
  const opened = openForm();
  await opened.show('a');
  await opened.suggest(1);
  act(opened);
  await opened.show('b');
  await opened.suggest(2);
  expect(opened.form.values().category_id).toBe(categoryId);
});

test('a doubtful suggestion is only offered', async () => {
  const { form, autofill, show, suggest } = openForm();
  await show('a');
  await suggest(1, { confident: false });
  expect([autofill.category.read().phase, form.hasChanges()]).toEqual(['done', false]);
});

test('the seller’s condition comes back when a service was a wrong guess', async () => {
  const { form, show, suggest } = openForm();
  form.set({ condition: 'for_parts' });
  await show('a');
  await suggest(SERVICES);
  await show('b');
  expect(form.values().condition).toBe('for_parts');
});

test.each<[string, (form: Form) => void, number | undefined]>([
  ['nothing happens', () => {}, 7],
  ['the seller picks one', ({ form }) => form.set({ brand_id: 8 }), 8],
  ['the subcategory changes', ({ actions }) => actions.applySubcategory(11, true), undefined],
])('the brand waits for the category; while its list loads %s', async (_, act, brandId) => {
  const opened = openForm();
  await opened.show('a');
  await opened.propose('Silla', 'ÍKEA');
  opened.autofill.accept();
  expect(opened.brands).toEqual([]);
  await opened.suggest(1);
  act(opened);
  opened.brands[0]!.answer([{ id: 7, slug: 'ikea', name_es: 'Ikea' }]);
  await pass();
  expect(opened.form.values().brand_id).toBe(brandId);
});
