import { useQueryClient, type QueryKey } from '@tanstack/react-query';
import { useState } from 'react';

import type { TextKey } from '@/ui/i18n';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { isValidOfferAmount, offerErrorKey, parseAmount } from './offer';

export type OfferFormOptions = {
  /** What the listed price was read with. */
  priceKey: QueryKey;
  /** Failures show in the sheet, unless it has been closed meanwhile, or always as toasts. */
  tellsInSheet?: boolean;
  describe?: (error: unknown) => TextKey | Promise<TextKey>;
};

/** The offer sheet's amount, and sending it. */
export function useOfferForm(
  send: (amountMxn: number) => Promise<unknown>,
  { priceKey, tellsInSheet = true, describe = offerErrorKey }: OfferFormOptions,
) {
  const cache = useQueryClient();
  const [isOpen, setIsOpen] = useState(false);
  const [amount, setAmount] = useState('');
  const { message, setFailure, attempt } = useFailure({ isHidden: !(isOpen && tellsInSheet) });
  const oneAtATime = useOneAtATime();

  function changeAmount(text: string) {
    setAmount(text);
    setFailure(undefined);
  }

  function submitAmount(amountMxn: number | null) {
    if (!isValidOfferAmount(amountMxn)) return setFailure('offers.invalidAmount');
    oneAtATime(async () => {
      if (await attempt(() => send(amountMxn), describe)) setIsOpen(false);
    });
  }

  return {
    isOpen,
    amount,
    error: message ?? null,
    open() {
      changeAmount('');
      setIsOpen(true);
      // Who has just heard of a lower price must not be asked for the old one.
      void cache.invalidateQueries({ queryKey: priceKey });
    },
    close: () => setIsOpen(false),
    changeAmount,
    submit: () => submitAmount(parseAmount(amount)),
    submitAmount,
  };
}
