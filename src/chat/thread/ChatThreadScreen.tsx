import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { isConversationGone, useConversation } from '@/data/conversations/conversations';
import { otherParty } from '@/data/conversations/records';
import { profileName } from '@/data/format';
import { useUserId } from '@/data/session';
import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import { useAskToBlock } from '@/moderation/useAskToBlock';
import { IconButton } from '@/ui/controls/IconButton';
import { PageTopBar } from '@/ui/controls/PageTopBar';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useScreenTitle, useWhileShown } from '@/ui/navigation';
import { ScreenShell } from '@/ui/ScreenShell';
import { useTheme } from '@/ui/theme';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { ChatIdentity } from '../bars/ChatIdentityBar';
import { ChatThread } from './ChatThread';

const WIDE_COLUMN = {
  width: '100%',
  maxWidth: 760,
  alignSelf: 'center',
  borderLeftWidth: 1,
  borderRightWidth: 1,
} as const;

function SafetyButtons({ otherId, onBlocked }: { otherId: string; onBlocked: () => void }) {
  const { translate } = useTranslate();
  const askToBlock = useAskToBlock();
  const oneAtATime = useOneAtATime();
  const [isReporting, setIsReporting] = useState(false);

  async function block() {
    if (await askToBlock(otherId)) onBlocked();
  }

  return (
    <>
      <IconButton
        icon="flag-outline"
        accessibilityLabel={translate('moderation.report.user')}
        onPress={() => setIsReporting(true)}
      />
      <IconButton
        icon="ban-outline"
        accessibilityLabel={translate('moderation.block.action')}
        onPress={() => oneAtATime(block)}
      />
      <DeferredReportSheet
        visible={isReporting}
        targetType="user"
        targetId={otherId}
        onClose={() => setIsReporting(false)}
      />
    </>
  );
}

export function ChatThreadScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const theme = useTheme();
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const userId = useUserId();
  const goBack = useGoBack('/(tabs)/chats');
  const whileShown = useWhileShown();
  const { data: conversation, error } = useConversation(id);
  const other = conversation && !isConversationGone(error) && otherParty(conversation, userId);
  useScreenTitle(other ? profileName(other) : translate('chats.title'));

  return (
    <ScreenShell>
      <View style={[{ flex: 1, borderColor: theme.border }, isDesktop && WIDE_COLUMN]}>
        <View style={{ borderBottomWidth: 1, borderBottomColor: theme.border }}>
          <PageTopBar
            onBack={goBack}
            title={other && <ChatIdentity other={other} avatarSize={38} />}
            right={
              other && <SafetyButtons otherId={other.id} onBlocked={() => whileShown(goBack)} />
            }
          />
        </View>
        <ChatThread conversationId={id} />
      </View>
    </ScreenShell>
  );
}
