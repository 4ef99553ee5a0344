import { View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { BRUSH_SWATCHES, SIZE_STEPS, type SizeStep } from '../catalogue';
import { EditorSlider } from '../chrome/EditorSlider';
import { EditorSwatchRow } from '../chrome/EditorSwatches';
import { EditorText } from '../chrome/EditorText';

type BrushPanelProps = { color: string; busy: boolean; onColor: (color: string) => void };

export function BrushPanel({ color, busy, onColor }: BrushPanelProps) {
  return (
    <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
      <EditorSwatchRow colors={BRUSH_SWATCHES} value={color} onChange={onColor} disabled={busy} />
    </View>
  );
}

type MosaicPanelProps = { step: SizeStep; onStep: (step: SizeStep) => void };

export function MosaicPanel({ step, onStep }: MosaicPanelProps) {
  const { translate } = useTranslate();
  return (
    <View style={{ flex: 1, justifyContent: 'center', gap: Space.lg, padding: Space.lg }}>
      <EditorText size="caption" color="textMuted" style={{ textAlign: 'center' }}>
        {translate('mediaEditor.mosaic.hint')}
      </EditorText>
      <EditorSlider
        value={SIZE_STEPS.indexOf(step)}
        minimum={0}
        maximum={SIZE_STEPS.length - 1}
        step={1}
        marks={SIZE_STEPS.length}
        onChange={(index) => onStep(SIZE_STEPS[index] ?? 'medium')}
        label={translate('mediaEditor.mosaic.block')}
      />
    </View>
  );
}
