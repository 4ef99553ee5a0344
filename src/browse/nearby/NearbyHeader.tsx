import type { ReactNode } from 'react';
import { View } from 'react-native';

import { RADIUS_OPTIONS_KM, useActiveLocation } from '@/data/location/active-location';
import { LocationButton } from '@/data/location/LocationButton';
import { categoryIcon, useTaxonomyName, type Category } from '@/data/taxonomy';
import { Chip } from '@/ui/controls/Chip';
import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { MaxContentWidth, Space } from '@/ui/tokens';

/** Reaches from one edge of the screen to the other. */
const ChipRow = ({ children }: { children: ReactNode }) => (
  <Rail
    style={{ marginHorizontal: -Space.lg }}
    contentContainerStyle={{ gap: Space.sm, paddingHorizontal: Space.lg }}
  >
    {children}
  </Rail>
);

type NearbyHeaderProps = {
  categories?: Category[];
  categoryId: number | null;
  onCategoryChange: (categoryId: number | null) => void;
};

export function NearbyHeader({ categories, categoryId, onCategoryChange }: NearbyHeaderProps) {
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const nameOf = useTaxonomyName();
  const { nearbyRadiusKm, setNearbyRadiusKm } = useActiveLocation();

  return (
    <View
      style={{
        gap: Space.md,
        maxWidth: MaxContentWidth,
        paddingTop: isDesktop ? Space.xl : Space.md,
        paddingBottom: Space.md,
      }}
    >
      <View>
        <View
          style={{
            flexDirection: 'row',
            flexWrap: 'wrap',
            alignItems: 'baseline',
            columnGap: Space.md,
          }}
        >
          <Text rung="display" serif accessibilityRole="header">
            {translate('nearby.title')}
          </Text>
          <LocationButton variant="inline" />
        </View>
        <Text rung="bodySmall" color="textSecondary">
          {translate('nearby.subtitle')}
        </Text>
      </View>
      <ChipRow>
        {RADIUS_OPTIONS_KM.map((km) => (
          <Chip
            key={km}
            label={translate('location.kmRadius', { km })}
            selected={km === nearbyRadiusKm}
            onPress={() => setNearbyRadiusKm(km)}
          />
        ))}
      </ChipRow>
      <ChipRow>
        <Chip
          label={translate('search.all')}
          selected={categoryId === null}
          onPress={() => onCategoryChange(null)}
        />
        {categories?.map((category) => (
          <Chip
            key={category.id}
            label={nameOf(category)}
            icon={categoryIcon(category.slug)}
            selected={category.id === categoryId}
            onPress={() => onCategoryChange(category.id === categoryId ? null : category.id)}
          />
        )) ?? (
          <SkeletonRows count={5} style={{ flexDirection: 'row', gap: Space.sm }}>
            <Skeleton width={88} height={31} radius="pill" />
          </SkeletonRows>
        )}
      </ChipRow>
    </View>
  );
}
