import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme, useTone, type ToneName } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';

import { UnseenWriter } from './UnseenWriter';

export const CHAT_CARD_MIN_WIDTH = 244;
const CHAT_CARD_MAX_WIDTH = 320;

const TONES = {
  gold: 'warning',
  sage: 'success',
  tint: 'brand',
  muted: 'neutral',
} as const satisfies Record<string, ToneName>;

const STRIP = { paddingHorizontal: Space.md, paddingVertical: Space.sm } as const;

type ChatCardTone = keyof typeof TONES;

function useChatCardToneColors(tone: ChatCardTone) {
  const { soft, onSoft } = useTone(TONES[tone]);
  return { background: soft, foreground: onSoft };
}

type Section = { children?: ReactNode; style?: StyleProp<ViewStyle> };

type ChatCardProps = Section & {
  /** Makes the whole card a link. */
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** The frame of every message that is more than a text or a photo. */
export function ChatCard({ children, style, onPress, accessibilityLabel }: ChatCardProps) {
  const theme = useTheme();
  const frame: StyleProp<ViewStyle> = [
    {
      minWidth: CHAT_CARD_MIN_WIDTH,
      maxWidth: CHAT_CARD_MAX_WIDTH,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: theme.border,
      borderRadius: Radius.md,
      backgroundColor: theme.surface,
    },
    Shadows.card,
    style,
  ];
  if (!onPress) return <View style={frame}>{children}</View>;
  return (
    <Pressable
      feedback="surface"
      accessibilityRole="link"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      style={frame}
    >
      {children}
    </Pressable>
  );
}

type ChatCardHeaderProps = {
  tone: ChatCardTone;
  icon: IconName;
  title: string;
  /** Who sent the card, for screen readers. */
  writer?: string;
  trailing?: string;
};

export function ChatCardHeader({ tone, icon, title, writer = '', trailing }: ChatCardHeaderProps) {
  const { background, foreground: color } = useChatCardToneColors(tone);
  return (
    <View style={[Layout.row2, STRIP, { backgroundColor: background }]}>
      <Icon name={icon} size="sm" color={color} />
      <UnseenWriter writer={writer} />
      <Text
        rung="label"
        accessibilityLabel={writer && process.env.EXPO_OS !== 'web' ? writer + title : undefined}
        style={{ flexGrow: 1, flexShrink: 1, color }}
      >
        {title}
      </Text>
      {trailing ? (
        <Text rung="caption" style={{ color }}>
          {trailing}
        </Text>
      ) : null}
    </View>
  );
}

export function ChatCardBody({ children, style }: Section) {
  return <View style={[{ padding: Space.md, gap: Space.sm }, style]}>{children}</View>;
}

export function ChatCardActions({ children }: Pick<Section, 'children'>) {
  const theme = useTheme();
  return (
    <View
      style={[
        STRIP,
        { flexDirection: 'row', gap: Space.sm, borderTopWidth: 1, borderTopColor: theme.border },
      ]}
    >
      {children}
    </View>
  );
}
