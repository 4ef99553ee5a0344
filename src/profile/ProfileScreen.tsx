import { useIsFocused, useRouter } from 'expo-router';
import { ScrollView, View } from 'react-native';

import { profileName } from '@/data/format';
import { useMyProfileOverview, type ProfileOverview } from '@/data/profile-data';
import { useAuth } from '@/data/session';
import { ScreenShell } from '@/ui/ScreenShell';
import { Avatar } from '@/ui/controls/Avatar';
import { Card } from '@/ui/controls/Card';
import { IconButton } from '@/ui/controls/IconButton';
import { Text } from '@/ui/controls/Text';
import { useTabBarInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import { ProfileCard } from './profile-card';
import { GridBones } from './ProfileSkeleton';
import { ShortcutGrid } from './ShortcutGrid';

export function ProfileScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const tabBarInset = useTabBarInset();
  const overview = useMyProfileOverview({ enabled: useIsFocused() });

  if (!session && !isLoading) {
    return (
      <ScreenShell>
        <SignedOutView
          variant="card"
          icon="person-circle-outline"
          showSignup
          paddingBottom={tabBarInset}
        />
      </ScreenShell>
    );
  }

  return (
    <ScreenShell>
      <ScrollView
        contentContainerStyle={[
          Layout.formPage,
          { maxWidth: 560, paddingBottom: Space.xl + tabBarInset },
        ]}
      >
        <View style={Layout.rowBetween}>
          <Text accessibilityRole="header" rung="display" serif>
            {translate('profile.title')}
          </Text>
          <IconButton
            icon="settings-outline"
            accessibilityLabel={translate('settings.title')}
            onPress={() => router.push('/settings')}
          />
        </View>
        {overview.data ? (
          <Overview {...overview.data} />
        ) : overview.isError || overview.isPaused ? (
          <Card>
            <LoadErrorState onRetry={() => void overview.refetch()} />
          </Card>
        ) : (
          <SkeletonGroup style={ProfileCard.stack}>
            <Skeleton width="100%" height={98} />
            <GridBones />
          </SkeletonGroup>
        )}
      </ScrollView>
    </ScreenShell>
  );
}

function Overview({ profile, activityCounts }: ProfileOverview) {
  const router = useRouter();
  const { translate } = useTranslate();
  const name = profileName(profile);

  return (
    <>
      <Card style={[ProfileCard.row, { padding: Space.lg }]}>
        <Avatar size={64} serif avatarUrl={profile.avatar_url} name={name} />
        <View style={ProfileCard.info}>
          <Text rung="title" serif numberOfLines={2}>
            {name}
          </Text>
          <Text rung="label" color="textSecondary" numberOfLines={1}>
            @{profile.username}
          </Text>
        </View>
      </Card>
      <ShortcutGrid
        title={translate('profile.sections.activity')}
        items={[
          {
            key: 'favorites',
            icon: 'heart-outline',
            label: translate('profile.shortcuts.favorites'),
            count: activityCounts.favorites,
            onPress: () => router.push('/favorites'),
          },
          {
            key: 'history',
            icon: 'time-outline',
            label: translate('profile.shortcuts.history'),
            count: activityCounts.history,
            onPress: () => router.push('/history'),
          },
          {
            key: 'savedSearches',
            icon: 'bookmark-outline',
            label: translate('profile.shortcuts.savedSearches'),
            onPress: () => router.push('/saved-searches'),
          },
          {
            key: 'following',
            icon: 'people-outline',
            label: translate('profile.shortcuts.following'),
            count: profile.following_count,
            onPress: () => router.push('/follows?tab=following'),
          },
        ]}
      />
    </>
  );
}
