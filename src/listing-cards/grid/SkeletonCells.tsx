import { View, type StyleProp, type ViewStyle } from 'react-native';

import { SkeletonGroup } from '@/ui/states/Skeleton';

import { ListingCardSkeleton } from '../card/ListingCardSkeleton';
import { GRID_INSET } from './grid-layout';

const RATIOS = [0.8, 1, 1.15];

type SkeletonCellsProps = {
  rows: number;
  columns: number;
  showLocation?: boolean;
  shimmer?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Card shapes in columns of different heights, like the grid that they stand for. */
export function SkeletonCells({ rows, columns, showLocation, shimmer, style }: SkeletonCellsProps) {
  return (
    <SkeletonGroup shimmer={shimmer} style={[{ flexDirection: 'row', overflow: 'hidden' }, style]}>
      {Array.from({ length: columns }, (_, column) => (
        <View key={column} style={{ flex: 1 }}>
          {Array.from({ length: rows }, (_, row) => (
            <View key={row} style={{ padding: GRID_INSET }}>
              <ListingCardSkeleton
                aspectRatio={RATIOS[(column + row * columns) % RATIOS.length]}
                showLocation={showLocation}
              />
            </View>
          ))}
        </View>
      ))}
    </SkeletonGroup>
  );
}
