import { ScrollView, Text, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Control, Radius, Space, TypeWeight } from '@/ui/tokens';

import { TEXT_PRESETS } from '../catalogue';
import { EditorPressable } from '../chrome/EditorPressable';
import { EditorText } from '../chrome/EditorText';
import { EditorColors, EditorType } from '../editor-theme';
import type { TextStyle } from '../scene/scene';
import type { TextLook } from './composing';

const PRESET_SIDE = 60;

const OUTLINE_OFFSETS = [-1, 1].flatMap((translateX) =>
  [-1, 1].map((translateY) => [{ translateX }, { translateY }]),
);

export const withPill = (style: TextStyle) => ({ style, pill: style === 'solid' });

const cell = (side: number, isSelected: boolean) =>
  ({
    width: side,
    height: side,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.sm,
    borderWidth: 1,
    borderColor: isSelected ? EditorColors.accent : EditorColors.control,
    backgroundColor: isSelected ? EditorColors.controlSelected : EditorColors.control,
  }) as const;

const chip = (color: string | undefined) => ({
  paddingHorizontal: Space.sm,
  borderRadius: Radius.pill,
  backgroundColor: color,
});

const letter = (color: string) => ({
  fontSize: EditorType.title,
  fontWeight: TypeWeight.bold,
  color,
});

type StyleButtonProps = { style: TextStyle; selected: boolean; onPress: () => void };

export function StyleButton({ style, selected, onPress }: StyleButtonProps) {
  const { translate } = useTranslate();
  return (
    <EditorPressable
      label={translate(`mediaEditor.text.style.${style}`)}
      selected={selected}
      hitSlop={Space.xs}
      onPress={onPress}
      testID={`media-editor-text-style-${style}`}
      style={cell(Control.sm, selected)}
    >
      {style === 'outline' &&
        OUTLINE_OFFSETS.map((transform, index) => (
          <Text
            key={index}
            allowFontScaling={false}
            style={[letter(EditorColors.text), { position: 'absolute', transform }]}
          >
            T
          </Text>
        ))}
      <View style={chip(style === 'solid' ? EditorColors.text : undefined)}>
        <Text
          allowFontScaling={false}
          style={letter(style === 'plain' ? EditorColors.text : EditorColors.stage)}
        >
          T
        </Text>
      </View>
    </EditorPressable>
  );
}

type PresetsProps = {
  look: { color: string; style: TextStyle };
  busy: boolean;
  onLook: (look: Partial<TextLook>) => void;
};

export function Presets({ look, busy, onLook }: PresetsProps) {
  const { translate } = useTranslate();
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="always"
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={{
        gap: Space.md,
        paddingHorizontal: Space.lg,
        paddingVertical: Space.sm,
      }}
    >
      {TEXT_PRESETS.map(({ color, style }) => {
        const isSelected = color === look.color && style === look.style;
        const isSolid = style === 'solid';
        return (
          <EditorPressable
            key={color}
            label={translate(`mediaEditor.text.style.${style}`)}
            selected={isSelected}
            disabled={busy}
            onPress={() => onLook({ color, ...withPill(style) })}
            testID={`media-editor-text-preset-${color.slice(1)}`}
            style={cell(PRESET_SIDE, isSelected)}
          >
            <View style={[chip(isSolid ? color : undefined), { paddingVertical: Space.hair }]}>
              <EditorText style={letter(isSolid ? EditorColors.stage : color)}>Aa</EditorText>
            </View>
          </EditorPressable>
        );
      })}
    </ScrollView>
  );
}
