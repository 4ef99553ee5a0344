import { useState } from 'react';
import { View } from 'react-native';

import { formatPrice } from '@/data/format';
import { Button } from '@/ui/controls/Button';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useFocus, useHover } from '@/ui/device';
import { AmountInput } from '@/ui/fields/AmountInput';
import { FIELD_INPUT_RESET, FieldFrame, SINGLE_LINE_INPUT_FRAME } from '@/ui/fields/FieldFrame';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { spoken } from '@/ui/spoken';
import { useTheme } from '@/ui/theme';
import { MaxFontScale, rung, Space } from '@/ui/tokens';

import { isValidOfferAmount } from './offer';

const MAX_DIGITS = 9;

export type OfferSheetProps = {
  visible: boolean;
  title: string;
  submitLabel: string;
  listingPriceMxn?: number | null;
  /** The amount of the offer that is being countered. */
  counteringMxn?: number | null;
  amount: string;
  onChangeAmount: (digits: string) => void;
  error: string | null;
  pending: boolean;
  onSubmit: () => void;
  onBuyAtListingPrice?: () => void;
  onClose: () => void;
  onShow?: () => void;
  onDismiss?: () => void;
};

/** Where an offer or a counter-offer is typed. */
export function OfferSheet(given: OfferSheetProps) {
  const { translate, language } = useTranslate();
  const { visible, onClose, onShow, onDismiss } = given;
  // Its owner forgets what the sheet was open for as it closes; on its way out it stays as it was.
  const [lastShown, setLastShown] = useState(given);
  if (visible && given !== lastShown) setLastShown(given);
  const shown = visible ? given : lastShown;
  const { counteringMxn, listingPriceMxn, onBuyAtListingPrice, pending } = shown;
  const priced = (pesos: number) => ({ price: formatPrice(pesos, language) });

  return (
    <Sheet
      {...{ visible, onClose, onShow, onDismiss }}
      title={shown.title}
      avoidKeyboard
      scrollable
      anchor="adaptive"
      testID="offer-sheet"
    >
      <View style={{ gap: Space.md }}>
        {counteringMxn != null && (
          <Note>{translate('offers.countering', priced(counteringMxn))}</Note>
        )}
        {onBuyAtListingPrice && isValidOfferAmount(listingPriceMxn) ? (
          <>
            <BuyRow priceMxn={listingPriceMxn} disabled={pending} onPress={onBuyAtListingPrice} />
            <Note>{translate('offers.orProposeAnother')}</Note>
          </>
        ) : (
          listingPriceMxn != null && (
            <Note>{translate('offers.listingPrice', priced(listingPriceMxn))}</Note>
          )
        )}
        <AmountField {...shown} />
        <ServerError message={shown.error} />
        <View style={{ flexDirection: 'row', gap: Space.md, marginTop: Space.xs }}>
          <Button
            title={translate('common.cancel')}
            variant="secondary"
            onPress={onClose}
            style={HALF}
          />
          <Button
            title={shown.submitLabel}
            loading={pending}
            onPress={shown.onSubmit}
            style={HALF}
          />
        </View>
      </View>
    </Sheet>
  );
}

const HALF = { flex: 1, paddingHorizontal: Space.sm };

function Note({ children }: { children: string }) {
  return (
    <Text rung="bodySmall" color="textSecondary" scale="form">
      {children}
    </Text>
  );
}

type BuyRowProps = { priceMxn: number; disabled: boolean; onPress: () => void };

function BuyRow({ priceMxn, disabled, onPress }: BuyRowProps) {
  const { translate, language } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const label = translate('offers.buyAtListingPrice');
  const price = formatPrice(priceMxn, language);
  return (
    <Pressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={spoken(label, price)}
      feedback="surface"
      disabled={disabled}
      onPress={onPress}
      style={disabled && { opacity: 0.45 }}
    >
      <FieldFrame hovered={isHovered} style={{ paddingVertical: Space.sm }}>
        <Text weight="semibold" scale="form" style={{ flex: 1 }}>
          {label}
        </Text>
        <Text rung="bodyLarge" weight="heavy" color="tint" scale="form">
          {price}
        </Text>
      </FieldFrame>
    </Pressable>
  );
}

function AmountField({ amount, onChangeAmount, error, pending, onSubmit }: OfferSheetProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame focused={isFocused} error={error !== null}>
      <AmountInput
        {...focusProps}
        value={amount}
        maxDigits={MAX_DIGITS}
        onChangeDigits={onChangeAmount}
        onSubmitEditing={pending ? undefined : onSubmit}
        blurOnSubmit={false}
        autoComplete="off"
        placeholder={translate('offers.amountPlaceholder')}
        maxFontSizeMultiplier={MaxFontScale.form}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, rung('headline', 'semibold'), { color: theme.text }]}
      />
    </FieldFrame>
  );
}
