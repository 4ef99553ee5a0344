import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { IconButton } from '@/ui/controls/IconButton';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { IconKey, Layout, Space } from '@/ui/tokens';

const REACHING_OUT = { marginHorizontal: -Space.sm, marginTop: -Space.sm, paddingLeft: Space.xs };

type PageHeaderProps = { hasButtons: boolean; unreadCount?: number };

export function PageHeader({ hasButtons, unreadCount }: PageHeaderProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();

  return (
    <View style={[Layout.row2, { minHeight: IconKey.target }, !isDesktop && REACHING_OUT]}>
      <Text
        accessibilityRole="header"
        rung="display"
        serif
        style={{ flex: 1, letterSpacing: -0.3 }}
      >
        {translate('profile.title')}
      </Text>
      {/* In wide windows the desktop header has the bell. */}
      {hasButtons && !isDesktop && (
        <IconButton
          icon="notifications-outline"
          accessibilityLabel={translate('notifications.title')}
          badgeCount={unreadCount}
          onPress={() => router.push('/notifications')}
        />
      )}
      {hasButtons && (
        <IconButton
          icon="settings-outline"
          accessibilityLabel={translate('settings.title')}
          onPress={() => router.push('/settings')}
        />
      )}
    </View>
  );
}
