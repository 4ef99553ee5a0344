import { usePathname, useRouter, useSegments } from 'expo-router';
import { useWindowDimensions, View } from 'react-native';

import { totalUnread, useConversationUnreadCounts } from '@/data/conversations/unread-counts';
import { profileName } from '@/data/format';
import { LocationButton } from '@/data/location/LocationButton';
import { useProfile } from '@/data/profile-data';
import { useUnreadNotificationCount } from '@/notifications/data';
import { Avatar } from '@/ui/controls/Avatar';
import { BrandWordmark } from '@/ui/controls/BrandWordmark';
import { IconButton } from '@/ui/controls/IconButton';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { useTranslate } from '@/ui/i18n';
import type { DesktopHeaderProps } from '@/ui/ScreenShell';
import { useTheme } from '@/ui/theme';
import { MaxContentWidth, Space } from '@/ui/tokens';

import { HeaderSearch } from './HeaderSearch';
import { PublishCta } from './PublishCta';

/** In narrower windows the parts move closer, so that the search field has room for a sentence. */
const ROOMY_WIDTH = 1080;

// The buttons' touch areas are higher than the row; they reach into its inner space.
const ICON_BUTTON = { marginVertical: -Space.hair };

export function DesktopHeaderContent({ query, maxWidth = MaxContentWidth }: DesktopHeaderProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const pathname = usePathname();
  const [group] = useSegments();
  const { data: profile } = useProfile();
  const { data: unreadCounts } = useConversationUnreadCounts();
  const { data: notificationCount } = useUnreadNotificationCount();

  const gap = useWindowDimensions().width < ROOMY_WIDTH ? Space.sm : Space.xl;

  function goHome() {
    if (group === '(tabs)') router.navigate('/');
    else router.dismissTo('/');
  }

  return (
    <View
      role="banner"
      style={{
        paddingVertical: 11,
        borderBottomWidth: 1,
        borderColor: theme.border,
        backgroundColor: theme.background,
      }}
    >
      <View
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          alignSelf: 'center',
          gap,
          width: '100%',
          maxWidth,
          paddingHorizontal: Space.lg,
        }}
      >
        <View style={{ flexDirection: 'row', alignItems: 'flex-end', flexShrink: 1, gap }}>
          <PlainPressable
            accessibilityRole="link"
            accessibilityLabel={translate('tabs.home')}
            onPress={goHome}
          >
            <BrandWordmark size={25} />
          </PlainPressable>
          <LocationButton />
        </View>
        <HeaderSearch key={query} query={query} pathname={pathname} />
        <IconButton
          icon="chatbubbles-outline"
          accessibilityLabel={translate('tabs.chats')}
          badgeCount={totalUnread(unreadCounts)}
          style={ICON_BUTTON}
          onPress={() => router.push('/chats')}
        />
        <IconButton
          icon="notifications-outline"
          accessibilityLabel={translate('notifications.title')}
          badgeCount={notificationCount}
          style={ICON_BUTTON}
          onPress={() => router.push('/notifications')}
        />
        <PublishCta
          label={translate('home.publishCta')}
          onPress={() => router.push('/listing/new')}
        />
        <PlainPressable
          accessibilityRole="link"
          accessibilityLabel={translate('profile.title')}
          onPress={() => router.push('/profile')}
        >
          <Avatar size={42} avatarUrl={profile?.avatar_url} name={profileName(profile)} />
        </PlainPressable>
      </View>
    </View>
  );
}
