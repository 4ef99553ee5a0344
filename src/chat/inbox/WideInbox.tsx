import { Activity, type ReactNode } from 'react';
import { ScrollView, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { ConversationIllustration } from '@/ui/states/illustrations/ConversationIllustration';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';

import { ChatThread } from '../thread/ChatThread';

const LIST_WIDTH = 360;
const MIN_HEIGHT = 360;

type WideInboxProps = { isShown: boolean; selectedId: string | null; list: ReactNode };

/**
 * The list beside the chosen conversation. Only a window too low for the panel scrolls. Who turns a
 * tablet and turns it back finds the thread as it was, with what they had typed. The list goes at
 * once: it fails when it is hidden and comes back with fewer chats.
 */
export function WideInbox({ isShown, selectedId, list }: WideInboxProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ display: isShown ? 'flex' : 'none' }}
      contentContainerStyle={Layout.contentPageGrow}
    >
      <View
        style={{
          flexGrow: 1,
          minHeight: MIN_HEIGHT,
          marginVertical: Space.sm,
          overflow: 'hidden',
          borderWidth: 1,
          borderColor: theme.border,
          borderRadius: Radius.lg,
          backgroundColor: theme.surface,
          ...Shadows.card,
        }}
      >
        <View style={[Layout.fill, { flexDirection: 'row' }]}>
          {isShown && (
            <View style={{ width: LIST_WIDTH, borderRightWidth: 1, borderColor: theme.border }}>
              {list}
            </View>
          )}
          <View style={{ flex: 1, backgroundColor: theme.background }}>
            {selectedId ? (
              <Activity mode={isShown ? 'visible' : 'hidden'}>
                <ChatThread embedded conversationId={selectedId} />
              </Activity>
            ) : (
              <EmptyState
                illustration={<ConversationIllustration />}
                title={translate('chats.pickConversation')}
                subtitle={translate('chats.pickConversationHint')}
              />
            )}
          </View>
        </View>
      </View>
    </ScrollView>
  );
}
