import { useState } from 'react';
import { View } from 'react-native';

import { Divider } from '@/ui/controls/Divider';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { Text } from '@/ui/controls/Text';
import { FieldError } from '@/ui/fields/FieldError';
import { FormSection } from '@/ui/fields/FormSection';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Control, Layout, rung, Space, Type } from '@/ui/tokens';

import { useIsServiceCategory } from '../details/form-actions';
import {
  useFieldError,
  useFieldValue,
  useFormReading,
  useIsSectionInvalid,
  useListingForm,
} from '../form/form-context';
import { PesosInput } from './PesosInput';

const PRICE_MODES = ['sale', 'free'] as const;

function PriceRow({ label }: { label: string }) {
  const theme = useTheme();
  return (
    <>
      <View style={[Layout.row2, { paddingTop: Space.sm }]}>
        <PesosInput
          name="price"
          label={label}
          sign={
            <Text color="price" scale="form" style={rung('heading', 'heavy')}>
              $
            </Text>
          }
          figures={{ ...rung('display', 'heavy'), color: theme.price }}
          style={{ flex: 1 }}
        />
        <Text rung="label" color="textSecondary" scale="form">
          MXN
        </Text>
      </View>
      <FieldError message={useFieldError('price')} />
    </>
  );
}

function OriginalPriceRow({ autoFocus }: { autoFocus: boolean }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const label = translate('listing.originalPrice');
  return (
    <>
      <Divider />
      <View style={[Layout.row2, { minHeight: Control.md }]}>
        <Text weight="semibold" scale="form" style={{ flex: 1 }}>
          {label}
        </Text>
        <PesosInput
          name="original_price"
          label={label}
          sign={
            <Text color="textSecondary" scale="form">
              $
            </Text>
          }
          autoFocus={autoFocus}
          figures={{ ...Type.body, color: theme.text }}
          style={{ width: 96 }}
        />
      </View>
      <FieldError message={useFieldError('original_price')} />
    </>
  );
}

function AddOriginalPrice({ onPress }: { onPress: () => void }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={6}
      onPress={onPress}
      style={[Layout.row1, { alignSelf: 'flex-start', paddingVertical: Space.sm }]}
    >
      <Icon name="add" size="sm" color={theme.accentOnChrome} />
      <Text rung="label" color="accentOnChrome" scale="form">
        {translate('listing.addOriginalPrice')}
      </Text>
    </Pressable>
  );
}

function OriginalPrice({ isShown, onReveal }: { isShown: boolean; onReveal: () => void }) {
  const [wasShown] = useState(isShown);
  return isShown ? (
    <OriginalPriceRow autoFocus={!wasShown} />
  ) : (
    <AddOriginalPrice onPress={onReveal} />
  );
}

export function PriceSection() {
  const { translate } = useTranslate();
  const form = useListingForm();
  const mode = useFieldValue('price_mode');
  const isInvalid = useIsSectionInvalid('price');
  const isService = useIsServiceCategory();
  const hasOriginal = useFormReading((state) => state.values().original_price !== '');
  const [showsOriginal, setShowsOriginal] = useState(hasOriginal);
  if (hasOriginal && !showsOriginal) setShowsOriginal(true);

  return (
    <FormSection
      title={translate(isService ? 'listing.priceFrom' : 'listing.priceMode')}
      invalid={isInvalid}
    >
      <View style={{ paddingBottom: mode === 'free' ? Space.sm : 0 }}>
        <SegmentedTabs
          variant="flat"
          segments={PRICE_MODES.map((value) => ({
            value,
            label: translate(`listing.priceModes.${value}`),
          }))}
          value={mode}
          onChange={(price_mode) => form.set({ price_mode })}
        />
      </View>
      {mode === 'sale' && (
        <>
          <PriceRow label={translate(isService ? 'listing.priceFrom' : 'listing.price')} />
          {!isService && (
            <OriginalPrice isShown={showsOriginal} onReveal={() => setShowsOriginal(true)} />
          )}
        </>
      )}
    </FormSection>
  );
}
