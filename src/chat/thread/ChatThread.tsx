import { useIsFocused, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { KeyboardAvoidingView, Platform, View } from 'react-native';

import { isConversationGone, useConversation } from '@/data/conversations/conversations';
import { useMessages } from '@/data/conversations/messages';
import { hasLoadFailed } from '@/data/load-state';
import { useAuth } from '@/data/session';
import { useConversationHandoff } from '@/deals/handoffs/handoffs';
import { useConversationSale } from '@/deals/reviews/data/sales';
import { getActiveConversation, setActiveConversation } from '@/notifications/screen-context';
import { useKeyboardInset, useKeyboardOffset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import { Entrance } from '../messages/Entrance';
import { OpenThread } from './OpenThread';

const FILL = { flex: 1, minHeight: 0 };

type ChatThreadProps = {
  conversationId: string;
  /** Part of a screen that has no top bar for the other party. */
  embedded?: boolean;
};

/** No banner tells of the conversation that is on show. */
function useActiveConversation(conversationId: string) {
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused) return;
    setActiveConversation(conversationId);
    return () => {
      // The next thread may have its focus before this one hears of losing it.
      if (getActiveConversation() === conversationId) setActiveConversation(null);
    };
  }, [isFocused, conversationId]);
}

function LoadingThread({
  conversationId,
  userId,
  embedded = false,
}: ChatThreadProps & { userId: string }) {
  const { translate } = useTranslate();
  const conversation = useConversation(conversationId);
  const messages = useMessages(conversationId);
  // Read alongside, so that their bar and card come with the messages.
  useConversationHandoff(conversationId);
  useConversationSale(conversationId);
  useActiveConversation(conversationId);

  // A later read that fails takes away neither the messages nor what is being written.
  const isGone = isConversationGone(conversation.error);
  if (conversation.data && isGone) {
    return <EmptyState icon="chatbubble-ellipses-outline" title={translate('chats.gone')} />;
  }
  if (conversation.data && messages.data) {
    return (
      <Entrance style={FILL}>
        <OpenThread conversation={conversation.data} userId={userId} embedded={embedded} />
      </Entrance>
    );
  }
  if (!hasLoadFailed(conversation) && !hasLoadFailed(messages)) return null;
  return (
    <LoadErrorState
      retrying={conversation.isFetching || messages.isFetching}
      onRetry={() => void Promise.all([conversation.refetch(), messages.refetch()])}
    />
  );
}

/** Each conversation and each person get a thread of their own, so no text stands in another's. */
export function ChatThread(props: ChatThreadProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const { containerRef, onLayout, offset } = useKeyboardOffset();
  const isKeyboardUp = useKeyboardInset() > 0;
  const userId = session?.user.id;

  return (
    <View ref={containerRef} onLayout={onLayout} collapsable={false} style={FILL}>
      <KeyboardAvoidingView
        behavior="padding"
        // Android takes its system bars for what is left of a keyboard that has gone.
        enabled={Platform.OS === 'ios' || isKeyboardUp}
        keyboardVerticalOffset={offset}
        style={FILL}
      >
        {userId && (
          <LoadingThread {...props} key={`${userId}:${props.conversationId}`} userId={userId} />
        )}
        {!userId && !isLoading && (
          <EmptyState
            icon="chatbubble-ellipses-outline"
            title={translate('chats.loginRequired')}
            actionLabel={translate('auth.login')}
            onActionPress={() => router.push('/(auth)/welcome')}
          />
        )}
      </KeyboardAvoidingView>
    </View>
  );
}
