import { View } from 'react-native';

import { useIsDesktop } from '@/ui/device';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Radius, Space } from '@/ui/tokens';

import { PageLayout } from './page-layout';

const LINES = [
  { width: 190, height: 26, marginTop: 0 },
  { width: '80%', height: 15, marginTop: Space.md },
  { width: 130, height: 10, marginTop: Space.sm },
  { width: '100%', height: 11, marginTop: Space.md },
  { width: '94%', height: 11, marginTop: Space.sm },
  { width: '60%', height: 11, marginTop: Space.sm },
] as const;

const SQUARE = { aspectRatio: 1 };

const TextBones = () =>
  LINES.map((line) => <Skeleton key={line.width} radius="pill" style={line} />);

export function DetailSkeleton() {
  const theme = useTheme();
  const isDesktop = useIsDesktop();
  return (
    <SkeletonGroup shimmer style={{ flex: 1 }}>
      {isDesktop ? (
        <View style={PageLayout.columns}>
          <View style={PageLayout.left}>
            <Skeleton width="100%" radius={Radius.lg} style={SQUARE} />
          </View>
          <View style={PageLayout.right}>
            <TextBones />
          </View>
        </View>
      ) : (
        <>
          <View style={[PageLayout.strip, { borderColor: theme.border }]}>
            <Skeleton width={32} height={32} radius="pill" />
            <Skeleton width={130} height={12} radius="pill" />
            <Skeleton width={84} height={11} radius="pill" style={{ marginLeft: 'auto' }} />
          </View>
          <View style={[PageLayout.body, { paddingTop: Space.lg }]}>
            <TextBones />
          </View>
          <Skeleton width="100%" radius={0} style={SQUARE} />
        </>
      )}
    </SkeletonGroup>
  );
}
