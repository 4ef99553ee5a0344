import { NavigationContext } from 'expo-router/react-navigation';
import { createContext, Fragment, use, useSyncExternalStore, type ReactNode } from 'react';
import { View, type DimensionValue, type StyleProp, type ViewStyle } from 'react-native';

import { useTranslate } from '../i18n';
import { useTheme } from '../theme';
import { Radius } from '../tokens';
import { DiagonalGlimmer } from './DiagonalGlimmer';
import { PulsingBone, useSkeletonPulse, type Pulse } from './PulsingBone';

const PulseContext = createContext<Pulse | undefined>(undefined);

type SkeletonProps = {
  width?: DimensionValue;
  height?: number;
  radius?: number | 'pill';
  style?: StyleProp<ViewStyle>;
};

/** One grey shape in place of content that is loading. */
export function Skeleton({ width, height, radius = Radius.md, style }: SkeletonProps) {
  const theme = useTheme();
  const borderRadius = radius === 'pill' ? Radius.pill : radius;
  return (
    <PulsingBone
      testID="skeleton-bone"
      pulse={use(PulseContext)}
      style={[{ width, height, borderRadius, backgroundColor: theme.photoWell }, style]}
    />
  );
}

/** Whether the screen around a view is the one in front; yes outside of any screen. */
function useIsScreenFocused() {
  const navigation = use(NavigationContext);
  return useSyncExternalStore(
    (onChange) => {
      const stopFocus = navigation?.addListener('focus', onChange);
      const stopBlur = navigation?.addListener('blur', onChange);
      return () => {
        stopFocus?.();
        stopBlur?.();
      };
    },
    () => navigation?.isFocused() ?? true,
    () => true,
  );
}

type SkeletonGroupProps = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Lets a band of light sweep over the group. */
  shimmer?: boolean;
};

/** Bones that pulse together and are announced as one thing that is loading. */
export function SkeletonGroup({ children, style, shimmer = false }: SkeletonGroupProps) {
  const { translate } = useTranslate();
  const isFocused = useIsScreenFocused();
  const pulse = useSkeletonPulse(isFocused);
  return (
    <PulseContext value={pulse}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={translate('common.loading')}
        style={[style, shimmer && { overflow: 'hidden' }]}
      >
        {children}
        {shimmer && isFocused && <DiagonalGlimmer />}
      </View>
    </PulseContext>
  );
}

type SkeletonRowsProps = SkeletonGroupProps & { count: number };

export function SkeletonRows({ count, children, ...group }: SkeletonRowsProps) {
  return (
    <SkeletonGroup {...group}>
      {Array.from({ length: count }, (_, index) => (
        <Fragment key={index}>{children}</Fragment>
      ))}
    </SkeletonGroup>
  );
}
