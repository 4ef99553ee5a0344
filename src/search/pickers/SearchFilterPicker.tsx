import { useState } from 'react';
import { View } from 'react-native';

import { ScrollWhenTight } from '@/ui/controls/ScrollWhenTight';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { PickerFooter } from './PickerFooter';
import { PickerPanel, type PickerProps } from './PickerPanel';
import { PriceField } from './PriceField';

type PriceChoiceProps = {
  minPrice: string;
  maxPrice: string;
  onApply: (minPrice: string, maxPrice: string) => void;
  onClose: () => void;
};

function PriceChoice({ minPrice, maxPrice, onApply, onClose }: PriceChoiceProps) {
  const { translate } = useTranslate();
  const [min, setMin] = useState(minPrice);
  const [max, setMax] = useState(maxPrice);

  function apply() {
    onApply(min, max);
    onClose();
  }

  return (
    <>
      <ScrollWhenTight>
        <View style={{ gap: Space.sm, padding: Space.lg, paddingBottom: Space.xl }}>
          <Text accessibilityRole="header" rung="headline">
            {translate('search.filters')}
          </Text>
          <Text rung="labelStrong" color="textSecondary" style={{ marginTop: Space.sm }}>
            {translate('search.price')}
          </Text>
          <View style={Layout.row2}>
            <View style={{ flex: 1 }}>
              <PriceField
                value={min}
                onChange={setMin}
                onSubmit={apply}
                placeholder={translate('search.minPrice')}
              />
            </View>
            <Text aria-hidden color="textSecondary">
              –
            </Text>
            <View style={{ flex: 1 }}>
              <PriceField
                value={max}
                onChange={setMax}
                onSubmit={apply}
                placeholder={translate('search.maxPrice')}
              />
            </View>
          </View>
        </View>
      </ScrollWhenTight>
      <PickerFooter
        resetLabel={translate('search.area.reset')}
        onReset={() => {
          setMin('');
          setMax('');
        }}
        applyLabel={translate('search.applyFilters')}
        onApply={apply}
      />
    </>
  );
}

export function SearchFilterPicker({
  visible,
  mobileTop,
  ...choice
}: PickerProps & PriceChoiceProps) {
  const { translate } = useTranslate();
  return (
    <PickerPanel
      visible={visible}
      mobileTop={mobileTop}
      onClose={choice.onClose}
      label={translate('search.filters')}
      testID="search-filter-panel"
    >
      <PriceChoice {...choice} />
    </PickerPanel>
  );
}
