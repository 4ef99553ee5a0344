import { ScrollView } from 'react-native';
import Animated, { interpolateColor, useAnimatedStyle } from 'react-native-reanimated';

import { Control, Radius, Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import { EditorPressable } from './EditorPressable';
import { useSelectionProgress } from './useSelectionProgress';

const DISC = 28;
const GROWTH = 0.1;

type EditorSwatchProps = {
  color: string;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
};

function EditorSwatch({ color, selected, disabled, onPress }: EditorSwatchProps) {
  const progress = useSelectionProgress(selected);
  const ring = useAnimatedStyle(() => ({
    borderColor: interpolateColor(
      progress.get(),
      [0, 1],
      [EditorColors.swatchRing, EditorColors.onPhoto],
    ),
    transform: [{ scale: 1 + GROWTH * progress.get() }],
  }));

  return (
    <EditorPressable
      label={color}
      selected={selected}
      disabled={disabled}
      onPress={onPress}
      testID={`media-editor-swatch-${color.replace('#', '')}`}
      style={{ width: 40, height: Control.md, alignItems: 'center', justifyContent: 'center' }}
    >
      <Animated.View
        style={[
          {
            width: DISC,
            height: DISC,
            borderRadius: Radius.pill,
            borderWidth: 2,
            backgroundColor: color,
          },
          ring,
        ]}
      />
    </EditorPressable>
  );
}

type EditorSwatchRowProps = {
  colors: readonly string[];
  value: string;
  onChange: (color: string) => void;
  disabled?: boolean;
};

export function EditorSwatchRow({
  colors,
  value,
  onChange,
  disabled = false,
}: EditorSwatchRowProps) {
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="always"
      showsHorizontalScrollIndicator={false}
      style={{ flexGrow: 0, flexShrink: 1, maxWidth: '100%' }}
      contentContainerStyle={{ paddingHorizontal: Space.xs }}
    >
      {colors.map((color) => (
        <EditorSwatch
          key={color}
          color={color}
          selected={color === value}
          disabled={disabled}
          onPress={() => onChange(color)}
        />
      ))}
    </ScrollView>
  );
}
