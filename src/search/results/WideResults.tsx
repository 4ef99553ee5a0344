import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { searchAreaLabel, searchAreaShortLabel } from '@/data/location/search-area';
import { useTranslate } from '@/ui/i18n';
import { ScreenShell } from '@/ui/ScreenShell';
import { Layout, LayoutSpacing, Space, WideContentWidth } from '@/ui/tokens';

import { SearchAreaPicker } from '../pickers/SearchAreaPicker';
import { SaveSearchButton } from '../saved/SaveSearchButton';
import { ImageQueryChip } from './ImageQueryChip';
import { AreaPill, SortPill } from './pills';
import { ResultCount } from './ResultCount';
import { ResultsGrid } from './ResultsGrid';
import { SearchFilterSidebar, SIDEBAR_WIDTH } from './SearchFilterSidebar';
import { TaxonomyChipRow } from './TaxonomyChipRow';
import type { Search } from './useSearch';

const COLUMN_GAP = Space.xxl;

function ResultsHeader({ search, onOpenArea }: { search: Search; onOpenArea: () => void }) {
  const { query, photoUri, filters, dispatch, taxonomy } = search;
  const { translate } = useTranslate();
  const router = useRouter();
  const anywhere = translate('search.zone');
  return (
    <View
      style={{
        gap: Space.md,
        paddingTop: Space.xl,
        paddingBottom: Space.sm,
        marginHorizontal: -Space.xs,
      }}
    >
      {photoUri && (
        <ImageQueryChip
          uri={photoUri}
          onClear={() => router.replace('/search')}
          style={{ alignSelf: 'flex-start' }}
        />
      )}
      <View style={[Layout.rowBetween, { flexWrap: 'wrap', gap: Space.md }]}>
        <ResultCount results={search.results} query={query} />
        <View style={Layout.row2}>
          {!search.isByPhoto && <SaveSearchButton {...search.saving} />}
          <AreaPill
            label={searchAreaShortLabel(filters.area, anywhere)}
            fullLabel={searchAreaLabel(filters.area, anywhere)}
            active={filters.area.mode !== 'all'}
            onPress={onOpenArea}
          />
          <SortPill value={filters.sort} onChange={(sort) => dispatch({ type: 'sort', sort })} />
        </View>
      </View>
      <TaxonomyChipRow
        categories={taxonomy.categories}
        subcategories={taxonomy.subcategories}
        itemTypes={taxonomy.itemTypes}
        categoryId={filters.categoryId}
        subcategoryId={filters.subcategoryId}
        itemTypeId={filters.itemTypeId}
        onCategory={(categoryId) => dispatch({ type: 'taxonomy', categoryId })}
        onSubcategory={(id) => dispatch({ type: 'subcategory', id })}
        onItemType={(id) => dispatch({ type: 'itemType', id })}
        priceLabel={search.priceLabel}
        onClearPrice={() => dispatch({ type: 'clearPrice' })}
        onClearAll={() => dispatch({ type: 'clearAll' })}
      />
    </View>
  );
}

export function WideResults({ search }: { search: Search }) {
  const { query, filters, dispatch } = search;
  const width = Math.min(useWindowDimensions().width, WideContentWidth);
  const [isAreaOpen, setIsAreaOpen] = useState(false);

  return (
    <ScreenShell header={{ query: query || undefined, maxWidth: WideContentWidth }}>
      <View
        style={{
          ...Layout.contentWidth,
          maxWidth: WideContentWidth,
          flexDirection: 'row',
          gap: COLUMN_GAP,
          paddingHorizontal: LayoutSpacing.pageGutter,
        }}
      >
        <SearchFilterSidebar
          minPrice={filters.minPrice}
          maxPrice={filters.maxPrice}
          onMinPriceChange={(min) => dispatch({ type: 'price', min })}
          onMaxPriceChange={(max) => dispatch({ type: 'price', max })}
          categoryId={filters.categoryId}
          onCategoryChange={(categoryId) => dispatch({ type: 'taxonomy', categoryId })}
        />
        <ResultsGrid
          search={search}
          availableWidth={width - 2 * LayoutSpacing.pageGutter - SIDEBAR_WIDTH - COLUMN_GAP}
          header={<ResultsHeader search={search} onOpenArea={() => setIsAreaOpen(true)} />}
        />
      </View>
      <SearchAreaPicker
        visible={isAreaOpen}
        value={filters.area}
        baseFilters={search.baseFilters}
        onApply={(area) => dispatch({ type: 'area', area })}
        onClose={() => setIsAreaOpen(false)}
      />
    </ScreenShell>
  );
}
