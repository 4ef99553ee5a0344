import { withLocalBackend } from '@/data/testing/local-backend';

import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

import { waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import type { LocalImage } from '@/data/media/local-image';
import { addListings, completeListing } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signInAsNewPerson } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import {
  streamDescribeListing,
  useCoverSuggestions,
  useCreateImageSearch,
  useSuggestSubcategories,
  warmListingAnalysisFunctions,
} from './ai';
import { useSearchListings } from './search';

/** Stands in for the AI provider: the tests write its answers. */
const provider = createServer((request) => request.resume());
beforeAll(() => once(provider.listen(0, '127.0.0.1'), 'listening'));
afterAll(() => provider.close().closeAllConnections());

const backend = withLocalBackend(() => ({
  AI_URL: `http://127.0.0.1:${(provider.address() as AddressInfo).port}`,
}));

const nextQuestion = async (): Promise<ServerResponse> => (await once(provider, 'request'))[1];

const answerWith = (content: object) =>
  void nextQuestion().then((answer) =>
    answer.end(JSON.stringify({ choices: [{ message: { content: JSON.stringify(content) } }] })),
  );

const payload = { image_base64: 'cGhvdG8=', mime_type: 'image/jpeg' } as const;

beforeEach(async () => {
  restoreNetwork();
  await signInAsNewPerson(backend.current);
});

describe('a description', () => {
  async function startDescribing() {
    const stop = new AbortController();
    const onProgress = jest.fn();
    const question = nextQuestion();
    const outcome = streamDescribeListing({ payload, onProgress, signal: stop.signal }).catch(
      (error: unknown) => error,
    );
    const answer = await question;
    const write = (content: string) =>
      answer.write(`data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`);
    write('Sofá café\n');
    await waitFor(() => expect(onProgress.mock.calls).toEqual([[{ title: 'Sofá café' }]]));
    return { stop, onProgress, outcome, answer, write };
  }

  test('is shown while it is being written', async () => {
    const { outcome, answer, write } = await startDescribing();
    write('Acme\nComo nuevo.');
    answer.end();
    expect(await outcome).toEqual({
      filled: true,
      title: 'Sofá café',
      brand: 'Acme',
      description: 'Como nuevo.',
    });
  });

  test('stops, also at the provider, when the person no longer wants it', async () => {
    const { stop, outcome, answer, onProgress } = await startDescribing();
    const hungUp = once(answer, 'close');
    stop.abort();
    expect(await outcome).toMatchObject({ name: 'AbortError' });
    await hungUp;
    expect(onProgress).toHaveBeenCalledTimes(1);
  });

  test('fails with the server’s word, or with its own', async () => {
    const { signal } = new AbortController();
    const describe = () => streamDescribeListing({ payload, onProgress() {}, signal });
    disturb(/describe-listing/, { status: 429, body: { error: 'rate_limited' } });
    disturb(/describe-listing/, { status: 502, body: 'Bad gateway' });
    await expect(describe()).rejects.toThrow('rate_limited');
    await expect(describe()).rejects.toThrow('description_failed');
    await supabase.auth.signOut();
    await expect(describe()).rejects.toThrow('describe-listing: no session');
  });
});

describe('categories', () => {
  const SUGGEST = /suggest-category/;

  test('are suggested for the cover that is shown now, unless it is stored already', async () => {
    const { subcategory_id } = (await completeListing()).input;
    const [first, second] = [takePhoto(), takePhoto()];
    const late = holdAnswers(SUGGEST);
    const firstQuestion = nextQuestion();
    const { result, rerender } = await openScreen<unknown[], LocalImage[]>(useCoverSuggestions, [
      first,
      second,
    ]);
    (await firstQuestion).end('{}');
    answerWith({ places: [{ subcategory: subcategory_id }] });
    rerender([second, first]);
    await waitFor(() => expect(result.current).toMatchObject([{ subcategory_id }]));
    await press(async () => late());
    expect(result.current).toHaveLength(1);

    rerender([{ ...second, remoteId: 'row' }]);
    expect([result.current, countSent(SUGGEST)]).toEqual([[], 2]);
  });

  test('an answer with gaps is filled in, and never taken as confident', async () => {
    const { result } = await openScreen(useSuggestSubcategories);
    const body = { suggestions: [{ subcategory_id: 2 }], confident: 'true' };
    disturb(SUGGEST, { status: 200, body });
    expect(await press(() => result.current.mutateAsync(payload))).toEqual({
      suggestions: [{ subcategory_id: 2, item_type_id: null }],
      confident: false,
    });
  });
});

test('a search by photo finds what the photo shows, or says why not', async () => {
  const { id: sellerId } = await createAccount(backend.current);
  const [id] = await addListings(sellerId, { title: 'Acordeón rojo' });
  await addListings(sellerId, { title: 'Mesa' });
  const { result } = await openScreen(useCreateImageSearch);
  const search = () => press(() => result.current.mutateAsync(payload));

  answerWith({ words: ['acordeón'] });
  const imageSearchId = (await search()) as string;
  const results = await openScreen(() => useSearchListings({ imageSearchId }).data?.pages);
  await waitFor(() => expect(results.result.current).toMatchObject([[{ id }]]));

  for (const status of [429, 500, 200]) disturb(/search-by-image/, { status });
  expect([await search(), await search(), await search()]).toMatchObject(
    ['rate_limited', 'search_by_image_failed', 'search_by_image_failed'].map((message) => ({
      message,
    })),
  );
});

test('the functions are woken once, and nobody minds a failure', () => {
  disturb(/functions/, 'cut', 3);
  warmListingAnalysisFunctions();
  warmListingAnalysisFunctions();
  expect(countSent(/functions/)).toBe(3);
});
