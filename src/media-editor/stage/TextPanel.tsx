import { ScrollView, Text, View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Control, Radius, Space, TypeWeight } from '@/ui/tokens';

import { TEXT_PRESETS, TEXT_STYLES, TEXT_SWATCHES } from '../catalogue';
import { EditorPressable } from '../chrome/EditorPressable';
import { EditorSlider } from '../chrome/EditorSlider';
import { EditorSwatchRow } from '../chrome/EditorSwatches';
import { EditorTabs } from '../chrome/EditorTabs';
import { EditorText } from '../chrome/EditorText';
import { TEXT_FIELD_HEIGHT } from '../chrome/EditorTextField';
import { EditorColors, EditorType } from '../editor-theme';
import type { TextStyle } from '../scene/scene';
import type { TextLook } from './composing';

export const TEXT_TABS = ['style', 'fancy'] as const;
export type TextTab = (typeof TEXT_TABS)[number];

const MIN_OPACITY = 0.15;

const CHOICE = {
  width: Control.sm,
  height: Control.sm,
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: Radius.sm,
  borderWidth: 1,
} as const;

// A browser would take the focus from the field, and so end the typing that is being styled.
const KEEP_FOCUS =
  process.env.EXPO_OS === 'web'
    ? { onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault() }
    : null;

const choiceLook = (isSelected: boolean) => ({
  borderColor: isSelected ? EditorColors.accent : EditorColors.control,
  backgroundColor: isSelected ? EditorColors.controlSelected : EditorColors.control,
});

type TextPanelProps = {
  /** Of the selected text, else of the next one. */
  look: { color: string; style: TextStyle; opacity: number };
  tab: TextTab;
  busy: boolean;
  onTab: (tab: TextTab) => void;
  onLook: (look: Partial<TextLook>) => void;
};

const withPill = (style: TextStyle) => ({ style, pill: style === 'solid' });

export function TextPanel({ look, tab, busy, onTab, onLook }: TextPanelProps) {
  const { translate } = useTranslate();
  return (
    <View {...KEEP_FOCUS} style={{ paddingTop: Space.xs }}>
      {/* The text field floats here, and rises with the keyboard. */}
      <View style={{ height: TEXT_FIELD_HEIGHT }} />
      <View style={{ paddingHorizontal: Space.lg }}>
        <EditorTabs
          compact
          tabs={TEXT_TABS}
          value={tab}
          label={(value) => translate(`mediaEditor.text.tabs.${value}`)}
          onChange={onTab}
          testID="media-editor-text-tabs"
        />
      </View>
      {tab === 'fancy' ? (
        <Presets look={look} busy={busy} onLook={onLook} />
      ) : (
        <>
          <View
            style={{
              flexDirection: 'row',
              alignItems: 'center',
              gap: Space.sm,
              paddingLeft: Space.lg,
            }}
          >
            {TEXT_STYLES.map((style) => (
              <StyleButton
                key={style}
                style={style}
                selected={style === look.style}
                onPress={() => onLook(withPill(style))}
              />
            ))}
            <EditorSwatchRow
              colors={TEXT_SWATCHES}
              value={look.color}
              onChange={(color) => onLook({ color })}
              disabled={busy}
            />
          </View>
          <View style={{ flexDirection: 'row', alignItems: 'center', paddingLeft: Space.lg }}>
            <EditorText size="caption" color="textMuted">
              {translate('mediaEditor.text.opacity')}
            </EditorText>
            <View style={{ flex: 1 }}>
              <EditorSlider
                value={look.opacity}
                minimum={MIN_OPACITY}
                maximum={1}
                step={0.05}
                marks={2}
                onChange={(opacity) => onLook({ opacity })}
                label={translate('mediaEditor.text.opacity')}
              />
            </View>
          </View>
        </>
      )}
    </View>
  );
}

type StyleButtonProps = { style: TextStyle; selected: boolean; onPress: () => void };

function StyleButton({ style, selected, onPress }: StyleButtonProps) {
  const { translate } = useTranslate();
  const isSolid = style === 'solid';
  return (
    <EditorPressable
      label={translate(`mediaEditor.text.style.${style}`)}
      selected={selected}
      hitSlop={Space.xs}
      onPress={onPress}
      testID={`media-editor-text-style-${style}`}
      style={[CHOICE, choiceLook(selected)]}
    >
      <View
        style={{
          paddingHorizontal: Space.sm,
          borderRadius: Radius.pill,
          backgroundColor: isSolid ? EditorColors.text : undefined,
        }}
      >
        <Text
          allowFontScaling={false}
          style={[
            {
              fontSize: EditorType.title,
              fontWeight: TypeWeight.bold,
              color: isSolid ? EditorColors.stage : EditorColors.text,
            },
            style === 'outline' && {
              color: EditorColors.stage,
              textShadowColor: EditorColors.text,
              textShadowRadius: 3,
            },
          ]}
        >
          T
        </Text>
      </View>
    </EditorPressable>
  );
}

function Presets({ look, busy, onLook }: Pick<TextPanelProps, 'look' | 'busy' | 'onLook'>) {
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
        return (
          <EditorPressable
            key={color}
            label={translate(`mediaEditor.text.style.${style}`)}
            selected={isSelected}
            disabled={busy}
            onPress={() => onLook({ color, ...withPill(style) })}
            testID={`media-editor-text-preset-${color.slice(1)}`}
            style={[CHOICE, { width: 60, height: 60 }, choiceLook(isSelected)]}
          >
            <View
              style={{
                paddingHorizontal: Space.sm,
                paddingVertical: Space.hair,
                borderRadius: Radius.pill,
                backgroundColor: style === 'solid' ? color : undefined,
              }}
            >
              <EditorText
                size="title"
                weight="bold"
                style={{ color: style === 'solid' ? EditorColors.stage : color }}
              >
                Aa
              </EditorText>
            </View>
          </EditorPressable>
        );
      })}
    </ScrollView>
  );
}
