import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { searchAreaShortLabel } from '@/data/location/search-area';
import { Divider } from '@/ui/controls/Divider';
import { BackButton } from '@/ui/controls/HeaderButtons';
import { SearchPill } from '@/ui/controls/SearchPill';
import { useScreenStyle } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { SearchAreaPicker } from '../pickers/SearchAreaPicker';
import { SearchCategoryPicker } from '../pickers/SearchCategoryPicker';
import { SearchFilterPicker } from '../pickers/SearchFilterPicker';
import { SaveSearchButton } from '../saved/SaveSearchButton';
import { SEARCH_ROW } from '../search-row';
import { useImageSearchLauncher } from '../useImageSearchLauncher';
import { useRotatingPlaceholder } from '../useRotatingPlaceholder';
import { ImageQueryChip } from './ImageQueryChip';
import { ResultsGrid } from './ResultsGrid';
import { SearchSortBar } from './SearchSortBar';
import type { Search } from './useSearch';

type Picker = 'area' | 'category' | 'filters';

export function PhoneResults({ search }: { search: Search }) {
  const { query, photoUri, filters, dispatch } = search;
  const { translate } = useTranslate();
  const router = useRouter();
  const screenStyle = useScreenStyle();
  const rotatingPlaceholder = useRotatingPlaceholder({ enabled: !query && !photoUri });
  const photoSearch = useImageSearchLauncher();
  const [openPicker, setOpenPicker] = useState<Picker | null>(null);
  const [pickerTop, setPickerTop] = useState(0);

  const opener = (picker: Picker) => (top: number) => {
    setPickerTop(top);
    setOpenPicker(picker);
  };
  const panel = (picker: Picker) => ({
    visible: openPicker === picker,
    mobileTop: pickerTop,
    onClose: () => setOpenPicker(null),
  });

  return (
    <View style={screenStyle}>
      <View style={[SEARCH_ROW, { paddingBottom: Space.hair }]}>
        <BackButton />
        {photoUri ? (
          <ImageQueryChip
            uri={photoUri}
            onClear={() => router.replace('/search')}
            style={{ flex: 1 }}
          />
        ) : (
          <SearchPill
            query={query}
            placeholder={translate('search.placeholder')}
            displayPlaceholder={rotatingPlaceholder}
            onPress={() =>
              router.replace({ pathname: '/search', params: query ? { q: query } : {} })
            }
            onCameraPress={photoSearch.start}
            cameraBusy={photoSearch.pending}
            style={{ flex: 1 }}
          />
        )}
        {!search.isByPhoto && <SaveSearchButton {...search.saving} variant="icon" />}
      </View>
      <SearchSortBar
        sort={filters.sort}
        onSortChange={(sort) => dispatch({ type: 'sort', sort })}
        areaLabel={searchAreaShortLabel(filters.area, translate('search.zone'))}
        areaActive={filters.area.mode !== 'all'}
        areaOpen={openPicker === 'area'}
        onOpenArea={opener('area')}
        categoryActive={filters.categoryId !== null}
        categoryOpen={openPicker === 'category'}
        onOpenCategory={opener('category')}
        filtersActive={search.priceLabel !== null}
        filtersOpen={openPicker === 'filters'}
        onOpenFilters={opener('filters')}
      />
      <Divider />
      <ResultsGrid search={search} />
      <SearchAreaPicker
        {...panel('area')}
        value={filters.area}
        baseFilters={search.baseFilters}
        onApply={(area) => dispatch({ type: 'area', area })}
      />
      <SearchCategoryPicker
        {...panel('category')}
        categories={search.taxonomy.categories}
        categoryId={filters.categoryId}
        subcategoryId={filters.subcategoryId}
        itemTypeId={filters.itemTypeId}
        onApply={(categoryId, subcategoryId, itemTypeId) =>
          dispatch({ type: 'taxonomy', categoryId, subcategoryId, itemTypeId })
        }
      />
      <SearchFilterPicker
        {...panel('filters')}
        minPrice={filters.minPrice}
        maxPrice={filters.maxPrice}
        onApply={(min, max) => dispatch({ type: 'price', min, max })}
      />
      {photoSearch.surface}
    </View>
  );
}
