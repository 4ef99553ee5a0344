import { useState } from 'react';

import { chatKeys } from '@/data/query-keys';

import { useCounterOffer, useMakeOffer } from './offer-writes';
import { useOfferForm, type OfferFormOptions } from './useOfferForm';

type OfferSheetState = { mode: 'make' } | { mode: 'counter'; offerId: string };

/** The offer sheet of a thread: what it is open for, what is typed in it, and sending that. */
export function useChatOfferSheet(
  conversationId?: string | null,
  listingId?: string | null,
  describe?: OfferFormOptions['describe'],
) {
  const make = useMakeOffer(listingId ?? '', { conversationId });
  const counter = useCounterOffer(conversationId);
  const [state, setState] = useState<OfferSheetState>({ mode: 'make' });
  const form = useOfferForm(
    (amountMxn) =>
      state.mode === 'counter'
        ? counter.mutateAsync({ offerId: state.offerId, amountMxn })
        : make.mutateAsync(amountMxn),
    { priceKey: chatKeys.conversation(conversationId), describe },
  );

  return {
    ...form,
    sheet: form.isOpen ? state : null,
    pending: make.isPending || counter.isPending,
    open(wanted: OfferSheetState) {
      setState(wanted);
      form.open();
    },
  };
}
