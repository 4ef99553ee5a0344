import { createContext, use, useEffect, useState, type ReactNode } from 'react';
import { View } from 'react-native';

import type { Message } from '@/data/conversations/records';
import { formatDayLabel } from '@/data/format';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import type { ImageUrls } from '../images/image-reads';
import { messageKey } from '../sending/drafts';
import { ChatMessage } from './ChatMessage';
import { DayDivider } from './DayDivider';
import { Entrance } from './Entrance';
import { offerRights, type ThreadItem } from './thread-items';

/** What the rows need of their thread. */
export type RowInputs = {
  userId: string;
  otherName: string;
  listingPriceMxn: number | null;
  saleId: string | null;
  reviewPrompt: ReactNode;
  imageUrls: ImageUrls;
  recoverImage: (path: string) => Promise<void>;
  openViewer: (messageId: string) => void;
  retry: (message: Message) => void;
  offers: {
    respond: (offerId: string, accept: boolean) => void;
    counter: (offerId: string) => void;
    withdraw: (offerId: string) => void;
    isPending: boolean;
  };
};

type Visit = { mountedAt: number; /** Keys of the rows that have been shown. */ seen: Set<string> };

export const RowContext = createContext<(RowInputs & Visit) | null>(null);

const ROW = { ...Layout.contentBand, paddingHorizontal: Space.lg, paddingBottom: Space.xs };

function MessageRow({ message, tail }: { message: Message; tail: boolean }) {
  const { userId, offers, imageUrls, mountedAt, seen, ...thread } = use(RowContext)!;
  const key = messageKey(message);
  const [isNew] = useState(() => Date.parse(message.created_at) > mountedAt && !seen.has(key));
  useEffect(() => void seen.add(key), [seen, key]);

  const path = message.image_storage_path;
  const offerId = message.listing_offers?.id ?? '';
  const rights = offerRights(message, userId);
  const style = tail && { paddingBottom: Space.sm };
  const content = (
    <ChatMessage
      message={message}
      mine={message.sender_id === userId}
      tail={tail}
      listingPriceMxn={thread.listingPriceMxn}
      reviewerName={thread.otherName}
      saleId={thread.saleId}
      imageUrl={path && imageUrls[path]}
      onImageError={path ? () => thread.recoverImage(path) : undefined}
      onRetry={() => thread.retry(message)}
      onOpenImage={() => thread.openViewer(key)}
      onRespondToOffer={rights === 'answer' ? (yes) => offers.respond(offerId, yes) : undefined}
      onCounterOffer={rights === 'answer' ? () => offers.counter(offerId) : undefined}
      onWithdrawOffer={rights === 'withdraw' ? () => offers.withdraw(offerId) : undefined}
      respondPending={offers.isPending}
    />
  );

  return isNew ? (
    <Entrance slide={Space.sm} style={style}>
      {content}
    </Entrance>
  ) : (
    <View style={style}>{content}</View>
  );
}

/** In a browser the list clips each row to its box, which would cut off the cards' shadows. */
function unclip(row: View | null) {
  if (process.env.EXPO_OS !== 'web') return;
  const box = (row as HTMLElement | null)?.closest<HTMLElement>('[style*="contain:"]');
  box?.style.setProperty('contain', 'layout style');
}

function Day({ time }: { time: string }) {
  const { translate, language } = useTranslate();
  return <DayDivider label={useAsOfNow(() => formatDayLabel(time, language, translate))} />;
}

export function ThreadRow({ item }: { item: ThreadItem }) {
  const { reviewPrompt } = use(RowContext)!;
  return (
    <View ref={unclip} style={ROW}>
      {item.kind === 'message' && <MessageRow message={item.message} tail={item.tail} />}
      {item.kind === 'day' && <Day time={item.time} />}
      {item.kind === 'reviewPrompt' && (
        <View style={{ paddingBottom: Space.sm }}>{reviewPrompt}</View>
      )}
    </View>
  );
}
