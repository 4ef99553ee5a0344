import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import type { ListingCardRow } from '@/data/listings/listing';
import { shortCityName } from '@/data/location/cities';

import { distanceForBadge, listingCardProps, type ListingCardProps } from '../card/listing-card';
import { ListingCard } from '../card/ListingCard';
import { GRID_INSET } from './grid-layout';

export type ListingCellSettings = {
  photoDisplayWidth: number;
  showLocation: boolean;
  sellerByline: 'name' | 'city';
  distanceBadgeCutoffM?: number;
  contentOpacity?: SharedValue<number>;
  onRequestDismiss: ListingCardProps['onRequestDismiss'];
};

type FadingProps = { opacity: SharedValue<number>; style?: ViewStyle; children: ReactNode };

function Fading({ opacity, style, children }: FadingProps) {
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[style, fade]}>{children}</Animated.View>;
}

type FadableProps = Omit<FadingProps, 'opacity'> & { opacity?: SharedValue<number> };

/** A view that follows an opacity, if there is one. */
export const Fadable = ({ opacity, ...view }: FadableProps) =>
  opacity ? <Fading opacity={opacity} {...view} /> : <View {...view} />;

type ListingGridCellProps = { row: ListingCardRow; settings: ListingCellSettings };

export function ListingGridCell({ row, settings }: ListingGridCellProps) {
  const { showLocation, sellerByline, distanceBadgeCutoffM, contentOpacity, ...card } = settings;
  const city = shortCityName(row.city_name ?? '');
  const isCityByline = sellerByline === 'city';

  return (
    <Fadable opacity={contentOpacity} style={{ padding: GRID_INSET }}>
      <ListingCard
        {...listingCardProps(row)}
        {...card}
        cityName={showLocation && !isCityByline ? (row.meetup_place_name ?? city) : undefined}
        sellerByline={isCityByline ? city : undefined}
        distanceM={distanceForBadge(row.distance_m, distanceBadgeCutoffM)}
      />
    </Fadable>
  );
}
