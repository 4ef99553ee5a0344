import { View } from 'react-native';

import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Control, Layout, LayoutSpacing, Space } from '@/ui/tokens';

import { useMarkAllNotificationsRead } from '../mark-read';
import { COLUMN } from './column';

export function UnreadToolbar({ count }: { count: number }) {
  const { translate } = useTranslate();
  const markAll = useMarkAllNotificationsRead();
  return (
    <View
      style={[
        COLUMN,
        Layout.rowBetween,
        { flexWrap: 'wrap', alignContent: 'center', columnGap: Space.lg },
        { minHeight: Control.sm, paddingHorizontal: LayoutSpacing.pageGutter },
      ]}
    >
      <Text role="status" rung="label" color="textSecondary">
        {count > 0
          ? translate('notifications.unread', { count })
          : translate('notifications.allRead')}
      </Text>
      {count > 0 && (
        <Pressable
          accessibilityRole="button"
          hitSlop={Space.sm}
          disabled={markAll.isPending}
          onPress={() => markAll.mutate()}
          style={{ flexShrink: 1 }}
        >
          <Text rung="labelStrong" color="accentOnChrome" style={{ textAlign: 'right' }}>
            {translate('notifications.markAllRead')}
          </Text>
        </Pressable>
      )}
    </View>
  );
}
