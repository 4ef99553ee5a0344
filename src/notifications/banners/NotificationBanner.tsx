import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';

import { announce } from '@/ui/announce';
import { useTheme } from '@/ui/theme';
import { Layout, MaxFontScale, Radius, Shadows, Space } from '@/ui/tokens';

import {
  NotificationContent,
  NotificationContentGap,
  type NotificationWords,
} from '../NotificationContent';
import { useBannerMotion, type BannerLife } from './useBannerMotion';

type NotificationBannerProps = BannerLife & { words: NotificationWords; accessibilityHint: string };

/** The floating card: a tap opens its subject, a push upwards or sideways sends it away. */
export function NotificationBanner({ words, accessibilityHint, ...life }: NotificationBannerProps) {
  const theme = useTheme();
  const [size, setSize] = useState({ width: 0, height: 0 });
  const { gesture, browserTap, motionStyle } = useBannerMotion(size, life);
  const label = [words.title, words.body].filter(Boolean).join('. ');

  // Screen readers say nothing of what merely appears.
  useEffect(() => announce(label), [label]);

  return (
    <GestureDetector gesture={gesture}>
      <Animated.View
        {...browserTap}
        accessible
        accessibilityRole="button"
        accessibilityLabel={label}
        accessibilityHint={accessibilityHint}
        accessibilityActions={[{ name: 'activate' }]}
        onAccessibilityAction={life.onPress}
        onLayout={({ nativeEvent: { layout } }) => setSize(layout)}
        style={[
          {
            gap: Space.sm,
            padding: Space.md,
            paddingBottom: Space.sm,
            borderWidth: 1,
            borderColor: theme.border,
            borderRadius: Radius.lg,
            backgroundColor: theme.surface,
            cursor: 'pointer',
          },
          Shadows.floating,
          motionStyle,
        ]}
      >
        <View style={[Layout.row2, { gap: NotificationContentGap, pointerEvents: 'none' }]}>
          <NotificationContent
            {...words}
            unread
            collarColor={theme.surface}
            maxFontSizeMultiplier={MaxFontScale.chrome}
          />
        </View>
        <View
          aria-hidden
          style={{
            alignSelf: 'center',
            width: 34,
            height: 3,
            borderRadius: Radius.pill,
            backgroundColor: theme.border,
          }}
        />
      </Animated.View>
    </GestureDetector>
  );
}
