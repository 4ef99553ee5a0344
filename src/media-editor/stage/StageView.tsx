import { useRef } from 'react';
import { View, type GestureResponderEvent } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';

import { clamp } from '@/ui/clamp';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';
import { useWheelZoom } from '@/ui/useWheelZoom';

import { TAG_SIZE_FRACTION } from '../catalogue';
import { KEEP_TOUCHES, mouseCursor } from '../chrome/browser-input';
import { EditorCropOverlay } from '../chrome/EditorCropOverlay';
import { EditorColors } from '../editor-theme';
import { stepToBasePx, type Point } from '../scene/geometry';
import { hitTestLayer } from '../scene/hit-test';
import { findMovable } from '../scene/scene';
import { paintDisplayRect, paintPointToBase } from '../scene/stage-mapping';
import { fromPicturePoint } from '../scene/straighten';
import { TAG } from '../scene/tags';
import { DeleteButton } from './DeleteButton';
import { turnWheel } from './layer-gestures';
import { newStroke } from './new-layers';
import { PhotoOutline } from './PhotoOutline';
import { deleteButtonCenter, selectionOutline } from './selection';
import { deleteSelected, select } from './stage-state';
import { StageCanvas } from './StageCanvas';
import { TagPrompt } from './TagPrompt';
import { openTagRetype, openTextSheet } from './text-sheet';
import { useCropGestures } from './useCropGestures';
import { STAGE_INSET, type EditorSession } from './useEditorSession';
import { useLayerGestures } from './useLayerGestures';
import { useLivePicture, useScenePicture, useScreenContext } from './useStageDrawing';

const HIT_TOLERANCE = 12;
/** A tag's size on a stage that has not been laid out yet. */
const PROMPT_UNIT = 28 / TAG.plate;
/** Keeps the prompt legible on panoramas and small on photos of a few pixels. */
const PROMPT_UNITS = { min: 12, max: 48 };

const MARGIN = { padding: STAGE_INSET } as const;
/** Goes on with what the canvas draws outside the crop frame. */
const DIMMED_MARGIN = { borderWidth: STAGE_INSET, borderColor: EditorColors.scrim } as const;

// After a touch browsers send a click, which would hit whatever the touch has just brought up.
const NO_CLICKS =
  process.env.EXPO_OS === 'web'
    ? {
        onTouchEnd: (event: GestureResponderEvent) => {
          if (event.cancelable) event.preventDefault();
        },
      }
    : null;

type StageViewProps = {
  session: EditorSession;
  circular: boolean;
  /** Starts typing in the selected text. */
  focusTextField: () => void;
};

/** The photo with its edits, and every gesture on it. */
export function StageView({ session, circular, focusTextField }: StageViewProps) {
  const { translate } = useTranslate();
  const { state, store, busy, isCropping, base, stage, view, crop, measureTagText } = session;
  const { scene } = state.history;
  const context = useScreenContext(session.context);
  const stageView = useRef<View>(null);

  const isPainting = !isCropping && (state.tool === 'brush' || state.tool === 'mosaic');
  const isPlacing = !isCropping && !isPainting;
  const takesGestures = state.sheet === null;
  const selected = isPlacing ? findMovable(scene, state.selectedId) : null;
  const outline = selected && selectionOutline(scene, selected, session.measurePlaced(selected));

  const toPicture = (x: number, y: number) =>
    paintPointToBase(view, x - STAGE_INSET, y - STAGE_INSET);
  const pointToScene = (x: number, y: number) => fromPicturePoint(scene, toPicture(x, y));
  const hitPad = HIT_TOLERANCE / (view.scale > 0 ? view.scale : 1);
  const hitAt = (point: Point) => hitTestLayer(scene.layers, point, session.measurePlaced, hitPad);

  function isOnPhoto(x: number, y: number) {
    const paintDisplay = paintDisplayRect(view);
    const left = x - STAGE_INSET - paintDisplay.x;
    const top = y - STAGE_INSET - paintDisplay.y;
    return left >= 0 && top >= 0 && left <= paintDisplay.width && top <= paintDisplay.height;
  }

  function tap(x: number, y: number) {
    const point = pointToScene(x, y);
    const hit = hitAt(point);
    const before = store.get().selectedAtTouch;
    if (hit && hit.id === before && hit.kind === 'tag') {
      store.update((current) => openTagRetype(current, hit, measureTagText));
    } else if (hit && hit.id === before && hit.kind === 'text') {
      if (state.tool === 'text') focusTextField();
      else store.update((current) => openTextSheet(current, hit.id));
    } else if (!hit && !before && state.tool === null && isOnPhoto(x, y)) {
      session.addTag(point);
    } else {
      store.update((current) => select(current, hit?.id ?? null));
    }
  }

  const layerGestures = useLayerGestures({
    store,
    mode: isPainting ? 'paint' : 'place',
    enabled: takesGestures && !isCropping,
    busy,
    view,
    measureTagText,
    pointToScene,
    hitAt,
    makeStroke: (points) => newStroke(scene, session.strokeLook, points),
    onTap: tap,
  });
  const cropGestures = useCropGestures({
    tool: crop,
    enabled: takesGestures && isCropping,
    busy,
    inset: STAGE_INSET,
  });
  useWheelZoom(stageView, {
    enabled: !busy && takesGestures,
    onZoomAt({ x, y }, factor) {
      if (isCropping) crop.zoomAt({ x: x - STAGE_INSET, y: y - STAGE_INSET }, factor);
      else store.update((current) => turnWheel(current, factor, 0));
    },
    onTurn: (radians) => store.update((current) => turnWheel(current, 1, radians)),
  });

  const livePoints = state.drag?.mode === 'paint' ? state.drag.points : null;
  const liveStroke = livePoints && newStroke(scene, session.strokeLook, livePoints, 'live');
  const content = {
    base,
    scene: useScenePicture(scene, context),
    live: useLivePicture(scene, liveStroke, context),
    view,
    outline,
    crop: isCropping ? { circular, hasGuides: crop.isGesturing } : null,
  };
  const deleteAt = outline && view.scale > 0 ? deleteButtonCenter(outline, view) : null;
  const tagUnit = stepToBasePx(TAG_SIZE_FRACTION, base) * view.scale;
  const promptUnit =
    stage.width > 0 ? clamp(tagUnit, PROMPT_UNITS.min, PROMPT_UNITS.max) : PROMPT_UNIT;

  return (
    <View
      ref={stageView}
      testID="image-cropper-surface"
      onLayout={({ nativeEvent }) => session.setLayout(nativeEvent.layout)}
      style={[{ flex: 1, overflow: 'hidden', backgroundColor: EditorColors.stage }, KEEP_TOUCHES]}
    >
      <GestureDetector gesture={isCropping ? cropGestures : layerGestures}>
        <View
          {...NO_CLICKS}
          collapsable={false}
          style={[
            Layout.fill,
            isCropping ? [DIMMED_MARGIN, mouseCursor('grab')] : MARGIN,
            isPainting && mouseCursor('crosshair'),
          ]}
        >
          <StageCanvas
            size={stage}
            content={content}
            cropView={crop.cropView}
            cropFrame={crop.cropFrame}
            label={translate('mediaEditor.canvasLabel')}
          />
        </View>
      </GestureDetector>
      {isCropping && crop.frame && (
        <View
          style={{
            position: 'absolute',
            left: STAGE_INSET,
            top: STAGE_INSET,
            ...stage,
            pointerEvents: 'none',
          }}
        >
          <PhotoOutline view={crop.cropView} />
          <EditorCropOverlay
            frame={crop.frame}
            animatedFrame={crop.cropFrame}
            circular={circular}
            handles={crop.handles}
            onHandleKey={crop.moveHandle}
          />
        </View>
      )}
      {session.tagOffer === 'prompt' && (
        <TagPrompt unit={promptUnit} disabled={busy} onPress={() => session.addTag(null)} />
      )}
      {selected && deleteAt && (
        <DeleteButton
          kind={selected.kind}
          center={{ x: deleteAt.x + STAGE_INSET, y: deleteAt.y + STAGE_INSET }}
          disabled={busy}
          onPress={() => store.update(deleteSelected)}
        />
      )}
    </View>
  );
}
