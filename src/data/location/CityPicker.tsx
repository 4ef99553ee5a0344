import { useDeferredValue } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import { RowsLoadError } from '@/data/MissingRows';
import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { useAllCities } from './cities';
import { CityList, type CityListProps } from './CityList';
import { PickerSearchField } from './PickerSearchField';

type CityPickerListProps = CityListProps & {
  onSearchChange: (text: string) => void;
  isLoading?: boolean;
  isError?: boolean;
  onRetry?: () => void;
};

/** Cities by search, by size or by state. The caller holds what is searched and browsed. */
function CityPickerList({
  cities,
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
  const { height } = useWindowDimensions();
  // The typed letter shows at once; the rows follow in slices that leave room for the next one.
  const searched = useDeferredValue(search);

  function handleSearchChange(text: string) {
    onSearchChange(text);
    if (text.trim()) onBrowseState();
  }

  // As tall as the sheet allows, however few rows there are: the field stays under the finger.
  return (
    <View style={{ height, flexShrink: 1, gap: Space.sm }}>
      <PickerSearchField
        value={search}
        onChangeText={handleSearchChange}
        placeholder={translate('location.searchCity')}
      />
      {isLoading && <Loader style={{ alignSelf: 'center', margin: Space.xl }} />}
      {!isLoading && isError && <RowsLoadError onRetry={onRetry} />}
      {!isLoading && !isError && (
        <CityList
          cities={cities}
          search={searched}
          browsedState={browsedState}
          onBrowseState={onBrowseState}
          selectedId={selectedId}
          selectingId={selectingId}
          onSelect={onSelect}
          listHeader={listHeader}
        />
      )}
    </View>
  );
}

type AllCitiesListProps = Omit<CityPickerListProps, 'cities' | 'isLoading' | 'isError' | 'onRetry'>;

/** Reads the cities when its sheet opens, also when that has failed before. */
export function AllCitiesList(props: AllCitiesListProps) {
  const cities = useAllCities();
  const hasFailed = hasLoadFailed(cities);
  return (
    <CityPickerList
      {...props}
      cities={cities.data}
      isLoading={!cities.data && !hasFailed}
      isError={!cities.data && hasFailed}
      onRetry={() => void cities.refetch()}
    />
  );
}
