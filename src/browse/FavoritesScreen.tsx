import { Stack, useRouter } from 'expo-router';

import { useUserId } from '@/data/session';
import { useFavorites } from '@/listing-cards/favorites/favorites';
import { ListingRowList } from '@/listing-cards/rows/ListingRowList';
import { useListState } from '@/listing-cards/useListState';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { FavoritesIllustration } from '@/ui/states/illustrations/FavoritesIllustration';
import { SignedOutView } from '@/ui/states/SignedOutView';

export function FavoritesScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  return (
    <>
      <Stack.Screen options={{ title: translate('favorites.title') }} />
      {userId === null ? <SignedOutView icon="heart-outline" /> : <Favorites />}
    </>
  );
}

function Favorites() {
  const { translate } = useTranslate();
  const router = useRouter();
  const favorites = useFavorites();
  const listState = useListState(
    favorites,
    <EmptyState
      icon="heart-outline"
      illustration={<FavoritesIllustration />}
      title={translate('favorites.empty')}
      subtitle={translate('favorites.emptyHint')}
      actionLabel={translate('favorites.exploreCta')}
      onActionPress={() => router.push('/(tabs)')}
    />,
  );

  return <ListingRowList variant="favorite" items={favorites.data ?? []} {...listState} />;
}
