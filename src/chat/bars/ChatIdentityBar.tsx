import { useRouter } from 'expo-router';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { profileName, type ProfileRef } from '@/data/format';
import { isPresenceOnline, useUserPresence } from '@/data/presence';
import { PresenceStatusText } from '@/data/presence/PresenceStatusText';
import { Avatar } from '@/ui/controls/Avatar';
import { Pressable } from '@/ui/controls/Pressable';
import { ClampedText } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, MaxFontScale, rung, Space } from '@/ui/tokens';

type Other = ProfileRef & { id: string };

type ChatIdentityProps = { other: Other; avatarSize: number; style?: StyleProp<ViewStyle> };

/** Who is on the other side and whether they are there; it leads to their profile. */
export function ChatIdentity({ other, avatarSize, style }: ChatIdentityProps) {
  const theme = useTheme();
  const router = useRouter();
  const { translate } = useTranslate();
  const { presenceByUserId, now } = useUserPresence([other.id]);
  const presence = presenceByUserId[other.id];
  const name = profileName(other);

  return (
    <Pressable
      feedback="fade"
      accessibilityRole="button"
      accessibilityLabel={name}
      onPress={() => router.push(`/user/${other.id}`)}
      style={[Layout.row2, { gap: Space.md }, style]}
    >
      <Avatar
        size={avatarSize}
        avatarUrl={other.avatar_url}
        name={name}
        online={isPresenceOnline(presence, now)}
        onlineAccessibilityLabel={translate('presence.online')}
        badgeBorderColor={theme.background}
      />
      <View style={{ flex: 1, minWidth: 0 }}>
        <ClampedText
          fullText={name}
          lines={1}
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={[rung('headline', 'semibold'), { color: theme.text }]}
        />
        <PresenceStatusText
          presence={presence}
          now={now}
          clampLines={1}
          maxFontSizeMultiplier={MaxFontScale.chrome}
          style={rung('micro', 'semibold')}
        />
      </View>
    </Pressable>
  );
}

/** Takes the top bar's place where the thread is part of another screen. */
export function ChatIdentityBar({ other }: { other: Other }) {
  const theme = useTheme();
  return (
    <View style={{ borderBottomWidth: 1, borderBottomColor: theme.border }}>
      <ChatIdentity
        other={other}
        avatarSize={42}
        style={{ minHeight: 62, paddingHorizontal: Space.lg, paddingVertical: Space.sm }}
      />
    </View>
  );
}
