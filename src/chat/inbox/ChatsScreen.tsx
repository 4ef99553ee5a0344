import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { useAuth } from '@/data/session';
import { useIsDesktop, useTabBarInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { ScreenShell } from '@/ui/ScreenShell';
import { useIsWindowUp } from '@/ui/overlays/windows-up';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { useTheme } from '@/ui/theme';
import { Layout } from '@/ui/tokens';

import { ConversationList } from './ConversationList';
import { ConversationListSkeleton } from './ConversationRow';
import type { ChatFilter } from './filters';
import { ConversationSearch, FilterChips, InboxHeaderSkeleton, InboxTitle } from './InboxHeader';
import { WideInbox } from './WideInbox';

/** A window goes with the part of the page that opened it, so that part waits for what is done there. */
function useIsWide() {
  const isDesktop = useIsDesktop();
  const isWindowUp = useIsWindowUp();
  const [isWide, setIsWide] = useState(isDesktop);
  if (isWide !== isDesktop && !isWindowUp) setIsWide(isDesktop);
  return isWide;
}

function Inbox({ userId }: { userId: string }) {
  const theme = useTheme();
  const router = useRouter();
  const isWide = useIsWide();
  const [filter, setFilter] = useState<ChatFilter>('all');
  const [query, setQuery] = useState('');
  const [selectedId, setSelectedId] = useState<string | null>(null);

  const list = (
    <>
      <ConversationSearch value={query} onChange={setQuery} />
      <FilterChips value={filter} onChange={setFilter} />
      <ConversationList
        userId={userId}
        filter={filter}
        query={query}
        selectedId={isWide ? selectedId : null}
        backdrop={isWide ? theme.surface : theme.background}
        onOpen={isWide ? setSelectedId : (id) => router.navigate(`/chat/${id}`)}
        onShowAll={() => setFilter('all')}
      />
    </>
  );

  return (
    <>
      {(isWide || selectedId) && <WideInbox isShown={isWide} selectedId={selectedId} list={list} />}
      {!isWide && (
        <>
          <InboxTitle />
          {list}
        </>
      )}
    </>
  );
}

function InboxSkeleton() {
  return (
    <View style={Layout.contentWidth}>
      {!useIsDesktop() && (
        <>
          <InboxTitle />
          <InboxHeaderSkeleton />
        </>
      )}
      <ConversationListSkeleton />
    </View>
  );
}

export function ChatsScreen() {
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const tabBarInset = useTabBarInset();
  const userId = session?.user.id;

  return (
    <ScreenShell>
      {userId ? (
        <Inbox key={userId} userId={userId} />
      ) : isLoading ? (
        <InboxSkeleton />
      ) : (
        <SignedOutView
          variant="card"
          icon="chatbubbles-outline"
          hint={translate('chats.signedOutHint')}
          paddingBottom={tabBarInset}
        />
      )}
    </ScreenShell>
  );
}
