import { View } from 'react-native';

import { firstBySortOrder, formatCount, profileName } from '@/data/format';
import type { ListingStatus } from '@/data/listings/listing';
import { shortCityName } from '@/data/location/cities';
import { Avatar } from '@/ui/controls/Avatar';
import { Badge } from '@/ui/controls/Badge';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useTheme, type ToneName } from '@/ui/theme';
import { IconKey, Layout, Space } from '@/ui/tokens';

import type { ListingListRow } from '../listing-list-row';
import { useOpenListing } from '../useOpenListing';
import { HorizontalProductCard, ROW_CARD_COLUMN_END } from './HorizontalProductCard';

const LISTING_STATUS_TONE: Readonly<Record<ListingStatus, ToneName>> = {
  draft: 'neutral',
  active: 'success',
  reserved: 'warning',
  sold: 'success',
  removed: 'danger',
  deleted: 'neutral',
};

const listingStatusTone = (status?: string | null): ToneName | undefined =>
  status ? LISTING_STATUS_TONE[status as ListingStatus] : 'neutral';

/** How far a button's touch area reaches beyond its disc. */
const BUTTON_OVERHANG = (IconKey.target - IconKey.discSm) / 2;

function useInterestText({ want_count: count }: ListingListRow) {
  const { translate, language } = useTranslate();
  if (!count) return undefined;
  return translate('listing.cardWantCount', {
    count,
    formattedCount: formatCount(count, language),
  });
}

type ListingRowCardProps = {
  listing: ListingListRow;
  /** How buyers see a listing, or how its owner does. */
  variant: 'favorite' | 'owned';
  /** Replaces opening the listing. */
  onPress?: () => void;
  onShare?: () => void;
  onBump?: () => void;
  bumpPending?: boolean;
};

/** One listing as a line of a list. */
export function ListingRowCard({ listing, variant, onPress, ...actions }: ListingRowCardProps) {
  const { translate } = useTranslate();
  const openListing = useOpenListing();
  const card = {
    title: listing.title ?? translate('myListings.untitledDraft'),
    priceMxn: listing.price_mxn,
    originalPriceMxn: listing.original_price_mxn,
    photoPath: firstBySortOrder(listing.listing_photos)?.storage_path,
    imageOverlayLabel: listing.status === 'sold' ? translate('listing.statuses.sold') : undefined,
    onPress: onPress ?? (() => openListing(listing.id)),
  };

  if (variant === 'favorite') {
    return (
      <HorizontalProductCard {...card}>
        <SellerLine profile={listing.profiles} />
        <PlaceLine listing={listing} />
      </HorizontalProductCard>
    );
  }
  return (
    <View>
      <HorizontalProductCard {...card}>
        <StatusLine
          listing={listing}
          buttonCount={Number(!!actions.onBump) + Number(!!actions.onShare)}
        />
      </HorizontalProductCard>
      <OwnerButtons {...actions} />
    </View>
  );
}

function SellerLine({ profile }: { profile: ListingListRow['profiles'] }) {
  const name = profileName(profile);
  if (!name) return null;
  return (
    <View style={Layout.row1}>
      <Avatar size={20} avatarUrl={profile?.avatar_url} name={name} />
      <DetailText>{name}</DetailText>
    </View>
  );
}

function PlaceLine({ listing }: { listing: ListingListRow }) {
  const theme = useTheme();
  const interest = useInterestText(listing);
  const place = listing.meetup_place_name || shortCityName(listing.cities?.name ?? '');
  if (!place && !interest) return null;
  return (
    <View style={Layout.row1}>
      {place ? (
        <>
          <Icon name="location-outline" size="xs" color={theme.textSecondary} />
          <DetailText>{place}</DetailText>
        </>
      ) : null}
      {place && interest ? <DetailText isWhole>·</DetailText> : null}
      {interest && <DetailText isWhole>{interest}</DetailText>}
    </View>
  );
}

function DetailText({ children, isWhole = false }: { children: string; isWhole?: boolean }) {
  return (
    <Text
      rung="caption"
      weight="plain"
      color="textSecondary"
      scale="chrome"
      numberOfLines={1}
      style={{ flexShrink: isWhole ? 0 : 1 }}
    >
      {children}
    </Text>
  );
}

function StatusLine({ listing, buttonCount }: { listing: ListingListRow; buttonCount: number }) {
  const { translate } = useTranslate();
  const interest = useInterestText(listing);
  const { status } = listing;
  return (
    <View
      style={{
        ...Layout.row2,
        // On a narrow phone the interest goes under the badge; cut off, it would be another number.
        flexWrap: 'wrap',
        alignContent: 'center',
        rowGap: Space.hair,
        marginTop: buttonCount > 0 ? 'auto' : undefined,
        minHeight: buttonCount > 0 ? IconKey.discSm : undefined,
        paddingRight: Math.max(0, buttonCount * IconKey.target - BUTTON_OVERHANG),
      }}
    >
      {status && (
        <Badge
          label={translate(`listing.statuses.${status}` as TextKey)}
          tone={listingStatusTone(status)}
          emphasis="soft"
          style={{ alignSelf: 'center' }}
        />
      )}
      {interest && <DetailText>{interest}</DetailText>}
    </View>
  );
}

type OwnerButtonsProps = Pick<ListingRowCardProps, 'onShare' | 'onBump' | 'bumpPending'>;

/** Lie over the card at the end of its status line: a button inside a button can't be reached by all. */
function OwnerButtons({ onShare, onBump, bumpPending = false }: OwnerButtonsProps) {
  const { translate } = useTranslate();
  return (
    <View
      style={{
        position: 'absolute',
        flexDirection: 'row',
        right: ROW_CARD_COLUMN_END.right - BUTTON_OVERHANG,
        bottom: ROW_CARD_COLUMN_END.bottom - BUTTON_OVERHANG,
      }}
    >
      {onBump && (
        <IconButton
          icon="sparkles-outline"
          size="sm"
          accessibilityLabel={translate('myListings.bump')}
          disabled={bumpPending}
          onPress={onBump}
        />
      )}
      {onShare && (
        <IconButton
          icon="share-outline"
          size="sm"
          accessibilityLabel={translate('share.listingTitle')}
          onPress={onShare}
        />
      )}
    </View>
  );
}
