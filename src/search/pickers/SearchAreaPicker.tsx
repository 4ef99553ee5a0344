import { useDeferredValue, useState } from 'react';
import { View } from 'react-native';

import { useSearchResultCount, type SearchListingsFilters } from '@/data/listings/search';
import { PickerSearchField } from '@/data/location/PickerSearchField';
import { ALL_SEARCH_AREA, searchAreaParams, type SearchArea } from '@/data/location/search-area';
import { Divider } from '@/ui/controls/Divider';
import { CloseButton } from '@/ui/controls/HeaderButtons';
import { Icon } from '@/ui/controls/Icon';
import { ScrollWhenTight } from '@/ui/controls/ScrollWhenTight';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop, useShareOfHeight } from '@/ui/device';
import { useTranslate, type Translate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space } from '@/ui/tokens';

import { AreaLists } from './AreaLists';
import { CurrentLocationRow } from './CurrentLocationRow';
import { PickerFooter } from './PickerFooter';
import { PickerPanel, type PickerProps } from './PickerPanel';
import { RadiusRail } from './RadiusRail';

const DIALOG = { maxWidth: 760, height: 660, borderRadius: Radius.lg };

const LISTS_MIN_HEIGHT = 108;

function viewResultsLabel(count: number | undefined, translate: Translate) {
  if (count === undefined) return translate('search.viewResults');
  if (count >= 1000) return translate('search.viewResultsCapped');
  return translate('search.viewResultsCount', { count });
}

const stateOf = (area: SearchArea) => ('stateName' in area ? area.stateName : null);

type AreaChoiceProps = PickerProps & {
  value: SearchArea;
  /** Everything of the search but its area. */
  baseFilters: SearchListingsFilters;
  onApply: (area: SearchArea) => void;
};

function AreaChoice({ visible, value, baseFilters, onApply, onClose }: AreaChoiceProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const [pending, setPending] = useState(value);
  const [activeState, setActiveState] = useState(stateOf(value));
  const [search, setSearch] = useState('');
  // The typed letter shows at once; the rows follow in slices that leave room for the next one.
  const searched = useDeferredValue(search);
  const count = useSearchResultCount(
    { ...baseFilters, ...searchAreaParams(pending) },
    { enabled: visible },
  );

  function choose(area: SearchArea) {
    setPending(area);
    if (area.mode !== 'radius') setActiveState(stateOf(area));
  }

  return (
    <>
      <ScrollWhenTight>
        <CurrentLocationRow />
        <RadiusRail area={pending} onChoose={choose} />
      </ScrollWhenTight>
      <View style={{ paddingVertical: Space.md, paddingHorizontal: Space.lg }}>
        <PickerSearchField
          value={search}
          onChangeText={setSearch}
          placeholder={translate('location.searchCity')}
          leading={<Icon name="search" size="sm" color={theme.textSecondary} />}
        />
      </View>
      <Divider />
      <View style={{ flex: 1, minHeight: LISTS_MIN_HEIGHT }}>
        <AreaLists search={searched} area={pending} activeState={activeState} onChoose={choose} />
      </View>
      <PickerFooter
        resetLabel={translate('search.area.reset')}
        onReset={() => choose(ALL_SEARCH_AREA)}
        applyLabel={viewResultsLabel(count.data, translate)}
        applying={count.isLoading}
        onApply={() => {
          onApply(pending);
          onClose();
        }}
      />
    </>
  );
}

export function SearchAreaPicker(props: AreaChoiceProps) {
  const { visible, mobileTop, onClose } = props;
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const shareOfHeight = useShareOfHeight();
  const title = translate('search.area.title');
  return (
    <PickerPanel
      visible={visible}
      mobileTop={mobileTop}
      onClose={onClose}
      label={title}
      backdropLabel={translate('common.close')}
      testID="search-area-panel"
      height={{ share: 0.76, max: 620 }}
      centeredStyle={isDesktop && [DIALOG, { maxHeight: shareOfHeight(0.88) }]}
    >
      {isDesktop && (
        <View
          style={[
            Layout.rowBetween,
            { padding: Space.sm, paddingLeft: Space.lg, paddingBottom: 0 },
          ]}
        >
          <Text accessibilityRole="header" rung="headline">
            {title}
          </Text>
          <CloseButton onPress={onClose} />
        </View>
      )}
      <AreaChoice {...props} />
    </PickerPanel>
  );
}
