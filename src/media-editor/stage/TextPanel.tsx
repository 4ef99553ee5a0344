import { View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { TEXT_STYLES, TEXT_SWATCHES } from '../catalogue';
import { EditorSlider } from '../chrome/EditorSlider';
import { EditorSwatchRow } from '../chrome/EditorSwatches';
import { EditorTabs } from '../chrome/EditorTabs';
import { EditorText } from '../chrome/EditorText';
import { TEXT_FIELD_HEIGHT } from '../chrome/EditorTextField';
import type { TextStyle } from '../scene/scene';
import type { TextLook } from './composing';
import { Presets, StyleButton, withPill } from './TextChoices';

const TEXT_TABS = ['style', 'fancy'] as const;
export type TextTab = (typeof TEXT_TABS)[number];

const MIN_OPACITY = 0.15;

// A browser would take the focus from the field, and so end the typing that is being styled.
const KEEP_FOCUS =
  process.env.EXPO_OS === 'web'
    ? { onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault() }
    : null;

type TextPanelProps = {
  /** Of the selected text, else of the next one. */
  look: { color: string; style: TextStyle; opacity: number };
  tab: TextTab;
  busy: boolean;
  onTab: (tab: TextTab) => void;
  onLook: (look: Partial<TextLook>) => void;
  onSlide: (look: Partial<TextLook>) => void;
  onSlideEnd: () => void;
};

export function TextPanel({ look, tab, busy, onTab, onLook, onSlide, onSlideEnd }: TextPanelProps) {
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
                onSlide={(opacity) => onSlide({ opacity })}
                onRelease={onSlideEnd}
                label={translate('mediaEditor.text.opacity')}
              />
            </View>
          </View>
        </>
      )}
    </View>
  );
}
