import { View } from 'react-native';

import { Icon } from '@/ui/controls/Icon';
import { useTranslate } from '@/ui/i18n';
import { Control, Space } from '@/ui/tokens';

import { RATIO_IDS, type RatioId } from '../catalogue';
import { EditorAngleRail } from '../chrome/EditorAngleRail';
import { EditorChipRow } from '../chrome/EditorChips';
import { EditorIconButton } from '../chrome/EditorIconButton';
import { EditorPressable } from '../chrome/EditorPressable';
import { EditorText } from '../chrome/EditorText';
import { EditorColors, EditorIcon } from '../editor-theme';
import { MAX_STRAIGHTEN, MIN_STRAIGHTEN } from '../scene/scene';

const TOOL_RATIOS = RATIO_IDS.filter((ratio) => ratio !== 'original');

type RatiosProps = {
  ratio: RatioId;
  ratios: readonly RatioId[];
  busy: boolean;
  onChange: (ratio: RatioId) => void;
};

function Ratios({ ratio, ratios, busy, onChange }: RatiosProps) {
  const { translate } = useTranslate();
  return (
    <EditorChipRow
      options={ratios.map((id) => ({ value: id, label: translate(`mediaEditor.ratios.${id}`) }))}
      value={ratio}
      onChange={onChange}
      disabled={busy}
    />
  );
}

type CropPanelProps = {
  /** Degrees. */
  straighten: number;
  ratio: RatioId;
  busy: boolean;
  onStraighten: (degrees: number) => void;
  onRotate: () => void;
  onRatio: (ratio: RatioId) => void;
};

export function CropPanel({
  straighten,
  ratio,
  busy,
  onStraighten,
  onRotate,
  onRatio,
}: CropPanelProps) {
  const { translate } = useTranslate();
  return (
    <View style={{ flex: 1, justifyContent: 'center', gap: Space.sm }}>
      <EditorText
        size="caption"
        weight="semibold"
        color="accent"
        testID="media-editor-straighten-value"
        style={{ textAlign: 'center' }}
      >
        {`${Math.round(straighten)}°`}
      </EditorText>
      <EditorAngleRail
        value={straighten}
        minimum={MIN_STRAIGHTEN}
        maximum={MAX_STRAIGHTEN}
        onChange={onStraighten}
        label={translate('mediaEditor.straighten')}
      />
      <View
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: Space.md,
          paddingHorizontal: Space.lg,
        }}
      >
        <EditorPressable
          label={translate('mediaEditor.rotate')}
          disabled={busy}
          onPress={onRotate}
          testID="media-editor-rotate"
          style={{
            minWidth: Control.md,
            minHeight: Control.md,
            alignItems: 'center',
            justifyContent: 'center',
          }}
        >
          <Icon name="refresh-outline" size={EditorIcon.sm} color={EditorColors.text} />
          <EditorText size="label" color="textMuted">
            {translate('mediaEditor.rotate')}
          </EditorText>
        </EditorPressable>
        <Ratios ratio={ratio} ratios={TOOL_RATIOS} busy={busy} onChange={onRatio} />
      </View>
    </View>
  );
}

type SingleCropPanelProps = {
  ratio: RatioId;
  /** A fixed shape offers no ratios. */
  hasRatios: boolean;
  canReset: boolean;
  busy: boolean;
  onRotate: () => void;
  onReset: () => void;
  onRatio: (ratio: RatioId) => void;
};

/** The controls of the editor that only crops. */
export function SingleCropPanel({
  ratio,
  hasRatios,
  canReset,
  busy,
  onRotate,
  onReset,
  onRatio,
}: SingleCropPanelProps) {
  const { translate } = useTranslate();
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: Space.xl,
        paddingHorizontal: Space.sm,
      }}
    >
      <View style={{ flexDirection: 'row', justifyContent: 'center', gap: Space.xl }}>
        <EditorIconButton
          icon="refresh-outline"
          label={translate('mediaEditor.rotate')}
          onPress={onRotate}
          testID="media-editor-rotate"
        />
        <EditorIconButton
          icon="refresh-circle-outline"
          label={translate('mediaEditor.reset')}
          disabled={!canReset}
          onPress={onReset}
          testID="media-editor-reset"
        />
      </View>
      {hasRatios && <Ratios ratio={ratio} ratios={RATIO_IDS} busy={busy} onChange={onRatio} />}
    </View>
  );
}
