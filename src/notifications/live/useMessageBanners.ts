import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { supabase } from '@/data/backend';
import type { Database } from '@/data/backend/database.types';
import { profileName } from '@/data/format';
import { createOrder } from '@/data/in-order';
import { readAgain } from '@/data/read-again';
import { useUserId } from '@/data/session';
import Localisation, { type TextKey } from '@/ui/i18n';

import { showBanner, type BannerRequest } from '../banners/queue';
import { decideBannerPresentation, listingThumbnail, MESSAGE_VISUAL } from '../presentation';
import { currentScreenContext, getActiveConversation } from '../screen-context';
import { MESSAGE_BANNER_SELECT } from '../selects';
import { keepChannel } from './keep-channel';

type Message = Database['public']['Tables']['messages']['Row'];

const BODIES: Record<string, TextKey | undefined> = {
  image: 'notifications.message.photo',
  location: 'notifications.message.location',
  listing: 'notifications.message.listing',
};

/** An offer, a completed sale and a rating come with a notification, which has a banner of its own. */
const isAnnounced = ({ kind, handoff_event }: Message) =>
  ['offer', 'review'].includes(kind) || handoff_event === 'confirmed';

async function fetchBanner(message: Message): Promise<BannerRequest | null> {
  const { data: conversation } = await supabase
    .from('conversations')
    .select(MESSAGE_BANNER_SELECT)
    .eq('id', message.conversation_id)
    .single();
  if (!conversation) return null;

  const { translate } = Localisation;
  const { buyer, seller, listings } = conversation;
  const sender = buyer?.id === message.sender_id ? buyer : seller;
  const bodyKey = BODIES[message.kind];
  return {
    ...MESSAGE_VISUAL,
    dedupeKey: `message:${message.id}`,
    title: sender?.display_name ?? sender?.username ?? translate('notifications.fallback.someone'),
    body: bodyKey ? translate(bodyKey) : (message.body ?? undefined),
    actor: { name: profileName(sender) || undefined, avatarUrl: sender?.avatar_url ?? undefined },
    thumbnailUrl: listingThumbnail(listings),
    href: `/chat/${conversation.id}`,
  };
}

/** Lets each read end before the next begins: messages may come faster than answers. */
function createChatReader(cache: QueryClient) {
  const inOrder = createOrder();
  let isDue = false;
  return () => {
    if (isDue) return;
    isDue = true;
    void inOrder(() => {
      isDue = false;
      return readAgain(cache, 'chats');
    });
  };
}

function followMessages(cache: QueryClient, userId: string) {
  let isFollowing = true;
  const readChats = createChatReader(cache);

  async function handleMessage(message: Message) {
    const conversationId = message.conversation_id;
    // The open thread has a feed of its own.
    if (getActiveConversation() === conversationId) return;
    readChats();
    // Also a step of one's own, from another device.
    if (message.offer_id || message.handoff_id || message.review_id) readAgain(cache, 'deal');
    if (message.sender_id === userId || isAnnounced(message)) return;
    const isWanted = () =>
      decideBannerPresentation({ conversationId }, currentScreenContext(userId)) === 'banner';
    const banner = isWanted() && (await fetchBanner(message));
    // A late answer is neither for whoever has the device now nor for who has opened the chat.
    if (banner && isFollowing && isWanted()) showBanner(banner);
  }

  const close = keepChannel(
    'message-banners',
    (channel) =>
      channel.on<Message>(
        'postgres_changes',
        { event: 'INSERT', schema: 'public', table: 'messages' },
        (change) => void handleMessage(change.new),
      ),
    () => readAgain(cache, 'chats'),
  );
  return () => {
    isFollowing = false;
    close();
  };
}

/** Keeps the chats' unread counts current, and raises a banner for a message from somebody else. */
export function useMessageBanners() {
  const cache = useQueryClient();
  const userId = useUserId();
  useEffect(() => (userId ? followMessages(cache, userId) : undefined), [cache, userId]);
}
