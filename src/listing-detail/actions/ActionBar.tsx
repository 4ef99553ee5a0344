import { useRouter } from 'expo-router';
import { useWindowDimensions, View } from 'react-native';

import type { CompleteListing } from '@/data/listings/listing';
import { useUserId } from '@/data/session';
import { FavoriteButton, FavoriteCount } from '@/listing-cards/favorites/FavoriteButton';
import { Button } from '@/ui/controls/Button';
import { BottomBar } from '@/ui/fields/BottomBar';
import { useTranslate } from '@/ui/i18n';
import { Control, MaxFontScale, Space } from '@/ui/tokens';

import type { Surroundings } from '../useSurroundings';
import { ChatButton } from './ChatButton';

const HEART = { iconSize: 'lg', style: { minWidth: 64, height: Control.md } } as const;
const FILLING = { size: 'compact', style: { flex: 1 } } as const;
const SHARING = { size: 'compact', style: { flexGrow: 1 } } as const;
/** What the buyer's two buttons need beside the heart. With less they take a row of their own. */
const BUTTONS_WIDTH = 170;

type ActionBarProps = Surroundings['dealings'] & { listing: CompleteListing; onOffer: () => void };

export function ActionBar(props: ActionBarProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { id, seller_id: sellerId, favorite_count: favoriteCount } = props.listing;

  if (useUserId() === sellerId) {
    return (
      <BottomBar>
        <FavoriteCount {...HEART} count={favoriteCount} />
        <Button
          {...FILLING}
          title={translate('listing.detail.edit')}
          variant="secondary"
          onPress={() => router.push(`/listing/${id}/edit`)}
        />
      </BottomBar>
    );
  }
  return (
    <BottomBar>
      <FavoriteButton {...HEART} listingId={id} favoriteCount={favoriteCount} />
      <BuyerActions {...props} />
    </BottomBar>
  );
}

function BuyerActions({
  listing,
  isOfferLoading,
  offerConversationId,
  conversationId,
  onOffer,
}: ActionBarProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { fontScale } = useWindowDimensions();

  if (isOfferLoading) {
    return <Button {...FILLING} title={translate('common.loading')} variant="secondary" disabled />;
  }
  if (offerConversationId) {
    return (
      <Button
        {...FILLING}
        title={translate('offers.viewOffer')}
        variant="tonal"
        onPress={() => router.push(`/chat/${offerConversationId}`)}
      />
    );
  }
  if (listing.status !== 'active') return null;
  const minWidth = BUTTONS_WIDTH * Math.min(fontScale, MaxFontScale.chrome);
  return (
    <View style={{ flexDirection: 'row', flex: 1, minWidth, gap: Space.md }}>
      <Button {...SHARING} title={translate('offers.button')} variant="tonal" onPress={onOffer} />
      <ChatButton {...SHARING} listing={listing} conversationId={conversationId} />
    </View>
  );
}
