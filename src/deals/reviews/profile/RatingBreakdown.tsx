import { View } from 'react-native';

import { positiveRate } from '@/listing-cards/card/listing-card';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Space, TypeSize } from '@/ui/tokens';

import { starDistribution, type StarBucket } from '../filters';
import type { ReviewFacets } from '../review';

const RIBBON_HEIGHT = 30;
const TRACK_HEIGHT = 6;
const BAR_ROW = { ...Layout.row2, minHeight: 16 };
const FIGURES = { ...Layout.row3, gap: Space.xl };
const AVERAGE = { alignItems: 'center', gap: Space.xs, minWidth: 88 } as const;
const HISTOGRAM = { flex: 1, gap: Space.hair };

/** A profile's reviews at a glance: the share of good ones, the average, and how the stars fall. */
export function RatingBreakdown({ facets }: { facets: ReviewFacets }) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const percent = positiveRate(facets.total, facets.positive);
  const average = Number(facets.average);
  const buckets = starDistribution(facets);

  return (
    <View style={{ gap: Space.lg }}>
      {percent !== null && (
        <View
          style={{
            alignItems: 'center',
            justifyContent: 'center',
            minHeight: RIBBON_HEIGHT,
            paddingHorizontal: Space.lg,
            borderRadius: Radius.pill,
            backgroundColor: theme.goldSoft,
          }}
        >
          <Text rung="label" weight="heavy" color="onGoldSoft" scale="chrome">
            {translate('reviews.breakdown.positiveRibbon', { percent })}
          </Text>
        </View>
      )}
      <View style={FIGURES}>
        <View style={AVERAGE}>
          <Text serif rung="display" scale="chrome" style={{ fontSize: TypeSize.numeral }}>
            {average.toFixed(1)}
          </Text>
          <RatingStars rating={Math.round(average)} />
          <Text rung="caption" weight="plain" color="textSecondary" scale="chrome">
            {translate('reviews.breakdown.countLabel', { count: facets.total })}
          </Text>
        </View>
        <View
          accessible
          accessibilityRole="summary"
          accessibilityLabel={buckets
            .map(({ stars, count }) => translate('reviews.breakdown.starRowA11y', { stars, count }))
            .join(', ')}
          style={HISTOGRAM}
        >
          {buckets.map((bucket) => (
            <Bar key={bucket.stars} {...bucket} />
          ))}
        </View>
      </View>
    </View>
  );
}

function Bar({ stars, count, ratio }: StarBucket) {
  const theme = useTheme();
  const track = { height: TRACK_HEIGHT, borderRadius: Radius.pill };
  return (
    <View aria-hidden style={BAR_ROW}>
      <Figure value={stars} minWidth={10} />
      <View style={[track, { flex: 1, backgroundColor: theme.backgroundElement }]}>
        <View
          style={[track, { width: `${Math.round(ratio * 100)}%`, backgroundColor: theme.gold }]}
        />
      </View>
      <Figure value={count} minWidth={22} />
    </View>
  );
}

function Figure({ value, minWidth }: { value: number; minWidth: number }) {
  return (
    <Text
      rung="caption"
      color="textSecondary"
      scale="chrome"
      style={{ minWidth, textAlign: 'right', fontVariant: ['tabular-nums'] }}
    >
      {value}
    </Text>
  );
}

export function RatingBreakdownSkeleton() {
  return (
    <SkeletonGroup style={{ gap: Space.lg }}>
      <Skeleton height={RIBBON_HEIGHT} radius="pill" />
      <View style={FIGURES}>
        <View style={AVERAGE}>
          <Skeleton width={56} height={40} />
          <Skeleton width={80} height={14} radius="pill" />
        </View>
        <View style={HISTOGRAM}>
          {starDistribution().map(({ stars }) => (
            <View key={stars} style={BAR_ROW}>
              <Skeleton width="100%" height={TRACK_HEIGHT} radius="pill" />
            </View>
          ))}
        </View>
      </View>
    </SkeletonGroup>
  );
}
