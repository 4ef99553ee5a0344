import { useEffect, useRef, useState } from 'react';
import { View, type LayoutChangeEvent } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { whenLaidOut } from '../laid-out';
import { solid } from '../solid';
import { useTheme } from '../theme';
import { MaxFontScale, PressedOpacity, Radius, Space, Type } from '../tokens';
import { PlainPressable } from './PlainPressable';
import { TAB_TIMING, useTabLabelColor, type Segment } from './tab-highlight';

const GAP = Space.xl;

type TabProps = {
  label: string;
  isSelected: boolean;
  onPress: () => void;
  onLayout: (event: LayoutChangeEvent) => void;
};

function Tab({ label, isSelected, onPress, onLayout }: TabProps) {
  const theme = useTheme();
  const labelColor = useTabLabelColor(isSelected, theme.textSecondary, theme.text);
  return (
    <PlainPressable
      accessibilityRole="tab"
      aria-selected={isSelected}
      hitSlop={{ top: 7, bottom: 7 }}
      onPress={onPress}
      onLayout={onLayout}
      style={({ pressed }) => ({
        paddingTop: Space.xs,
        paddingBottom: Space.sm,
        opacity: pressed ? PressedOpacity.control : 1,
      })}
    >
      <Animated.Text
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[Type.bodySmallStrong, labelColor]}
      >
        {label}
      </Animated.Text>
    </PlainPressable>
  );
}

type UnderlineTabsProps<Value extends string> = {
  segments: readonly Segment<Value>[];
  value: Value;
  onChange: (value: Value) => void;
};

/** Text tabs with a short bar under the selected one. */
export function UnderlineTabs<Value extends string>({
  segments,
  value,
  onChange,
}: UnderlineTabsProps<Value>) {
  const theme = useTheme();
  const [widths, setWidths] = useState<Partial<Record<string, number>>>({});
  const x = useSharedValue(0);
  const width = useSharedValue(0);
  const isPlaced = useRef(false);

  // Browsers report a tab that changes its size, but not one that moves; so places are added up.
  const index = segments.findIndex((segment) => segment.value === value);
  const before = segments.slice(0, index).map((segment) => widths[segment.value] ?? 0);
  const targetX = before.reduce((sum, tabWidth) => sum + tabWidth + GAP, 0);
  const targetWidth = index >= 0 && before.every(Boolean) ? widths[value] : undefined;

  useEffect(() => {
    if (targetWidth === undefined) return;
    x.set(isPlaced.current ? withTiming(targetX, TAB_TIMING) : targetX);
    width.set(isPlaced.current ? withTiming(targetWidth, TAB_TIMING) : targetWidth);
    isPlaced.current = true;
  }, [targetX, targetWidth, x, width]);

  function keepWidth(segment: Value, tabWidth: number) {
    setWidths((known) => (known[segment] === tabWidth ? known : { ...known, [segment]: tabWidth }));
  }

  const place = useAnimatedStyle(() => ({
    width: width.get(),
    // Without a width, its border would still show as a dot.
    opacity: width.get() > 0 ? 1 : 0,
    transform: [{ translateX: x.get() }],
  }));

  return (
    <View role="tablist" style={{ flexDirection: 'row', alignItems: 'center', gap: GAP }}>
      {segments.map((segment) => (
        <Tab
          key={segment.value}
          label={segment.label}
          isSelected={segment.value === value}
          onPress={() => onChange(segment.value)}
          onLayout={whenLaidOut((layout) => keepWidth(segment.value, layout.width))}
        />
      ))}
      {targetWidth !== undefined && (
        <Animated.View
          style={[
            {
              position: 'absolute',
              left: 0,
              bottom: 0,
              height: 3,
              borderRadius: Radius.pill,
              ...solid(theme.tintSolid),
              pointerEvents: 'none',
            },
            place,
          ]}
        />
      )}
    </View>
  );
}
