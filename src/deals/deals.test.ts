import { sql, withLocalBackend } from '@/data/testing/local-backend';

import { act, waitFor } from '@testing-library/react-native';

import { supabase } from '@/data/backend';
import { useMessages } from '@/data/conversations/messages';
import { addListings, storedFiles } from '@/data/testing/listings';
import { countSent, disturb, holdAnswers, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, press, signIn } from '@/data/testing/people';
import { takePhoto } from '@/data/testing/phone';

import { offerErrorKey } from './offers/offer';
import { useMyLatestListingOffer } from './offers/offer-reads';
import { useMakeOffer, useWithdrawOffer } from './offers/offer-writes';
import { useChatOfferSheet } from './offers/useChatOfferSheet';
import { useProfileReviewFacets, useProfileReviews, useWrittenReviews } from './reviews/data/lists';
import { useMyReviewDraft, useSaleDetail } from './reviews/data/rating';
import { useConversationSale, useSaleReviewDetail } from './reviews/data/sales';
import { useProfileReviewStats } from './reviews/data/stats';
import { useSubmitReview } from './reviews/data/writes';
import { reviewSubmissionErrorKey } from './reviews/errors';
import { storedPhotos } from './reviews/rate/review-photos';
import { useSaveRating } from './reviews/rate/useSaveRating';
import { canEditReview, canSubmitNewReview } from './reviews/windows';
import { useTransactions } from './transactions/transactions';

jest.mock('expo-router', () => ({
  ...jest.requireActual('expo-router'),
  useNavigation: () => ({ isFocused: () => true, addListener: () => () => {} }),
}));

const backend = withLocalBackend();

let seller = { id: '', email: '' };
let buyer = seller;
let listingId = '';

const become = ({ email }: typeof seller) => act(() => signIn(backend.current, email));

const idOf = async (table: string) =>
  (await sql<{ id: string }>(`select id from ${table} where listing_id = $1`, listingId))[0]!.id;

const makeOffer = async () =>
  (await supabase.rpc('make_offer', { p_listing_id: listingId, p_amount_mxn: 80 })).data!;

beforeEach(async () => {
  restoreNetwork();
  seller = await createAccount(backend.current);
  buyer = await createAccount(backend.current);
  [listingId] = (await addListings(seller.id)) as [string];
  await become(buyer);
});

describe('offers', () => {
  async function openOffer() {
    const conversationId = await makeOffer();
    const offerId = await idOf('listing_offers');
    const { result } = await openScreen(() => ({
      status: useMyLatestListingOffer(listingId).data?.status,
      withdraw: useWithdrawOffer(conversationId),
    }));
    await waitFor(() => expect(result.current.status).toBe('pending'));
    return {
      conversationId,
      result,
      withdraw: () => press(() => result.current.withdraw.mutateAsync(offerId)),
    };
  }

  test('a failed answer can be repeated, and a lost one is found to have gone through', async () => {
    const { conversationId, result, withdraw } = await openOffer();
    disturb(/withdraw_offer/, 'cut');
    expect(offerErrorKey(await withdraw())).toBe('offers.error');
    disturb(/withdraw_offer/, 'answer-lost');
    expect(await withdraw()).toBe(conversationId);
    await waitFor(() => expect(result.current.status).toBe('withdrawn'));
    // As from a second device.
    expect(await withdraw()).toBe(conversationId);
  });

  test('whoever comes too late is told so, and then sees how things stand', async () => {
    const { result, withdraw } = await openOffer();
    await sql(`update listing_offers set status = 'rejected' where listing_id = $1`, listingId);
    expect(offerErrorKey(await withdraw())).toBe('offers.errors.alreadyResolved');
    await waitFor(() => expect(result.current.status).toBe('rejected'));
  });

  test('a first read that a step overtakes is not believed', async () => {
    const conversationId = await makeOffer();
    const offerId = await idOf('listing_offers');
    const release = holdAnswers(/rest\/v1\/listing_offers/);
    const { result } = await openScreen(() => ({
      status: useMyLatestListingOffer(listingId).data?.status,
      withdraw: useWithdrawOffer(conversationId),
    }));
    await waitFor(() => expect(countSent(/rest\/v1\/listing_offers/)).toBe(1));
    await press(() => result.current.withdraw.mutateAsync(offerId));
    release();
    await waitFor(() => expect(result.current.status).toBe('withdrawn'));
  });

  test('an offer from the page of its listing stands in a thread that was read before', async () => {
    const open = { p_listing_id: listingId };
    const { data: chatId } = await supabase.rpc('get_or_create_conversation', open);
    const { result } = await openScreen(() => ({
      messages: useMessages(chatId!).data?.pages.flat(),
      make: useMakeOffer(listingId, { deferListingOfferInvalidation: true }),
    }));
    await waitFor(() => expect(result.current.messages).toEqual([]));
    await press(() => result.current.make.mutateAsync(90));
    await waitFor(() => expect(result.current.messages).toMatchObject([{ kind: 'offer' }]));
  });

  test('the sheet keeps its amount through a failure, and two taps send one offer', async () => {
    const { result } = await openScreen(() => useChatOfferSheet(undefined, listingId));
    act(() => result.current.open({ mode: 'make' }));
    act(() => result.current.changeAmount('75'));
    disturb(/make_offer/, 'cut');
    act(() => result.current.submit());
    await waitFor(() => expect(result.current.error).not.toBeNull());

    act(() => [1, 2].forEach(() => result.current.submit()));
    await waitFor(() => expect(result.current.sheet).toBeNull());
    expect(countSent(/make_offer/)).toBe(2);
    const made = await sql('select amount_mxn from listing_offers where buyer_id = $1', buyer.id);
    expect(made).toEqual([{ amount_mxn: 75 }]);
  });
});

describe('reviews', () => {
  let conversationId = '';
  let saleId = '';

  beforeEach(async () => {
    conversationId = await makeOffer();
    await become(seller);
    const p_offer_id = await idOf('listing_offers');
    await supabase.rpc('respond_to_offer', { p_offer_id, p_accept: true });
    const handoff = { p_handoff_id: await idOf('listing_handoffs') };
    await supabase.rpc('mark_handoff_delivered', handoff);
    await become(buyer);
    saleId = (await supabase.rpc('confirm_handoff_received', handoff)).data!;
  });

  async function openForm() {
    const onSaved = jest.fn();
    const { result } = await openScreen(() => ({
      ...useSaveRating(saleId, onSaved),
      draft: useMyReviewDraft(saleId).data,
    }));
    async function save(rating: Parameters<typeof result.current.save>[0]) {
      act(() => result.current.save(rating));
      await waitFor(() =>
        expect(onSaved.mock.calls.length > 0 || !result.current.isBusy).toBe(true),
      );
    }
    return { result, save };
  }

  test.each([
    ['listing_sales', 'sold_at', 720, 'reviews.errors.windowExpired'],
    ['listing_reviews', 'created_at', 24, 'reviews.errors.editExpired'],
  ])('app and backend close the window of %s together', async (table, column, hours, errorKey) => {
    const { result } = await openScreen(() => ({
      sale: useSaleDetail(saleId),
      submit: useSubmitReview(saleId),
    }));
    const save = (rating = 4) =>
      press(() => result.current.submit.mutateAsync({ rating, body: '' }));
    if (table === 'listing_reviews') await save(5);

    async function tryWith(minutesLeft: number) {
      await sql(
        `update ${table} set ${column} = now() - make_interval(hours => $2, mins => -$3::int)
         where listing_id = $1`,
        ...[listingId, hours, minutesLeft],
      );
      const sale = ((await press(result.current.sale.refetch)) as typeof result.current.sale).data!;
      const [own] = sale.listing_reviews;
      return [own ? canEditReview(own) : canSubmitNewReview(sale), await save()];
    }
    const [isOffered, refusal] = await tryWith(0);
    expect([isOffered, reviewSubmissionErrorKey(refusal)]).toEqual([false, errorKey]);
    expect(await tryWith(1)).toEqual([true, { removed_paths: [] }]);
  });

  test('when one upload fails, the slower ones leave no files behind either', async () => {
    const { result } = await openForm();
    disturb(/sign-review-photo-upload/, { status: 500 });
    const release = holdAnswers(/sign-review-photo-upload/);
    const photos = [takePhoto(), takePhoto(), takePhoto()];
    act(() => result.current.save({ rating: 5, body: '', photos }));
    await waitFor(async () => expect(await storedFiles(saleId)).toHaveLength(1));
    expect(result.current.message).toBeUndefined();

    release();
    await waitFor(() =>
      expect(result.current.message).toBe("The photos couldn't be uploaded. Please try again."),
    );
    expect(countSent(/object\/upload\/sign/)).toBe(2);
    expect(await storedFiles(saleId)).toEqual([]);
    expect(countSent(/create_or_update_review/)).toBe(0);
  });

  test.each([
    ['cut', 0],
    ['answer-lost', 1],
  ] as const)('a save that fails (%s) keeps %s of its files', async (fault, kept) => {
    const { result, save } = await openForm();
    disturb(/create_or_update_review/, fault, 2);
    await save({ rating: 5, body: '', photos: [takePhoto()] });
    expect(result.current.message).toBe("The rating couldn't be saved. Please try again.");
    expect(await storedFiles(saleId)).toHaveLength(kept);
  });

  test('an edit keeps the stored photos that it names, and deletes the dropped one', async () => {
    const first = await openForm();
    const photos = [takePhoto(), takePhoto()];
    await first.save({ rating: 5, body: '', photos });
    const { result, save } = await openForm();
    await waitFor(() => expect(result.current.draft).toBeTruthy());
    const [, second] = storedPhotos(result.current.draft!);
    await save({ rating: 3, body: '', photos: [second!] });
    expect(await storedFiles(saleId)).toEqual([second!.storagePath]);
  });

  test('a review stays out of every read of the other side until they have rated too', async () => {
    const review = { p_sale_id: saleId, p_rating: 2, p_body: 'Llegó tarde' };
    await supabase.rpc('create_or_update_review', review);
    await become(seller);
    const { result } = await openScreen(() => ({
      submit: useSubmitReview(saleId),
      written: useWrittenReviews(true).data,
      counts: [
        useConversationSale(conversationId).data?.listing_reviews.length,
        useSaleDetail(saleId).data?.listing_reviews.length,
        useSaleReviewDetail(saleId).data?.reviews.length,
        useTransactions('seller').data?.completed[0]?.listing_reviews.length,
        useProfileReviews(seller.id).data?.length,
        useProfileReviewFacets(seller.id).data?.total,
        useProfileReviewStats(seller.id).data?.rating_count,
      ],
    }));
    await waitFor(() => expect(result.current.counts).toEqual([0, 0, 0, 0, 0, 0, 0]));

    await press(() => result.current.submit.mutateAsync({ rating: 5, body: '' }));
    await waitFor(() => expect(result.current.counts).toEqual([2, 2, 2, 2, 1, 1, 1]));
    await waitFor(() =>
      expect(result.current.written).toMatchObject([
        { from_buyer: false, listing_title: 'Silla', counterparty: { id: buyer.id } },
      ]),
    );
  });
});
