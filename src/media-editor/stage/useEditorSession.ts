import type { SkImage } from '@shopify/react-native-skia';
import { useState } from 'react';

import { Space } from '@/ui/tokens';

import { BRUSH_SWATCHES, offeredTools, type EditorTool, type SizeStep } from '../catalogue';
import { useEditorFonts } from '../drawing/editor-fonts';
import { stickerSize } from '../drawing/stickers';
import { measureTagTextWithFonts } from '../drawing/tags';
import { measureText } from '../drawing/text';
import type { Point, Size } from '../scene/geometry';
import { baseSize, initialSceneFor, type EditorScene, type MovableLayer } from '../scene/scene';
import { paintView } from '../scene/stage-mapping';
import { measureTag } from '../scene/tags';
import { mosaicBlock, newTag, type StrokeLook } from './new-layers';
import { cancelTool, confirmTool, openStage, redo, undo, type StageState } from './stage-state';
import { useStore } from './store';
import { openTagSheet } from './text-sheet';
import { useCropTool } from './useCropTool';
import { useKeptLayout } from './useKeptLayout';
import { mosaicBlocks, useDrawContext } from './useStageDrawing';

/** Left free around the drawing area on every side. */
export const STAGE_INSET = Space.xl;

interface SessionOptions {
  photo: SkImage;
  initialScene: EditorScene | null;
  tools?: readonly EditorTool[];
  shape?: 'circle';
  aspectRatio?: number;
  busy: boolean;
}

/** How the first tag is offered. The prompt lies where new texts and stickers land, so it yields to them. */
function tagOffer({ tool, history }: StageState): 'prompt' | 'button' | null {
  const kinds = history.scene.layers.map(({ kind }) => kind);
  if (tool !== null || kinds.includes('tag')) return null;
  return kinds.includes('text') || kinds.includes('sticker') ? 'button' : 'prompt';
}

/** The editing of one photo: its state, and what is measured and drawn from it. */
export function useEditorSession({
  photo,
  initialScene,
  tools,
  shape,
  aspectRatio,
  busy,
}: SessionOptions) {
  const offered = offeredTools(tools);
  const singleTool = offered.length === 1 ? offered[0]! : null;
  const [state, store] = useStore(() => {
    const source = { width: photo.width(), height: photo.height() };
    return openStage(initialSceneFor(initialScene, source), singleTool);
  });
  const [openingScene] = useState(state.history.scene);
  const [layout, setLayout] = useKeptLayout(state.composing !== null || state.sheet !== null);
  const [brushColor, setBrushColor] = useState<string>(BRUSH_SWATCHES[0]);
  const [mosaicStep, setMosaicStep] = useState<SizeStep>('medium');
  const { fonts, fontsFailed } = useEditorFonts();

  const { scene } = state.history;
  const base = baseSize(scene);
  const stage = {
    width: Math.max(0, layout.width - 2 * STAGE_INSET),
    height: Math.max(0, layout.height - 2 * STAGE_INSET),
  };
  const view = paintView(scene, stage);
  const crop = useCropTool({ base, stage, circular: shape === 'circle', aspectRatio, busy });

  const isMosaic = state.tool === 'mosaic';
  const strokeLook: StrokeLook = isMosaic
    ? { effect: 'mosaic', step: mosaicStep }
    : { effect: 'ink', color: brushColor };
  const openBlock = isMosaic ? mosaicBlock(scene, mosaicStep) : null;
  const context = useDrawContext(photo, fonts, mosaicBlocks(scene, openBlock));
  const measureTagText = measureTagTextWithFonts(fonts);

  return {
    state,
    store,
    busy,
    offered,
    isCropping: singleTool !== null || state.tool === 'crop',
    base,
    stage,
    view,
    crop,
    context,
    fontsFailed,
    measureTagText,
    isChanged: scene !== openingScene || crop.isMoved,
    strokeLook,
    brushColor,
    setBrushColor,
    mosaicStep,
    setMosaicStep,

    setLayout,
    tagOffer: tagOffer(state),

    /** At a point of the scene, else in the middle. */
    addTag(point: Point | null) {
      store.update((current) => openTagSheet(current, newTag(scene), point, measureTagText));
    },

    /** The unturned box of a layer in base px. */
    measurePlaced(layer: MovableLayer): Size {
      if (layer.kind === 'text') return measureText(layer, fonts, base);
      return layer.kind === 'tag' ? measureTag(layer, measureTagText) : stickerSize(layer);
    },

    undo() {
      if (busy) return;
      store.update(undo);
      crop.reset();
    },

    redo() {
      if (busy) return;
      store.update(redo);
      crop.reset();
    },

    cancelTool() {
      store.update(cancelTool);
      crop.reset();
    },

    confirmTool() {
      const frame = state.tool === 'crop' ? crop.crop : null;
      store.update((current) => confirmTool(current, frame));
      crop.reset();
    },
  };
}

export type EditorSession = ReturnType<typeof useEditorSession>;
