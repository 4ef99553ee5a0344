import type { ReactElement } from 'react';
import { FlatList, View, type FlatListProps } from 'react-native';

import {
  ALL_SEARCH_AREA,
  allCitiesQuery,
  filterCities,
  groupAreaCities,
  popularAreaCities,
  useAllCities,
  type City,
  type SearchArea,
} from '@/data/location/cities';
import { NoRows } from '@/data/location/PickerRows';
import { MissingRows } from '@/data/MissingRows';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';

import { ColumnTitle, GroupRow, OPTION_LIST, OptionRow, TwoColumns } from './columns';

type Choice = { area: SearchArea; onChoose: (area: SearchArea) => void };

type CitiesProps = Choice &
  Pick<FlatListProps<City>, 'ListEmptyComponent' | 'keyboardShouldPersistTaps'> & {
    cities: readonly City[];
    header: ReactElement;
    showsState?: boolean;
  };

/** The capital's boroughs are cities of their own, and whoever chooses the capital means them too. */
const isWholeState = ({ name }: City) => name === 'Ciudad de México';

const areaOf = (city: City): SearchArea =>
  isWholeState(city)
    ? { mode: 'state', stateName: city.state_name }
    : { mode: 'city', cityId: city.id, cityName: city.name, stateName: city.state_name };

function Cities({ cities, header, showsState = false, area, onChoose, ...list }: CitiesProps) {
  return (
    <FlatList
      {...list}
      data={cities}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item: city }) => (
        <OptionRow
          label={city.name}
          detail={showsState ? city.state_name : undefined}
          selected={
            isWholeState(city)
              ? area.mode === 'state' && area.stateName === city.state_name
              : area.mode === 'city' && area.cityId === city.id
          }
          onPress={() => onChoose(areaOf(city))}
        />
      )}
      windowSize={5}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={OPTION_LIST}
      ListHeaderComponent={header}
    />
  );
}

type AreaListsProps = Choice & {
  search: string;
  /** The state whose cities are listed. */
  activeState: string | null;
};

/** The cities that fit what was typed; else the states, beside one's cities or the popular ones. */
export function AreaLists({ search, activeState, ...choice }: AreaListsProps) {
  const { area, onChoose } = choice;
  const { translate } = useTranslate();
  const cities = useAllCities().data;

  if (!cities) {
    return (
      <View style={Layout.centered}>
        <MissingRows list={allCitiesQuery} />
      </View>
    );
  }

  if (search.trim()) {
    return (
      <Cities
        {...choice}
        key={search}
        showsState
        cities={filterCities(cities, search)}
        header={<ColumnTitle>{translate('search.area.searchResults')}</ColumnTitle>}
        ListEmptyComponent={<NoRows text={translate('location.noCityResults')} />}
        keyboardShouldPersistTaps="handled"
      />
    );
  }

  const states = groupAreaCities(cities);
  const active = states.find(({ stateName }) => stateName === activeState);
  const wholeState = (stateName: string) => ({
    selected: area.mode === 'state' && area.stateName === stateName,
    onPress: () => onChoose({ mode: 'state', stateName }),
  });

  const groups = (
    <>
      <GroupRow
        label={translate('search.area.allMexico')}
        selected={area.mode === 'all'}
        active={activeState === null}
        onPress={() => onChoose(ALL_SEARCH_AREA)}
      />
      {states.map(({ stateName }) => (
        <GroupRow
          key={stateName}
          label={stateName}
          active={stateName === activeState}
          {...wholeState(stateName)}
        />
      ))}
    </>
  );

  return (
    <TwoColumns groups={groups}>
      {active ? (
        <Cities
          {...choice}
          key={active.stateName}
          cities={active.cities.filter((city) => !isWholeState(city))}
          header={
            <>
              <ColumnTitle>
                {translate('search.area.citiesInState', { state: active.stateName })}
              </ColumnTitle>
              <OptionRow
                label={translate('search.area.allState', { state: active.stateName })}
                {...wholeState(active.stateName)}
              />
            </>
          }
        />
      ) : (
        <Cities
          {...choice}
          showsState
          cities={popularAreaCities(cities)}
          header={<ColumnTitle>{translate('search.area.popularCities')}</ColumnTitle>}
        />
      )}
    </TwoColumns>
  );
}
