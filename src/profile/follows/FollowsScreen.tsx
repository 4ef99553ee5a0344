import { Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';

import { usePublicProfileHeader, type FollowListKind } from '@/data/follows';
import { useProfile } from '@/data/profile-data';
import { useUserId } from '@/data/session';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { TabPager } from '@/ui/controls/TabPager';
import { headerOver } from '@/ui/controls/useStackOptions';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout, Space } from '@/ui/tokens';

import { PROFILE_COLUMN_WIDTH } from '../profile-card';
import { FollowsPane } from './FollowsPane';

const KINDS = ['followers', 'following'] as const;

/** Who follows somebody and whom they follow: /follows?tab=following&user=<id> */
export function FollowsScreen() {
  const { translate } = useTranslate();
  const { tab, user } = useLocalSearchParams<{ tab?: string; user?: string }>();
  const ownId = useUserId();
  const targetId = user && user !== ownId ? user : undefined;
  const ownProfile = useProfile();
  const otherProfile = usePublicProfileHeader(targetId);
  const { data: person, refetch } = targetId ? otherProfile : ownProfile;
  const [kind, setKind] = useState<FollowListKind>(tab === 'following' ? tab : 'followers');
  const progress = useSharedValue(KINDS.indexOf(kind));

  const counts = { followers: person?.follower_count, following: person?.following_count };
  useScreenTitle(translate(`follows.tabs.${kind}`, { count: counts[kind] ?? 0 }));
  const segments = KINDS.map((value) => ({
    value,
    label: translate(`follows.tabs.${value}`, { count: counts[value] ?? 0 }),
  }));

  return (
    <>
      <Stack.Screen
        options={{
          ...headerOver(PROFILE_COLUMN_WIDTH),
          title: person?.username ? `@${person.username}` : '',
        }}
      />
      {ownId === null ? (
        <SignedOutView icon="people-outline" />
      ) : (
        <View style={[Layout.contentWidth, { maxWidth: PROFILE_COLUMN_WIDTH }]}>
          <View style={{ padding: Space.lg, paddingBottom: Space.sm }}>
            <SegmentedTabs
              segments={segments}
              value={kind}
              onChange={setKind}
              progress={progress}
            />
          </View>
          <TabPager values={KINDS} value={kind} onChange={setKind} progress={progress}>
            {(page) => <FollowsPane kind={page} targetId={targetId} refetchProfile={refetch} />}
          </TabPager>
        </View>
      )}
    </>
  );
}
