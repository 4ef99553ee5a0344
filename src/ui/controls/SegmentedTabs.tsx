import { useEffect, useRef, useState } from 'react';
import { View, type LayoutChangeEvent } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { whenLaidOut } from '../laid-out';
import { solid } from '../solid';
import { useTheme } from '../theme';
import { MaxFontScale, PressedOpacity, Radius, Shadows, Space, Type } from '../tokens';
import { PlainPressable } from './PlainPressable';
import { TAB_TIMING, useTabLabelColor, type Segment } from './tab-highlight';

const GAP = 4;

type TabProps = {
  label: string;
  index: number;
  isSelected: boolean;
  /** Paints its own selection while there is no thumb yet. */
  isFilled: boolean;
  progress?: SharedValue<number>;
  onPress: () => void;
  onLayout?: (event: LayoutChangeEvent) => void;
};

function Tab({ label, index, isSelected, isFilled, progress, onPress, onLayout }: TabProps) {
  const theme = useTheme();
  const labelColor = useTabLabelColor(
    isSelected,
    theme.textSecondary,
    theme.onTint,
    progress && { progress, index },
  );
  return (
    <PlainPressable
      accessibilityRole="tab"
      aria-selected={isSelected}
      onPress={onPress}
      onLayout={onLayout}
      style={({ pressed }) => ({
        flex: 1,
        minWidth: 0,
        alignItems: 'center',
        justifyContent: 'center',
        paddingVertical: Space.md,
        paddingHorizontal: Space.xs,
        borderRadius: Radius.pill,
        backgroundColor: isFilled ? theme.tintSolid : 'transparent',
        opacity: pressed ? PressedOpacity.control : 1,
      })}
    >
      <Animated.Text
        {...(!label.includes(' ') && { numberOfLines: 1, adjustsFontSizeToFit: true })}
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[Type.labelStrong, { maxWidth: '100%', textAlign: 'center' }, labelColor]}
      >
        {label}
      </Animated.Text>
    </PlainPressable>
  );
}

type SegmentedTabsProps<Value extends string> = {
  segments: readonly Segment<Value>[];
  value: Value;
  onChange: (value: Value) => void;
  variant?: 'raised' | 'flat';
  /** A position in tabs (1.5 is halfway from the second to the third) that thumb and labels follow. */
  progress?: SharedValue<number>;
};

/** Tabs of equal width on a rounded track, with a filled thumb behind the selected one. */
export function SegmentedTabs<Value extends string>({
  segments,
  value,
  onChange,
  variant = 'raised',
  progress,
}: SegmentedTabsProps<Value>) {
  const theme = useTheme();
  const [tabWidth, setTabWidth] = useState(0);
  const offset = useSharedValue(0);
  const isPlaced = useRef(false);

  const selectedIndex = Math.max(
    0,
    segments.findIndex((segment) => segment.value === value),
  );
  const step = tabWidth + GAP;
  const isMeasured = tabWidth > 0;

  useEffect(() => {
    if (!isMeasured) return;
    const target = selectedIndex * step;
    offset.set(isPlaced.current ? withTiming(target, TAB_TIMING) : target);
    isPlaced.current = true;
  }, [isMeasured, selectedIndex, step, offset]);

  const measureTab = whenLaidOut(({ width }) => setTabWidth(width));

  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: progress ? progress.get() * step : offset.get() }],
  }));

  return (
    <View
      role="tablist"
      style={{
        flexDirection: 'row',
        gap: GAP,
        padding: GAP,
        borderRadius: Radius.pill,
        backgroundColor: theme.tintSoft,
      }}
    >
      {isMeasured && (
        <Animated.View
          style={[
            {
              position: 'absolute',
              top: GAP,
              bottom: GAP,
              left: GAP,
              width: tabWidth,
              borderRadius: Radius.pill,
              ...solid(theme.tintSolid),
              pointerEvents: 'none',
            },
            // Elevated, the thumb would cover the labels.
            variant === 'raised' && { ...Shadows.accent, elevation: 0 },
            slide,
          ]}
        />
      )}
      {segments.map((segment, index) => (
        <Tab
          key={segment.value}
          label={segment.label}
          index={index}
          isSelected={segment.value === value}
          isFilled={!isMeasured && index === selectedIndex}
          progress={progress}
          onPress={() => onChange(segment.value)}
          onLayout={index === 0 ? measureTab : undefined}
        />
      ))}
    </View>
  );
}
