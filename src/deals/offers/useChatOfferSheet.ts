import { useState } from 'react';

import { useTranslate, type TextKey } from '@/ui/i18n';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { isValidOfferAmount, offerErrorKey, parseAmount } from './offer';
import { useCounterOffer, useMakeOffer } from './offer-writes';

type OfferSheetState = { mode: 'make' } | { mode: 'counter'; offerId: string };

/** The offer sheet of a thread: what it is open for, what is typed in it, and sending that. */
export function useChatOfferSheet(conversationId?: string | null, listingId?: string | null) {
  const { translate } = useTranslate();
  const make = useMakeOffer(listingId ?? '', { conversationId });
  const counter = useCounterOffer(conversationId, listingId);
  const [sheet, setSheet] = useState<OfferSheetState | null>(null);
  const [amount, setAmount] = useState('');
  const [errorKey, setErrorKey] = useState<TextKey | null>(null);
  const oneAtATime = useOneAtATime();

  function changeAmount(text: string) {
    setAmount(text);
    setErrorKey(null);
  }

  function submitAmount(amountMxn: number | null) {
    if (sheet === null) return;
    if (!isValidOfferAmount(amountMxn)) return setErrorKey('offers.invalidAmount');
    setErrorKey(null);
    const send = () =>
      sheet.mode === 'counter'
        ? counter.mutateAsync({ offerId: sheet.offerId, amountMxn })
        : make.mutateAsync(amountMxn);
    oneAtATime(() =>
      send().then(
        () => setSheet(null),
        (error: unknown) => setErrorKey(offerErrorKey(error)),
      ),
    );
  }

  return {
    sheet,
    amount,
    error: errorKey && translate(errorKey),
    pending: make.isPending || counter.isPending,
    open(state: OfferSheetState) {
      changeAmount('');
      setSheet(state);
    },
    close: () => setSheet(null),
    changeAmount,
    submit: () => submitAmount(parseAmount(amount)),
    submitAmount,
  };
}
