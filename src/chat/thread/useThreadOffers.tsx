import { useState } from 'react';

import { useConversation } from '@/data/conversations/conversations';
import type { Conversation, Message } from '@/data/conversations/records';
import { DeferredOfferSheet } from '@/deals/offers/DeferredOfferSheet';
import { offerErrorKey } from '@/deals/offers/offer';
import { useRespondToOffer, useWithdrawOffer } from '@/deals/offers/offer-writes';
import { useChatOfferSheet } from '@/deals/offers/useChatOfferSheet';
import { useOpenOffer } from '@/deals/offers/useOpenOffer';
import { useTranslate } from '@/ui/i18n';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

const CARDS = ['offer', 'handoff', 'review'];

type Answered = {
  id: string;
  isDone: boolean;
  /** The newest card since the thread tells how the offer ended. */
  lastCard?: string;
};

/** The negotiation in a thread: what its cards can do, and the offer sheet, which the caller draws. */
export function useThreadOffers(
  { id, listing_id: listingId, listings: listing, buyer_id }: Conversation,
  userId: string,
  messages: Message[],
) {
  const { translate } = useTranslate();
  const respond = useRespondToOffer(id);
  const withdraw = useWithdrawOffer(id);
  const form = useChatOfferSheet(id, listingId, describe);
  const { refetch } = useConversation(id);

  async function describe(error: unknown) {
    const text = offerErrorKey(error);
    if (text !== 'offers.errors.listingNotActive' || userId === buyer_id) return text;
    // To its seller an item is not gone while another buyer has it on hold.
    const { data } = await refetch();
    return data?.listings?.status === 'reserved' ? 'listing.detail.reservedBanner' : text;
  }

  const oneAtATime = useOneAtATime();
  const openOffer = useOpenOffer(messages);
  const [answered, setAnswered] = useState<Answered>();
  const isStillOpen = answered !== undefined && answered.id === openOffer?.id;
  const hasUnsent = messages.some(({ localStatus }) => localStatus);
  const failure = useFailure({ hasArrived: !isStillOpen && !hasUnsent });

  // A refusal stays beside the card that explains it, and goes with the next one.
  const lastCard = messages.find(({ kind }) => CARDS.includes(kind))?.id;
  if (answered && !answered.isDone && !isStillOpen && answered.lastCard !== lastCard) {
    setAnswered({ ...answered, lastCard });
    if (answered.lastCard) failure.setFailure();
  }

  const canMakeOffer =
    buyer_id === userId && listing?.status === 'active' && !(openOffer && !openOffer.isRunOut);
  const priceMxn = listing?.price_mxn;
  const isCountering = form.sheet?.mode === 'counter';

  const answer = (offerId: string, send: () => Promise<unknown>) =>
    oneAtATime(async () => {
      setAnswered({ id: offerId, isDone: false });
      const isDone = await failure.attempt(send, describe);
      setAnswered({ id: offerId, isDone });
    });

  return {
    makeOffer: canMakeOffer ? () => form.open({ mode: 'make' }) : undefined,
    actions: {
      respond: (offerId: string, accept: boolean) =>
        answer(offerId, () => respond.mutateAsync({ offerId, accept })),
      counter: (offerId: string) => form.open({ mode: 'counter', offerId }),
      withdraw: (offerId: string) => answer(offerId, () => withdraw.mutateAsync(offerId)),
      // A card keeps its buttons until the thread has been read again.
      isPending: respond.isPending || withdraw.isPending || (isStillOpen && answered.isDone),
    },
    /** For messages as well: one line tells of the thread's last failure. */
    failure: {
      ...failure,
      attempt(...write: Parameters<typeof failure.attempt>) {
        setAnswered((last) => (last?.isDone ? last : undefined));
        return failure.attempt(...write);
      },
    },
    sheet: (
      <DeferredOfferSheet
        visible={form.sheet !== null}
        title={translate(isCountering ? 'offers.counterTitle' : 'offers.title')}
        submitLabel={translate(isCountering ? 'offers.counter' : 'offers.submit')}
        listingPriceMxn={priceMxn}
        counteringMxn={isCountering ? openOffer?.amount_mxn : null}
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
