import { useEffect, useRef, useState } from 'react';
import { Pressable, View, type LayoutChangeEvent } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTheme } from '../theme';
import { MaxFontScale, PressedOpacity, Radius, Space, Type } from '../tokens';
import { TAB_TIMING, useTabLabelColor, type Segment } from './tab-highlight';

type TabLayout = { x: number; width: number };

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
    <Pressable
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
    </Pressable>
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
  const [layouts, setLayouts] = useState<Partial<Record<string, TabLayout>>>({});
  const x = useSharedValue(0);
  const width = useSharedValue(0);
  const isPlaced = useRef(false);

  const isKnown = segments.some((segment) => segment.value === value);
  const selected = isKnown ? layouts[value] : undefined;
  const targetX = selected?.x;
  const targetWidth = selected?.width;

  useEffect(() => {
    if (targetX === undefined || targetWidth === undefined) return;
    x.set(isPlaced.current ? withTiming(targetX, TAB_TIMING) : targetX);
    width.set(isPlaced.current ? withTiming(targetWidth, TAB_TIMING) : targetWidth);
    isPlaced.current = true;
  }, [targetX, targetWidth, x, width]);

  function keepLayout(segment: Value, layout: TabLayout) {
    setLayouts((known) => {
      const before = known[segment];
      if (before?.x === layout.x && before.width === layout.width) return known;
      return { ...known, [segment]: { x: layout.x, width: layout.width } };
    });
  }

  const place = useAnimatedStyle(() => ({
    width: width.get(),
    transform: [{ translateX: x.get() }],
  }));

  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: Space.xl }}>
      {segments.map((segment) => (
        <Tab
          key={segment.value}
          label={segment.label}
          isSelected={segment.value === value}
          onPress={() => onChange(segment.value)}
          onLayout={({ nativeEvent }) => keepLayout(segment.value, nativeEvent.layout)}
        />
      ))}
      {selected && (
        <Animated.View
          style={[
            {
              position: 'absolute',
              left: 0,
              bottom: 0,
              height: 3,
              borderRadius: Radius.pill,
              backgroundColor: theme.tintSolid,
              pointerEvents: 'none',
            },
            place,
          ]}
        />
      )}
    </View>
  );
}
