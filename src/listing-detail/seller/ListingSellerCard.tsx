import { useState } from 'react';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import type { SellerProfile } from '@/data/listings/listing';
import { isPresenceOnline } from '@/data/presence';
import { PresenceStatusText } from '@/data/presence/PresenceStatusText';
import { FollowButton } from '@/profile/FollowButton';
import { SellerItemsRail, sellerTileSize } from '@/profile/SellerItemsRail';
import { RatingStars } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { VerifiedBadge } from '@/ui/controls/VerifiedBadge';
import { useIsLargeText } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { whenLaidOut } from '@/ui/laid-out';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, rung, Space } from '@/ui/tokens';

import type { Surroundings } from '../useSurroundings';
import { SellerLink } from './SellerLink';
import { memberSince, ratingText, responseLine } from './trust';

const TOP_ROW = { flexDirection: 'row', alignItems: 'flex-start', gap: Space.md } as const;
const WRAPPING_ROW = { ...Layout.wrap1, alignItems: 'center', columnGap: Space.sm } as const;
const NOTE = { ...rung('label', 'plain'), lineHeight: 16 };

// The follow button takes room only from the lines beside it; those below get the whole width.
const FOLLOW_CORNER = { position: 'absolute', top: Space.lg, right: Space.lg } as const;
const BESIDE_FOLLOW = { minHeight: Control.xs, paddingRight: 112 };

type ListingSellerCardProps = Surroundings['seller'] & { seller: SellerProfile };

/** What is known of the seller, over what else they offer. */
export function ListingSellerCard({
  seller,
  presence,
  now,
  reviewStats,
  otherItems = [],
}: ListingSellerCardProps) {
  const { border: borderColor } = useTheme();
  const { translate, language } = useTranslate();
  const isFollowBelow = useIsLargeText();
  const [width, setWidth] = useState(0);
  const rating = ratingText(reviewStats, language);
  const response = responseLine(seller, language);

  return (
    <View
      style={{
        marginTop: Space.xl,
        overflow: 'hidden',
        borderWidth: 1,
        borderColor,
        borderRadius: Radius.md,
      }}
    >
      <View
        onLayout={whenLaidOut((layout) => setWidth(layout.width))}
        style={{ padding: Space.lg, gap: Space.md }}
      >
        <SellerLink
          seller={seller}
          reviewStats={reviewStats}
          isOnline={isPresenceOnline(presence, now)}
          avatarSize={52}
          feedback="surface"
          style={TOP_ROW}
        >
          <View style={Layout.textColumnLoose}>
            <View style={[{ gap: Space.xs }, !isFollowBelow && BESIDE_FOLLOW]}>
              <Text rung="bodyStrong">{profileName(seller)}</Text>
              <PresenceStatusText presence={presence} now={now} style={NOTE} />
            </View>
            <View style={WRAPPING_ROW}>
              {rating && <RatingStars rating={Number(reviewStats?.rating_average)} />}
              <Note text={rating ?? translate('reviews.noRatings')} />
            </View>
            <View style={WRAPPING_ROW}>
              <VerifiedBadge verifiedAt={seller.phone_verified_at} />
              <Note text={memberSince(seller, language)} />
            </View>
            {response && <Note text={response} />}
          </View>
        </SellerLink>
        <FollowButton userId={seller.id} size="sm" style={!isFollowBelow && FOLLOW_CORNER} />
      </View>
      {otherItems.length > 0 && width > 0 && (
        <View style={{ borderTopWidth: 1, borderColor }}>
          <SellerItemsRail items={otherItems} tileSize={sellerTileSize(width)} />
        </View>
      )}
    </View>
  );
}

const Note = ({ text }: { text: string }) => (
  <Text color="textSecondary" style={NOTE}>
    {text}
  </Text>
);
