import { useState } from 'react';

import { allCitiesQuery, filterCities, useAllCities } from '@/data/location/cities';
import { MissingRows } from '@/data/MissingRows';
import { SelectField } from '@/ui/fields/SelectField';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';

import { useFieldError, useFieldValue, useListingForm } from '../form/form-context';

export function CityField() {
  const { textPlaceholder } = useTheme();
  const { translate } = useTranslate();
  const form = useListingForm();
  const cityId = useFieldValue('city_id');
  const [search, setSearch] = useState('');
  const placeholder = translate('listing.selectCity');
  const cities = useAllCities().data;

  return (
    <SelectField
      variant="row"
      label={translate('listing.city')}
      placeholder={placeholder}
      placeholderTextColor={textPlaceholder}
      searchable
      searchValue={search}
      searchPlaceholder={placeholder}
      noMatches={translate('location.noCityResults')}
      onSearchChange={setSearch}
      options={filterCities(cities ?? [], search).map(({ id, name, state_name }) => ({
        id,
        label: name,
        sublabel: state_name,
      }))}
      missing={!cities && <MissingRows list={allCitiesQuery} />}
      value={cityId ?? null}
      displayValue={cities?.find(({ id }) => id === cityId)?.name}
      error={useFieldError('city_id')}
      onChange={(city_id) => form.set({ city_id })}
    />
  );
}
