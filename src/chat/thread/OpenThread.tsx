import { useIsFocused } from 'expo-router';

import { otherParty, type Conversation, type Message } from '@/data/conversations/records';
import { profileName } from '@/data/format';
import { useFeedsWithoutSold } from '@/data/listings/feed-caches';
import { useHandoffRealtime } from '@/deals/handoffs/handoffs';
import { useConversationSale, useMySaleReview } from '@/deals/reviews/data/sales';
import { ReviewPromptCard } from '@/deals/reviews/thread/ReviewPromptCard';
import { DeferredImageViewer } from '@/image-viewer/DeferredImageViewer';
import { announce } from '@/ui/announce';
import { ScrollWhenTight } from '@/ui/controls/ScrollWhenTight';
import { useTranslate } from '@/ui/i18n';

import { ChatIdentityBar } from '../bars/ChatIdentityBar';
import { ChatListingBar } from '../bars/ChatListingBar';
import { ChatComposer } from '../composer/ChatComposer';
import { useChatImages } from '../images/useChatImages';
import { wordsOf } from '../inbox/preview';
import { useMarkConversationRead } from '../live/read-state';
import { useMessagesRealtime } from '../live/useMessagesRealtime';
import { useThreadMessages } from '../live/useThreadMessages';
import { MessageList } from '../messages/MessageList';
import { sendErrorKey, useChatSend } from '../sending/useChatSend';
import { ThreadHandoff } from './ThreadHandoff';
import { useAttachments } from './useAttachments';
import { useThreadOffers } from './useThreadOffers';

/** While its screen is the one shown, a thread listens, tells what it hears and counts as read. */
function useLiveWhileFocused(conversationId: string, otherName: string, messages: Message[]) {
  const { translate } = useTranslate();
  const liveId = useIsFocused() ? conversationId : undefined;
  useMessagesRealtime(liveId, (message) =>
    announce(`${otherName}: ${wordsOf(message, translate)}`),
  );
  useHandoffRealtime(liveId);
  useMarkConversationRead(liveId, messages);
}

type OpenThreadProps = { conversation: Conversation; userId: string; embedded: boolean };

/** A conversation that has been read: its bars, its messages and the composer. */
export function OpenThread({ conversation, userId, embedded }: OpenThreadProps) {
  const { id, listings: listing } = conversation;
  const other = otherParty(conversation, userId);
  const otherName = profileName(other);

  useFeedsWithoutSold(conversation.listing_id, listing && listing.status);
  const { messages, isLoadingOlder, loadOlder } = useThreadMessages(id);
  useLiveWhileFocused(id, otherName, messages);
  const { data: sale } = useConversationSale(id);
  const myReview = useMySaleReview(sale?.listing_reviews);
  const images = useChatImages(id, messages);
  const sending = useChatSend(id, userId);
  const { failure, ...offers } = useThreadOffers(conversation, userId, messages);
  const attachments = useAttachments(sending, failure);

  const reviewPrompt = sale && (
    <ReviewPromptCard
      saleId={sale.id}
      soldAt={sale.sold_at}
      myReview={myReview}
      reviewWindowStartedAt={sale.review_window_started_at}
      otherName={otherName}
    />
  );

  return (
    <>
      {embedded && <ChatIdentityBar other={other} />}
      <ScrollWhenTight hasLastLine>
        <ChatListingBar
          listingId={conversation.listing_id}
          listing={listing}
          onMakeOffer={offers.makeOffer}
        />
        <ThreadHandoff
          conversation={conversation}
          userId={userId}
          saleId={sale?.id ?? null}
          onSuggestPlace={attachments.pickLocation}
          onStep={() => failure.setFailure()}
        />
      </ScrollWhenTight>
      <MessageList
        messages={messages}
        soldAt={sale?.sold_at}
        isLoadingOlder={isLoadingOlder}
        onLoadOlder={loadOlder}
        rows={{
          userId,
          otherName,
          listingPriceMxn: listing?.price_mxn ?? null,
          saleId: sale?.id ?? null,
          reviewPrompt,
          imageUrls: images.imageUrls,
          recoverImage: images.recoverImage,
          openViewer: images.openViewer,
          retry: (message) => void failure.attempt(() => sending.retry(message), sendErrorKey),
          offers: offers.actions,
        }}
      />
      <ChatComposer
        onSend={(text) => void failure.attempt(() => sending.sendText(text), sendErrorKey)}
        onPickImages={attachments.pickImages}
        onTakePhoto={attachments.takePhoto}
        onPickLocation={attachments.pickLocation}
        onMakeOffer={offers.makeOffer}
        error={failure.message}
        onDismissError={() => failure.setFailure()}
        embedded={embedded}
      />
      {offers.sheet}
      {attachments.overlays}
      <DeferredImageViewer
        visible={images.isViewerOpen}
        images={images.viewerImages}
        initialIndex={images.viewerInitialIndex}
        onClose={images.closeViewer}
      />
    </>
  );
}
