import { formatMessageTime } from '@/data/format';
import { HandoffCard } from '@/deals/handoffs/HandoffCard';
import { OfferCard } from '@/deals/offers/OfferCard';
import { ReviewCard } from '@/deals/reviews/thread/ReviewCard';
import { useTranslate } from '@/ui/i18n';

import { MessageBubble, type MessageBubbleProps } from './MessageBubble';

type ChatMessageProps = MessageBubbleProps & {
  listingPriceMxn: number | null;
  reviewerName: string;
  saleId: string | null;
  onRespondToOffer?: (accept: boolean) => void;
  onCounterOffer?: () => void;
  onWithdrawOffer?: () => void;
  respondPending: boolean;
};

/** One message as its kind is drawn: a step of the trade as its card, anything else as a bubble. */
export function ChatMessage({
  listingPriceMxn,
  reviewerName,
  saleId,
  onRespondToOffer,
  onCounterOffer,
  onWithdrawOffer,
  respondPending,
  ...bubble
}: ChatMessageProps) {
  const { translate, language } = useTranslate();
  const { message, mine, tail } = bubble;
  const timestamp = tail ? formatMessageTime(message.created_at, language) : null;
  const writer = mine ? translate('chats.you') : `${reviewerName}: `;

  if (message.listing_offers) {
    return (
      <OfferCard
        offer={message.listing_offers}
        event={message.offer_event}
        mine={mine}
        writer={writer}
        listingPriceMxn={listingPriceMxn}
        timestamp={timestamp}
        onRespond={onRespondToOffer}
        onCounter={onCounterOffer}
        onWithdraw={onWithdrawOffer}
        respondPending={respondPending}
      />
    );
  }
  if (message.kind === 'review') {
    return (
      <ReviewCard
        review={message.listing_review}
        mine={mine}
        reviewerName={reviewerName}
        timestamp={timestamp}
        saleId={saleId}
      />
    );
  }
  if (message.kind === 'handoff') {
    return (
      <HandoffCard
        event={message.handoff_event}
        mine={mine}
        writer={writer}
        timestamp={timestamp}
      />
    );
  }
  return <MessageBubble {...bubble} writer={writer} timestamp={timestamp} />;
}
