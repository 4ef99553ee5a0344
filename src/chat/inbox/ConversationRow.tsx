import { useState } from 'react';
import { View } from 'react-native';

import { otherParty, type ConversationListRow } from '@/data/conversations/records';
import { formatChatTime, profileName } from '@/data/format';
import { Avatar } from '@/ui/controls/Avatar';
import { Icon } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { ClampedText, Text } from '@/ui/controls/Text';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { useHover } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Skeleton, SkeletonRows } from '@/ui/states/Skeleton';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, rung, Space, Type } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { ListingCover } from '../ListingCover';
import { previewOf } from './preview';

const AVATAR = 48;
const COVER = 64;
const ROW = { ...Layout.row2, gap: Space.md, paddingHorizontal: Space.lg, paddingVertical: 10 };

type ConversationRowProps = {
  conversation: ConversationListRow;
  userId: string;
  unreadCount: number;
  online: boolean;
  selected: boolean;
  onPress: (conversationId: string) => void;
  /** The colour behind the row, for the collars of its badge and dot. */
  backdrop: string;
};

export function ConversationRow({
  conversation,
  userId,
  unreadCount,
  online,
  selected,
  onPress,
  backdrop,
}: ConversationRowProps) {
  const theme = useTheme();
  const { translate, language } = useTranslate();
  const { isHovered, hoverProps } = useHover();
  const [isPressed, setIsPressed] = useState(false);
  const other = otherParty(conversation, userId);
  const name = profileName(other);
  const { last_message_at: lastAt } = conversation;
  const when = useAsOfNow(() => formatChatTime(lastAt, language, translate));
  const preview = previewOf(conversation, userId, translate);
  const isUnread = unreadCount > 0;
  const previewColor = isUnread ? theme.text : theme.textSecondary;
  const behind = selected || isHovered || isPressed ? theme.tintSoft : backdrop;

  return (
    <Pressable
      {...hoverProps}
      feedback="none"
      accessibilityRole="button"
      accessibilityState={{ selected }}
      aria-current={selected}
      onPressIn={() => setIsPressed(true)}
      onPressOut={() => setIsPressed(false)}
      onPress={() => onPress(conversation.id)}
      // The rows around it would cover a focus ring that lies outside.
      style={[ROW, { backgroundColor: behind, outlineOffset: -2 }]}
    >
      <Avatar
        size={AVATAR}
        avatarUrl={other.avatar_url}
        name={name}
        online={online}
        onlineAccessibilityLabel={translate('presence.online')}
        badgeBorderColor={behind}
      />
      <View style={Layout.textColumnLoose}>
        <View style={Layout.row2}>
          <ClampedText
            fullText={name}
            lines={1}
            style={[Type.bodyStrong, { flex: 1, color: theme.text }]}
          />
          <Text rung="caption" weight="plain" color="textSecondary" scale="chrome">
            {when}
          </Text>
        </View>
        <View style={Layout.row1}>
          {preview.icon && <Icon name={preview.icon} size="sm" color={previewColor} />}
          <ClampedText
            fullText={preview.text}
            lines={1}
            style={[
              rung('bodySmall', isUnread ? 'semibold' : 'plain'),
              { flex: 1, color: previewColor },
            ]}
          />
        </View>
      </View>
      <View>
        <ListingCover listing={conversation.listings} size={COVER} priority="low" />
        <UnreadBadge count={unreadCount} collar={behind} style={{ right: -5, bottom: -5 }} />
      </View>
    </Pressable>
  );
}

export function ConversationListSkeleton() {
  return (
    <SkeletonRows count={8} style={{ flex: 1, overflow: 'hidden' }}>
      <View style={ROW}>
        <Skeleton width={AVATAR} height={AVATAR} radius="pill" />
        <View style={{ flex: 1, gap: Space.md }}>
          <Skeleton width="55%" height={11} />
          <Skeleton width="80%" height={10} />
        </View>
        <Skeleton width={COVER} height={COVER} radius={Radius.sm} />
      </View>
    </SkeletonRows>
  );
}
