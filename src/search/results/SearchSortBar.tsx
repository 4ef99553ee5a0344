import { useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { Rail } from '@/ui/controls/Rail';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Space } from '@/ui/tokens';

import { nextPriceSort, RELEVANCE_SORTS, type SearchSort } from '../filters';
import { BarItem, PriceCarets } from './BarItem';
import { SortMenu } from './SortMenu';

/** Kept free under the bar, so that no strip of the results shows above a panel. */
const GAP_BELOW = Space.sm;

/** From here on the items would stand far apart if they shared the bar's width. */
const WIDE = 600;

/** Gets the height in the window at which the panel is to hang. */
type Opener = (top: number) => void;

type SearchSortBarProps = {
  sort: SearchSort;
  onSortChange: (sort: SearchSort) => void;
  areaLabel: string;
  areaActive: boolean;
  areaOpen: boolean;
  onOpenArea: Opener;
  categoryActive: boolean;
  categoryOpen: boolean;
  onOpenCategory: Opener;
  filtersActive: boolean;
  filtersOpen: boolean;
  onOpenFilters: Opener;
};

export function SearchSortBar({ sort, onSortChange, ...panels }: SearchSortBarProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const isWide = useWindowDimensions().width >= WIDE;
  const bar = useRef<View>(null);
  const [menu, setMenu] = useState({ visible: false, top: 0 });
  const isByRelevance = RELEVANCE_SORTS.includes(sort);
  const closeMenu = () => setMenu({ ...menu, visible: false });

  function hang(open: Opener) {
    closeMenu();
    // On Android `measureInWindow` counts from below the status bar, and the panel from above it.
    bar.current?.measure((_x, _y, _width, height, _pageX, pageY) =>
      open(height ? pageY + height + GAP_BELOW : 0),
    );
  }

  return (
    <View
      ref={bar}
      collapsable={false}
      testID="search-sort-bar"
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        paddingRight: Space.md,
        marginBottom: GAP_BELOW,
      }}
    >
      <Rail
        keyboardShouldPersistTaps="handled"
        style={{ flex: 1 }}
        contentContainerStyle={{
          flexGrow: 1,
          justifyContent: isWide ? 'flex-start' : 'space-between',
          gap: isWide ? Space.xl : Space.md,
          paddingHorizontal: Space.md,
        }}
      >
        <BarItem
          label={translate(`search.sort.${isByRelevance ? sort : 'best'}`)}
          accessibilityLabel={translate('search.sortLabel')}
          active={isByRelevance}
          isOpen={menu.visible}
          onPress={() =>
            menu.visible ? closeMenu() : hang((top) => setMenu({ visible: true, top }))
          }
        />
        <BarItem
          label={translate('search.sort.priceToggle')}
          accessibilityLabel={translate(`search.sort.${isByRelevance ? 'priceToggle' : sort}`)}
          active={!isByRelevance}
          onPress={() => onSortChange(nextPriceSort(sort))}
        >
          <PriceCarets sort={sort} />
        </BarItem>
        <BarItem
          label={panels.areaLabel}
          accessibilityLabel={translate('search.zone')}
          active={panels.areaActive}
          isOpen={panels.areaOpen}
          onPress={() => hang(panels.onOpenArea)}
        />
        <BarItem
          label={translate('search.category')}
          active={panels.categoryActive}
          isOpen={panels.categoryOpen}
          onPress={() => hang(panels.onOpenCategory)}
        />
      </Rail>
      <View
        style={{
          width: StyleSheet.hairlineWidth,
          height: 18,
          marginRight: Space.md,
          backgroundColor: theme.border,
        }}
      />
      <BarItem
        label={translate('search.filters')}
        active={panels.filtersActive}
        isOpen={panels.filtersOpen}
        onPress={() => hang(panels.onOpenFilters)}
      />
      <SortMenu
        {...menu}
        sorts={RELEVANCE_SORTS}
        value={sort}
        onChange={onSortChange}
        onClose={closeMenu}
      />
    </View>
  );
}
