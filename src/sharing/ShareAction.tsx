import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { hapticTap, useIsLargeText } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { MaxFontScale, Radius, Space } from '@/ui/tokens';

export const DISC_SIZE = 56;
const TARGET_WIDTH = 76;

const useTargetWidth = () => TARGET_WIDTH * (useIsLargeText() ? MaxFontScale.chrome : 1);

/** How far a row reaches out, at most to the sheet's edge, so that its discs stand below its heading. */
export const useTargetOutset = () => Math.min(Space.lg, (useTargetWidth() - DISC_SIZE) / 2);

type TargetProps = { label: string; onPress: () => void; disabled?: boolean; busy?: boolean };

/** Something round above its name. */
export function ShareTarget({
  label,
  onPress,
  disabled = false,
  busy = false,
  lines,
  children,
}: TargetProps & { lines?: number; children: ReactNode }) {
  const width = useTargetWidth();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={disabled}
      onPress={() => {
        hapticTap();
        onPress();
      }}
      style={{
        width,
        alignItems: 'center',
        gap: Space.xs,
        borderRadius: Radius.sm,
        opacity: disabled ? 0.45 : 1,
      }}
    >
      {children}
      <Text
        rung="caption"
        weight="medium"
        scale="chrome"
        numberOfLines={lines}
        style={{ maxWidth: width - Space.xs, textAlign: 'center' }}
      >
        {label}
      </Text>
    </Pressable>
  );
}

type ShareActionProps = TargetProps & { icon: IconName; disc?: { fill: string; ink: string } };

/** An icon on a disc, which is the theme's neutral one unless it has colours of its own. */
export function ShareAction({ icon, disc, ...target }: ShareActionProps) {
  const theme = useTheme();
  const { fill, ink } = disc ?? { fill: theme.backgroundElement, ink: theme.text };
  return (
    <ShareTarget {...target}>
      <View
        style={{
          width: DISC_SIZE,
          height: DISC_SIZE,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: Radius.pill,
          backgroundColor: fill,
        }}
      >
        {target.busy ? (
          <Loader size={20} color={ink} />
        ) : (
          <Icon name={icon} size="lg" color={ink} />
        )}
      </View>
    </ShareTarget>
  );
}
