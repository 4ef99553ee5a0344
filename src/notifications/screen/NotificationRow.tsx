import { View } from 'react-native';

import { formatChatTime, formatDayLabel, formatMessageTime } from '@/data/format';
import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Control, Layout, LayoutSpacing, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { NotificationContent, NotificationContentGap } from '../NotificationContent';
import { notificationWords } from '../presentation';
import type { NotificationRecord } from '../record';
import { COLUMN } from './column';

const ROW = {
  ...Layout.row2,
  gap: NotificationContentGap,
  paddingVertical: Space.md,
  paddingHorizontal: LayoutSpacing.pageGutter,
} as const;

const DAY = {
  marginTop: Space.lg,
  marginBottom: Space.xs,
  marginHorizontal: LayoutSpacing.pageGutter,
} as const;

export function DayHeader({ time }: { time: string }) {
  const { translate, language } = useTranslate();
  const day = useAsOfNow(() => formatDayLabel(time, language, translate));
  return (
    <Text accessibilityRole="header" rung="bodyLarge" serif style={DAY}>
      {day.charAt(0).toUpperCase() + day.slice(1)}
    </Text>
  );
}

type NotificationRowProps = {
  item: NotificationRecord;
  onPress: (item: NotificationRecord) => void;
};

export function NotificationRow({ item, onPress }: NotificationRowProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const words = notificationWords(item, translate);
  const when = useAsOfNow(() => formatChatTime(item.created_at, language, translate));
  const isUnread = item.read_at === null;
  const spoken = [isUnread && translate('notifications.unreadA11y'), words.title, words.body, when];

  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      onPress={() => onPress(item)}
      style={({ pressed }) => [
        ROW,
        { borderBottomWidth: 1, borderColor: theme.border, outlineOffset: -2 },
        (pressed || isHovered) && { backgroundColor: theme.tintSoft },
      ]}
    >
      <NotificationContent
        {...words}
        unread={isUnread}
        showUnreadDot={isUnread}
        timeLabel={formatMessageTime(item.created_at, language)}
        collarColor={isHovered ? theme.tintSoft : theme.background}
      />
    </PlainPressable>
  );
}

/** It leaves the toolbar's room free, so that the rows appear where their bones were. */
export function NotificationListSkeleton() {
  return (
    <SkeletonGroup style={[COLUMN, { paddingTop: Control.sm }]}>
      <Skeleton width={64} height={13} radius="pill" style={[DAY, { marginBottom: Space.md }]} />
      {Array.from({ length: 6 }, (_, index) => (
        <View key={index} style={ROW}>
          <Skeleton width={44} height={44} radius="pill" />
          <View style={[Layout.textColumn, { gap: Space.sm }]}>
            <Skeleton width="55%" height={12} radius="pill" />
            <Skeleton width="85%" height={10} radius="pill" />
          </View>
          <Skeleton width={44} height={44} />
        </View>
      ))}
    </SkeletonGroup>
  );
}
