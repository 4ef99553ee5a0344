import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import type { CompleteListing } from '@/data/listings/listing';
import { listingKeys } from '@/data/query-keys';
import { readAgain } from '@/data/read-again';
import { useUserId } from '@/data/session';
import { DeferredOfferSheet } from '@/deals/offers/DeferredOfferSheet';
import { useMakeOffer } from '@/deals/offers/offer-writes';
import { useOfferForm } from '@/deals/offers/useOfferForm';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';

/**
 * Asks for an amount, offers it, and opens the chat in which the offer then stands. The page draws the
 * sheet: the button that opens it goes when the listing is no longer for sale.
 */
export function useListingOffer({ id: listingId, price_mxn: listingPriceMxn }: CompleteListing) {
  const cache = useQueryClient();
  const router = useRouter();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const isGuest = useUserId() === null;
  const makeOffer = useMakeOffer(listingId, { deferListingOfferInvalidation: true });
  const form = useOfferForm(offer, {
    priceKey: listingKeys.detail(listingId),
    tellsInSheet: false,
  });

  async function offer(amountMxn: number) {
    const conversationId = await makeOffer.mutateAsync(amountMxn);
    readAgain(cache, 'deal');
    whileShown(() => router.push(`/chat/${conversationId}`));
  }

  function close() {
    form.close();
    // The listing may be gone, or the offer may have arrived after all.
    if (makeOffer.isError) readAgain(cache, 'deal');
  }

  return {
    open: () => (isGuest ? router.push('/(auth)/welcome') : form.open()),
    sheet: (
      <DeferredOfferSheet
        visible={form.isOpen}
        title={translate('offers.title')}
        submitLabel={translate('offers.submit')}
        listingPriceMxn={listingPriceMxn}
        amount={form.amount}
        onChangeAmount={form.changeAmount}
        error={form.error}
        pending={makeOffer.isPending}
        onSubmit={form.submit}
        onBuyAtListingPrice={() => form.submitAmount(listingPriceMxn)}
        onClose={close}
      />
    ),
  };
}
