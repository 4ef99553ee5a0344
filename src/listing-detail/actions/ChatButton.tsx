import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import {
  seedConversationCache,
  useStartConversation,
  type ConversationSeed,
} from '@/data/conversations/start-conversation';
import { normalizeSortOrder } from '@/data/format';
import type { CompleteListing } from '@/data/listings/listing';
import type { ProfileRow } from '@/data/profile-data';
import { profileKeys } from '@/data/query-keys';
import { useUserId } from '@/data/session';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';
import { useOneAtATime } from '@/ui/useOneAtATime';

/** Stands for somebody whose profile isn't at hand; the chat reads it for itself. */
const unnamed = (id: string) => ({ id, username: '', display_name: null, avatar_url: null });

type ChatButtonProps = Pick<ButtonProps, 'size' | 'style'> & {
  listing: CompleteListing;
  /** Null when there is none, undefined while that isn't known. */
  conversationId: string | null | undefined;
};

/** Opens the chat with the seller, handing it what the page knows so that it needn't wait. */
export function ChatButton({ listing, conversationId, ...look }: ChatButtonProps) {
  const cache = useQueryClient();
  const router = useRouter();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const oneAtATime = useOneAtATime();
  const viewerId = useUserId();
  const start = useStartConversation();

  function seedFor(buyerId: string): ConversationSeed {
    const { seller_id: sellerId, title, status, price_mxn } = listing;
    const listing_photos = normalizeSortOrder(listing.listing_photos).map(
      ({ storage_path, sort_order }) => ({ storage_path, sort_order }),
    );
    const { username, display_name, avatar_url } = listing.profiles ?? unnamed(sellerId);
    return {
      buyerId,
      sellerId,
      buyer: cache.getQueryData<ProfileRow>(profileKeys.mine(buyerId)) ?? unnamed(buyerId),
      seller: { id: sellerId, username, display_name, avatar_url },
      listing: { title, status, price_mxn, listing_photos },
      isNew: conversationId === null,
    };
  }

  const openChat = (id: string) => whileShown(() => router.push(`/chat/${id}`));

  function messageSeller() {
    if (!viewerId) return router.push('/(auth)/welcome');
    const seed = seedFor(viewerId);
    if (!conversationId) {
      // A failure only stops the spinner.
      return oneAtATime(() =>
        start.mutateAsync({ listingId: listing.id, seed }).then(openChat, () => {}),
      );
    }
    seedConversationCache(cache, conversationId, listing.id, seed);
    openChat(conversationId);
  }

  return (
    <Button
      {...look}
      title={translate('listing.detail.chat')}
      icon="chatbubble-ellipses-outline"
      loading={start.isPending}
      onPress={messageSeller}
    />
  );
}
