import { View } from 'react-native';

import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';

import { FORM_COLUMN } from '../form/column';

function useCanvas() {
  return { flex: 1, overflow: 'hidden', backgroundColor: useTheme().canvas } as const;
}

export function ListingFormSkeleton() {
  return (
    <View style={useCanvas()}>
      <SkeletonGroup style={FORM_COLUMN}>
        <Skeleton width="55%" height={14} radius="pill" />
        <Skeleton width="100%" height={220} />
        <Skeleton width="100%" height={120} />
        <Skeleton width="70%" height={12} radius="pill" />
      </SkeletonGroup>
    </View>
  );
}

export function EditListingSkeleton() {
  return (
    <View style={useCanvas()}>
      <SkeletonGroup style={FORM_COLUMN}>
        <Skeleton width="100%" style={{ aspectRatio: 1 }} />
        <Skeleton width="100%" height={96} />
        <Skeleton width="100%" height={96} />
      </SkeletonGroup>
    </View>
  );
}
