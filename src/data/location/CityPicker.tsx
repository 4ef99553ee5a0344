import { useEffect, type ReactElement } from 'react';
import { FlatList, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Button } from '@/ui/controls/Button';
import { Loader } from '@/ui/controls/Loader';
import { Text } from '@/ui/controls/Text';
import { useFocus } from '@/ui/device';
import {
  FIELD_INPUT_RESET,
  FieldFrame,
  SINGLE_LINE_INPUT_FRAME,
  SingleLineInput,
} from '@/ui/fields/FieldFrame';
import { useTranslate } from '@/ui/i18n';
import { SheetList, type SheetListProps } from '@/ui/overlays/SheetList';
import { useTheme } from '@/ui/theme';
import { Control, Space, Type } from '@/ui/tokens';

import { filterCities, groupAreaCities, popularAreaCities, type City } from './cities';
import { CityRow, HeadingRow, StateRow } from './CityPickerRows';

const POPULAR_CITY_COUNT = 6;

type Row =
  | { kind: 'sectionTitle'; key: string; title: string }
  | { kind: 'state'; key: string; cityCount: number }
  | { kind: 'city'; key: string; city: City };

export type CityPickerListProps = {
  /** Nothing while they aren't loaded. */
  cities?: readonly City[];
  search: string;
  onSearchChange: (text: string) => void;
  browsedState?: string | null;
  onBrowseState: (stateName?: string) => void;
  selectedId?: number | null;
  /** The city whose choice is being completed. */
  selectingId?: number | null;
  onSelect: (city: City) => void;
  isLoading?: boolean;
  isError?: boolean;
  onRetry?: () => void;
  listHeader?: ReactElement;
};

const toCityRow = (city: City): Row => ({ kind: 'city', key: String(city.id), city });

function SearchField({
  search,
  onSearchChange,
}: {
  search: string;
  onSearchChange: (text: string) => void;
}) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const { isFocused, focusProps } = useFocus();
  return (
    <FieldFrame
      height={Control.md}
      focused={isFocused}
      style={{ backgroundColor: theme.backgroundElement }}
    >
      <SingleLineInput
        {...focusProps}
        value={search}
        onChangeText={onSearchChange}
        placeholder={translate('location.searchCity')}
        placeholderTextColor={theme.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        containerStyle={SINGLE_LINE_INPUT_FRAME}
        style={[FIELD_INPUT_RESET, Type.body, { color: theme.text }]}
      />
    </FieldFrame>
  );
}

function LoadError({ onRetry }: { onRetry?: () => void }) {
  const { translate } = useTranslate();
  return (
    <View style={{ alignItems: 'center', gap: Space.md, padding: Space.xl }}>
      <Text color="textSecondary">{translate('common.loadErrorTitle')}</Text>
      {onRetry && (
        <Button
          variant="secondary"
          size="sm"
          icon="refresh"
          title={translate('common.retry')}
          onPress={onRetry}
        />
      )}
    </View>
  );
}

type RowsProps = {
  rows: Row[];
  renderRow: (row: Row) => ReactElement;
  listProps: SheetListProps;
  listHeader?: ReactElement;
  /** Another value puts the list back to its top. */
  level: string;
};

function Rows({ rows, renderRow, listProps, listHeader, level }: RowsProps) {
  const { translate } = useTranslate();
  const { ref, style, ...props } = listProps;
  useEffect(() => {
    (ref.current as FlatList | null)?.scrollToOffset({ offset: 0, animated: false });
  }, [ref, level]);

  return (
    <Animated.FlatList
      {...props}
      ref={ref}
      data={rows}
      keyExtractor={({ kind, key }) => `${kind}:${key}`}
      renderItem={({ item }) => renderRow(item)}
      keyboardDismissMode="on-drag"
      ListHeaderComponent={listHeader}
      ListEmptyComponent={
        <Text color="textSecondary" style={{ padding: Space.lg, textAlign: 'center' }}>
          {translate('location.noCityResults')}
        </Text>
      }
      style={[{ flexShrink: 1 }, style]}
    />
  );
}

/** Cities by search, by size or by state. The caller holds what is searched and browsed. */
export function CityPickerList({
  cities = [],
  search,
  onSearchChange,
  browsedState,
  onBrowseState,
  selectedId,
  selectingId,
  onSelect,
  isLoading = false,
  isError = false,
  onRetry,
  listHeader,
}: CityPickerListProps) {
  const { translate } = useTranslate();
  const isSearching = search.trim() !== '';
  const isSelecting = selectingId != null;

  function handleSearchChange(text: string) {
    onSearchChange(text);
    if (text.trim()) onBrowseState();
  }

  function buildRows(): Row[] {
    if (cities.length === 0) return [];
    if (isSearching) return filterCities(cities, search).map(toCityRow);
    const states = groupAreaCities(cities);
    if (browsedState) {
      const state = states.find(({ stateName }) => stateName === browsedState);
      return (state?.cities ?? []).map(toCityRow);
    }
    return [
      { kind: 'sectionTitle', key: 'popular', title: translate('location.popularCities') },
      ...popularAreaCities(cities, POPULAR_CITY_COUNT).map(toCityRow),
      { kind: 'sectionTitle', key: 'states', title: translate('location.browseByState') },
      ...states.map(({ stateName, cities }): Row => {
        return { kind: 'state', key: stateName, cityCount: cities.length };
      }),
    ];
  }

  function renderRow(row: Row) {
    if (row.kind === 'sectionTitle') return <HeadingRow title={row.title} />;
    if (row.kind === 'state') {
      return (
        <StateRow
          name={row.key}
          cityCount={row.cityCount}
          disabled={isSelecting}
          onPress={() => onBrowseState(row.key)}
        />
      );
    }
    const { city } = row;
    const status = city.id === selectingId ? 'selecting' : isSelecting ? 'disabled' : 'idle';
    return (
      <CityRow
        city={city}
        showsState={!browsedState}
        isSelected={city.id === selectedId}
        status={status}
        onPress={() => onSelect(city)}
      />
    );
  }

  return (
    <>
      <SearchField search={search} onSearchChange={handleSearchChange} />
      {isLoading && <Loader style={{ alignSelf: 'center', margin: Space.xl }} />}
      {!isLoading && isError && <LoadError onRetry={onRetry} />}
      {!isLoading && !isError && (
        <SheetList>
          {(listProps) => (
            <Rows
              rows={buildRows()}
              renderRow={renderRow}
              listProps={listProps}
              listHeader={listHeader}
              level={`${browsedState ?? ''}:${isSearching}`}
            />
          )}
        </SheetList>
      )}
    </>
  );
}
