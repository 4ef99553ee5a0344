import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';

import { listingKeys, offerKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { DeferredOfferSheet } from '@/deals/offers/DeferredOfferSheet';
import { isValidOfferAmount, offerErrorKey, parseAmount } from '@/deals/offers/offer';
import { useMakeOffer } from '@/deals/offers/offer-writes';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { showToast } from '@/ui/overlays/toasts';
import { useOneAtATime } from '@/ui/useOneAtATime';

type OfferButtonProps = Pick<ButtonProps, 'size' | 'style'> & {
  listingId: string;
  listingPriceMxn: number;
};

/** Asks for an amount, offers it, and opens the chat in which the offer then stands. */
export function OfferButton({ listingId, listingPriceMxn, ...look }: OfferButtonProps) {
  const cache = useQueryClient();
  const router = useRouter();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const oneAtATime = useOneAtATime();
  const isGuest = useUserId() === null;
  // Read anew too soon, the offer would put "View offer" in the place of this button and its sheet.
  const makeOffer = useMakeOffer(listingId, { deferListingOfferInvalidation: true });
  const [isAsking, setIsAsking] = useState(false);
  const [amount, setAmount] = useState('');
  const [isInvalid, setIsInvalid] = useState(false);

  function changeAmount(text: string) {
    setAmount(text);
    setIsInvalid(false);
  }

  function ask() {
    if (isGuest) return router.push('/(auth)/welcome');
    changeAmount('');
    setIsAsking(true);
  }

  function close() {
    setIsAsking(false);
    if (!makeOffer.isError) return;
    // The listing may be gone, or the offer may have arrived after all.
    void cache.invalidateQueries({ queryKey: listingKeys.detail(listingId) });
    void cache.invalidateQueries({ queryKey: offerKeys.all });
  }

  function showOffer(conversationId: string) {
    setIsAsking(false);
    void cache.invalidateQueries({ queryKey: offerKeys.all });
    whileShown(() => router.push(`/chat/${conversationId}`));
  }

  function offer(amountMxn: number | null | undefined) {
    const isValid = isValidOfferAmount(amountMxn);
    setIsInvalid(!isValid);
    if (!isValid) return;
    oneAtATime(() =>
      makeOffer
        .mutateAsync(amountMxn)
        .then(showOffer, (error) =>
          showToast({ tone: 'error', title: translate(offerErrorKey(error)) }),
        ),
    );
  }

  return (
    <>
      <Button {...look} title={translate('offers.button')} variant="tonal" onPress={ask} />
      <DeferredOfferSheet
        visible={isAsking}
        title={translate('offers.title')}
        submitLabel={translate('offers.submit')}
        listingPriceMxn={listingPriceMxn}
        amount={amount}
        onChangeAmount={changeAmount}
        error={isInvalid ? translate('offers.invalidAmount') : null}
        pending={makeOffer.isPending}
        onSubmit={() => offer(parseAmount(amount))}
        onBuyAtListingPrice={() => offer(listingPriceMxn)}
        onClose={close}
      />
    </>
  );
}
