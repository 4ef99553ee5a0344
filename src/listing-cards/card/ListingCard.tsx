import { useWindowDimensions, View } from 'react-native';

import { publicPhotoUrl } from '@/data/backend';
import { formatPrice } from '@/data/format';
import { prefetchPhotos } from '@/data/media/variants';
import { useUserId } from '@/data/session';
import { PressableCard } from '@/ui/controls/Card';
import { useIsDesktop } from '@/ui/device';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { Radius } from '@/ui/tokens';

import { FavoriteButton, FavoriteCount } from '../favorites/FavoriteButton';
import { detailPhotoWidths } from '../photo-widths';
import { useOpenListing } from '../useOpenListing';
import { ignoreEndOfTouch } from './end-of-touch';
import type { ListingCardProps } from './listing-card';
import { ListingCardBody } from './ListingCardBody';
import { ListingCardPhoto } from './ListingCardPhoto';

const HEART = {
  iconSize: 'sm',
  variant: 'inline',
  hideZeroCount: true,
  style: { position: 'absolute', right: 2, bottom: 2 },
} as const;

/** One listing as a tile of a grid. */
export function ListingCard(props: ListingCardProps) {
  const { id, title, priceMxn, photoPaths, status, size = 'default', onRequestDismiss } = props;
  const { sellerId, sellerName, isFavorited, favoriteCount } = props;
  const { translate, language } = useTranslate();
  const userId = useUserId();
  const isDesktop = useIsDesktop();
  const { width: windowWidth } = useWindowDimensions();
  const openListing = useOpenListing();

  const isActive = !status || status === 'active';
  const isOwn = userId !== null && sellerId === userId;
  const hasHeart = Boolean(size === 'default' && sellerId && sellerName && favoriteCount != null);

  function open() {
    const morePhotos = (photoPaths ?? []).slice(1, 6).map(publicPhotoUrl);
    prefetchPhotos(morePhotos, detailPhotoWidths(windowWidth, isDesktop).tile);
    openListing(id);
  }

  function askToHide() {
    ignoreEndOfTouch();
    onRequestDismiss?.({ id, sellerName: sellerName ?? null });
  }

  return (
    <View style={{ width: '100%' }}>
      <PressableCard
        accessibilityLabel={spoken(
          title,
          formatPrice(priceMxn, language),
          !isActive && translate(`listing.statuses.${status}` as TextKey),
        )}
        feedback="fade"
        onPress={open}
        onLongPress={onRequestDismiss && askToHide}
        style={{ borderWidth: 0, borderRadius: Radius.sm }}
      >
        <ListingCardPhoto {...props} />
        <ListingCardBody {...props} isActive={isActive} hasHeart={hasHeart} />
      </PressableCard>
      {hasHeart &&
        (isOwn || !isActive ? (
          <FavoriteCount {...HEART} count={favoriteCount!} isFavorited={isFavorited} />
        ) : (
          <FavoriteButton
            {...HEART}
            listingId={id}
            favoriteCount={favoriteCount!}
            initialIsFavorited={isFavorited}
          />
        ))}
    </View>
  );
}
