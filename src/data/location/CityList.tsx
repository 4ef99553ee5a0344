import { memo, useEffect, type ReactElement } from 'react';
import type { FlatList } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { SheetList, type SheetListProps } from '@/ui/overlays/SheetList';
import { useTheme } from '@/ui/theme';
import { IconSize } from '@/ui/tokens';

import { formatCityLabel, type City } from './cities';
import { cityPickerRows, type CityPickerRow } from './city-rows';
import { HeadingRow, NoRows, PickerRow, ROW_BLEED } from './PickerRows';

export type CityListProps = {
  /** Nothing while they aren't loaded. */
  cities?: readonly City[];
  search: string;
  browsedState?: string | null;
  onBrowseState: (stateName?: string) => void;
  selectedId?: number | null;
  /** The city whose choice is being completed. */
  selectingId?: number | null;
  onSelect: (city: City) => void;
  listHeader?: ReactElement;
};

type RowProps = Omit<CityListProps, 'cities' | 'search' | 'listHeader'>;

// Most cities stay from one key press to the next, and must not be drawn again.
const CityRow = memo(function CityRow(props: RowProps & { city: City }) {
  const { city, browsedState, selectedId, selectingId, onSelect } = props;
  const theme = useTheme();
  const isSelected = city.id === selectedId;
  const isSelecting = city.id === selectingId;
  const waiting = selectingId == null ? 'idle' : 'heldBack';
  const mark = isSelected && <Icon name="checkmark-circle" color={theme.onTintSoft} />;
  return (
    <PickerRow
      title={city.name}
      subtitle={browsedState ? undefined : city.state_name}
      accessibilityLabel={formatCityLabel(city) ?? undefined}
      isSelected={isSelected}
      status={isSelecting ? 'busy' : waiting}
      trailing={isSelecting ? <Loader size={IconSize.md} /> : mark}
      onPress={() => onSelect(city)}
    />
  );
});

function StateRow(props: RowProps & { name: string; cityCount: number }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const countText = translate('location.stateCityCount', { count: props.cityCount });
  return (
    <PickerRow
      title={props.name}
      subtitle={countText}
      accessibilityLabel={props.name}
      accessibilityHint={countText}
      status={props.selectingId == null ? 'idle' : 'heldBack'}
      trailing={<Icon name="chevron-forward" size="sm" color={theme.textSecondary} />}
      onPress={() => props.onBrowseState(props.name)}
    />
  );
}

function renderRow(row: CityPickerRow, props: RowProps) {
  if (row.kind === 'sectionTitle') return <HeadingRow title={row.title} />;
  if (row.kind === 'city') return <CityRow {...props} city={row.city} />;
  return <StateRow {...props} name={row.key} cityCount={row.cityCount} />;
}

function Rows({ list, ...props }: CityListProps & { list: SheetListProps }) {
  const { cities, search, listHeader, ...rowProps } = props;
  const { browsedState } = rowProps;
  const { ref, style, ...listProps } = list;
  const { translate } = useTranslate();

  useEffect(() => {
    (ref.current as FlatList | null)?.scrollToOffset({ offset: 0, animated: false });
  }, [ref, browsedState, search]);

  return (
    <Animated.FlatList
      {...listProps}
      ref={ref}
      data={cityPickerRows(cities, search, browsedState, translate)}
      keyExtractor={({ kind, key }) => `${kind}:${key}`}
      renderItem={({ item }) => renderRow(item, rowProps)}
      windowSize={3}
      // On the web any scrolling counts as a drag, also the jump to the top while somebody types.
      keyboardDismissMode={process.env.EXPO_OS === 'web' ? 'none' : 'on-drag'}
      ListHeaderComponent={listHeader}
      ListEmptyComponent={<NoRows text={translate('location.noCityResults')} />}
      style={[ROW_BLEED, style]}
    />
  );
}

export function CityList(props: CityListProps) {
  return <SheetList>{(list) => <Rows {...props} list={list} />}</SheetList>;
}
