import type { Conversation, Message } from '@/data/conversations/records';
import { DeferredOfferSheet } from '@/deals/offers/DeferredOfferSheet';
import { offerErrorKey } from '@/deals/offers/offer';
import { useRespondToOffer, useWithdrawOffer } from '@/deals/offers/offer-writes';
import { useChatOfferSheet } from '@/deals/offers/useChatOfferSheet';
import { useTranslate, type TextKey } from '@/ui/i18n';

/** The negotiation in a thread: what its cards can do, and the offer sheet, which the caller draws. */
export function useThreadOffers(
  { id, listing_id: listingId, listings: listing, buyer_id }: Conversation,
  userId: string,
  messages: Message[],
  setError: (error: TextKey | null) => void,
) {
  const { translate } = useTranslate();
  const respond = useRespondToOffer(id, listingId);
  const withdraw = useWithdrawOffer(id, listingId);
  const form = useChatOfferSheet(id, listingId);

  const pendingOffer = messages.find((each) => each.listing_offers?.status === 'pending');
  const canMakeOffer = buyer_id === userId && listing?.status === 'active' && !pendingOffer;
  const priceMxn = listing?.price_mxn;
  const isCountering = form.sheet?.mode === 'counter';
  const outcome = {
    onSuccess: () => setError(null),
    onError: (error: unknown) => setError(offerErrorKey(error)),
  };

  return {
    makeOffer: canMakeOffer ? () => form.open({ mode: 'make' }) : undefined,
    actions: {
      respond: (offerId: string, accept: boolean) => respond.mutate({ offerId, accept }, outcome),
      counter: (offerId: string) => form.open({ mode: 'counter', offerId }),
      withdraw: (offerId: string) => withdraw.mutate(offerId, outcome),
      isPending: respond.isPending || withdraw.isPending,
    },
    sheet: (
      <DeferredOfferSheet
        visible={form.sheet !== null}
        title={translate(isCountering ? 'offers.counterTitle' : 'offers.title')}
        submitLabel={translate(isCountering ? 'offers.counter' : 'offers.submit')}
        listingPriceMxn={priceMxn}
        counteringMxn={isCountering ? pendingOffer?.listing_offers?.amount_mxn : null}
        amount={form.amount}
        onChangeAmount={form.changeAmount}
        error={form.error}
        pending={form.pending}
        onSubmit={form.submit}
        onBuyAtListingPrice={
          isCountering || !priceMxn ? undefined : () => form.submitAmount(priceMxn)
        }
        onClose={form.close}
      />
    ),
  };
}
