import type { BottomTabBarButtonProps } from 'expo-router/js-tabs';
import { createContext, use } from 'react';
import { View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  type SharedValue,
} from 'react-native-reanimated';

import { PlainPressable } from '@/ui/controls/PlainPressable';
import { useTranslate } from '@/ui/i18n';
import { solid } from '@/ui/solid';
import { useTheme } from '@/ui/theme';
import { PressScale, Radius, Space, Springs } from '@/ui/tokens';

const SellDiscSize = 46;
/** How far the disc rises above the place of an ordinary icon. */
const SellDiscOffset = -22;

const PressContext = createContext<SharedValue<number> | null>(null);

export function SellButton() {
  const theme = useTheme();
  const press = use(PressContext);
  const scaleStyle = useAnimatedStyle(() => ({
    transform: [{ scale: 1 - (press?.get() ?? 0) * (1 - PressScale.accent) }],
  }));
  const bar = { position: 'absolute', borderRadius: 2, ...solid(theme.onTint) } as const;

  return (
    <View style={{ height: 24, alignItems: 'center' }}>
      <Animated.View
        style={[
          {
            marginTop: SellDiscOffset,
            width: SellDiscSize,
            height: SellDiscSize,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            ...solid(theme.tint),
          },
          scaleStyle,
        ]}
      >
        <View style={[bar, { width: 21, height: 4 }]} />
        <View style={[bar, { width: 4, height: 21 }]} />
      </Animated.View>
    </View>
  );
}

type SellTabButtonProps = Pick<
  BottomTabBarButtonProps,
  'children' | 'onPress' | 'style' | 'testID'
>;

export function SellTabButton({ children, onPress, style, testID }: SellTabButtonProps) {
  const { translate } = useTranslate();
  const press = useSharedValue(0);
  const springBack = () => press.set(withSpring(0, Springs.press));

  return (
    <PressContext value={press}>
      <PlainPressable
        accessibilityRole="button"
        accessibilityLabel={translate('tabs.sell')}
        hitSlop={{ top: Space.sm - SellDiscOffset }}
        onPress={onPress}
        onPressIn={() => press.set(withSpring(1, Springs.press))}
        onPressOut={springBack}
        // Browsers report no press-out for a mouse that slides off.
        onHoverOut={springBack}
        style={style}
        testID={testID}
      >
        {children}
      </PlainPressable>
    </PressContext>
  );
}
