import { useRouter } from 'expo-router';
import { Text, useWindowDimensions, View } from 'react-native';

import {
  categoryAisle,
  categoryIcon,
  FEATURED_CATEGORY_COUNT,
  featuredCategories,
  useTaxonomyShortName,
  type Category,
} from '@/data/taxonomy';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Rail } from '@/ui/controls/Rail';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { useAisleTone, useTheme, useTone } from '@/ui/theme';
import { MaxFontScale, Radius, rung, Space } from '@/ui/tokens';

const DISC = 52;
const TILE_WIDTH = 76;
const LABEL_HEIGHT = 28;

/** A long word may reach into the room beside its neighbours' labels. */
const LABEL_OVERHANG = 5;

/** With the free tile and the see-all tile. */
const TILES = FEATURED_CATEGORY_COUNT + 2;

/** From here on all tiles fit with space between them. */
const ROOMY_WIDTH = 1024;

const RESULTS = '/search/results';

function useTileSize() {
  const scale = Math.min(useWindowDimensions().fontScale, MaxFontScale.chrome);
  return { width: TILE_WIDTH * scale, labelHeight: LABEL_HEIGHT * scale };
}

type TileProps = {
  icon: IconName;
  label: string;
  discColor: string;
  iconColor: string;
  onPress: () => void;
};

function Tile({ icon, label, discColor, iconColor, onPress }: TileProps) {
  const theme = useTheme();
  const { width, labelHeight } = useTileSize();
  const { isHovered, hoverProps } = useHover();
  const isOneWord = !label.includes(' ');
  const labelWidth = width + 2 * LABEL_OVERHANG;
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => ({
        width,
        alignItems: 'center',
        gap: 6,
        opacity: pressed || isHovered ? 0.65 : 1,
      })}
    >
      <View
        style={{
          width: DISC,
          height: DISC,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          backgroundColor: discColor,
        }}
      >
        <Icon name={icon} size="lg" color={iconColor} />
      </View>
      <Text
        numberOfLines={isOneWord ? 1 : 2}
        adjustsFontSizeToFit={isOneWord}
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={{
          ...rung('micro', 'semibold'),
          lineHeight: 13,
          minHeight: labelHeight,
          width: labelWidth,
          maxWidth: labelWidth,
          textAlign: 'center',
          color: theme.text,
        }}
      >
        {label}
      </Text>
    </PlainPressable>
  );
}

function CategoryTile({ category }: { category: Category }) {
  const router = useRouter();
  const shortName = useTaxonomyShortName();
  const { soft, onSoft } = useAisleTone(categoryAisle(category.slug));
  const params = { categoryId: String(category.id) };
  return (
    <Tile
      icon={categoryIcon(category.slug)}
      label={shortName(category)}
      discColor={soft}
      iconColor={onSoft}
      onPress={() => router.push({ pathname: RESULTS, params })}
    />
  );
}

/** Reaches from one edge of the screen to the other. */
const rail = { marginHorizontal: -Space.lg };

const RAIL_INSET = Space.xs;

/** The window's edge cuts a tile in half, which tells that there are more. */
function useRowStyle() {
  const { width: windowWidth } = useWindowDimensions();
  const { width } = useTileSize();
  const toLastMiddle = windowWidth - RAIL_INSET - width / 2;
  const gap = toLastMiddle / Math.min(Math.floor(toLastMiddle / width), TILES) - width;
  return { gap: windowWidth >= ROOMY_WIDTH ? Space.lg : gap, paddingHorizontal: RAIL_INSET };
}

function SkeletonRail() {
  const row = useRowStyle();
  const { width, labelHeight } = useTileSize();
  return (
    <SkeletonRows count={TILES} style={[rail, row, { flexDirection: 'row', overflow: 'hidden' }]}>
      <View style={{ width, flexShrink: 0, alignItems: 'center', gap: 6 }}>
        <Skeleton width={DISC} height={DISC} radius="pill" />
        <View style={{ height: labelHeight }}>
          <Skeleton width={42} height={9} radius={Radius.sm} />
        </View>
      </View>
    </SkeletonRows>
  );
}

/** Shortcuts to the searches that people start with. */
export function CategoryRail({ categories }: { categories?: Category[] }) {
  const theme = useTheme();
  const brand = useTone('brand');
  const { translate } = useTranslate();
  const router = useRouter();
  const row = useRowStyle();
  if (!categories) return <SkeletonRail />;

  return (
    <Rail style={rail} contentContainerStyle={row}>
      {featuredCategories(categories).map((category) => (
        <CategoryTile key={category.id} category={category} />
      ))}
      <Tile
        icon="gift-outline"
        label={translate('home.free')}
        discColor={brand.soft}
        iconColor={brand.onSoft}
        onPress={() => router.push({ pathname: RESULTS, params: { maxPrice: '0' } })}
      />
      <Tile
        icon="grid-outline"
        label={translate('home.viewAllCategories')}
        discColor={theme.backgroundElement}
        iconColor={theme.textSecondary}
        onPress={() => router.push(RESULTS)}
      />
    </Rail>
  );
}
