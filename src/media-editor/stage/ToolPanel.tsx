import { ScrollView } from 'react-native';

import { useTranslate } from '@/ui/i18n';

import { BADGE_IDS, EMOJI_STICKERS, type EditorTool } from '../catalogue';
import { EditorBottomBlock } from '../chrome/EditorBottomBlock';
import { EditorStickerTray } from '../chrome/EditorStickerTray';
import { EditorToolHeader } from '../chrome/EditorToolHeader';
import { PANEL_HEIGHT, STICKER_PANEL_HEIGHT } from '../editor-theme';
import { resetHistory } from '../scene/history';
import { addLayer, sceneIsDirty, setStraighten } from '../scene/scene';
import { rotateScene } from '../scene/turning';
import { CropPanel, SingleCropPanel } from './CropPanels';
import { newSticker } from './new-layers';
import { commit, mayRedo, mayUndo, setPresent } from './stage-state';
import { BrushPanel, MosaicPanel } from './StrokePanels';
import { TextPanel } from './TextPanel';
import type { EditorSession } from './useEditorSession';
import type { TextTool } from './useTextTool';

const panelHeight = (tool: EditorTool) =>
  tool === 'sticker' ? STICKER_PANEL_HEIGHT : PANEL_HEIGHT;

type ToolPanelProps = { session: EditorSession; text: TextTool; tool: EditorTool };

/** The open tool's header and options. */
export function ToolPanel({ session, text, tool }: ToolPanelProps) {
  const { translate } = useTranslate();
  const { state } = session;

  return (
    <EditorBottomBlock variant={tool} height={panelHeight(tool)}>
      <EditorToolHeader
        title={translate(`mediaEditor.tools.${tool}`)}
        onCancel={session.cancelTool}
        onConfirm={session.confirmTool}
        onUndo={session.undo}
        onRedo={session.redo}
        canUndo={mayUndo(state)}
        canRedo={mayRedo(state)}
      />
      {tool === 'sticker' ? (
        <Stickers session={session} />
      ) : (
        <ScrollView
          keyboardShouldPersistTaps="always"
          showsVerticalScrollIndicator={false}
          style={{ flex: 1 }}
          contentContainerStyle={{ flexGrow: 1 }}
        >
          <ToolOptions session={session} text={text} tool={tool} />
        </ScrollView>
      )}
    </EditorBottomBlock>
  );
}

function ToolOptions({ session, text, tool }: ToolPanelProps) {
  const { busy } = session;
  switch (tool) {
    case 'crop':
      return <CropOptions session={session} />;
    case 'text':
      return (
        <TextPanel
          look={text.look}
          tab={text.tab}
          busy={busy}
          onTab={text.setTab}
          onLook={text.changeLook}
          onSlide={text.slideLook}
          onSlideEnd={text.endSlide}
        />
      );
    case 'mosaic':
      return <MosaicPanel step={session.mosaicStep} onStep={session.setMosaicStep} />;
    case 'brush':
      return <BrushPanel color={session.brushColor} busy={busy} onColor={session.setBrushColor} />;
    default:
      return null;
  }
}

function Stickers({ session: { store, busy } }: { session: EditorSession }) {
  const { translate } = useTranslate();

  function addSticker(value: string) {
    store.update((state) => {
      const { scene } = state.history;
      const sticker = newSticker(scene, value);
      return { ...commit(state, addLayer(scene, sticker)), selectedId: sticker.id };
    });
  }

  return (
    <EditorStickerTray
      emojis={EMOJI_STICKERS}
      badges={BADGE_IDS.map((id) => ({
        id,
        label: translate(`mediaEditor.sticker.badgeText.${id}`),
      }))}
      onPick={addSticker}
      disabled={busy}
    />
  );
}

function useRotate({ store, crop, busy, measureTagText }: EditorSession) {
  return () => {
    if (busy) return;
    store.update((state) => commit(state, rotateScene(state.history.scene, 1, measureTagText)));
    crop.reset();
  };
}

function CropOptions({ session }: { session: EditorSession }) {
  const { state, store, crop, busy } = session;
  const rotate = useRotate(session);
  return (
    <CropPanel
      straighten={state.history.scene.straighten ?? 0}
      ratio={crop.ratio}
      busy={busy}
      onStraighten={(degrees) =>
        store.update((current) =>
          setPresent(current, setStraighten(current.history.scene, degrees)),
        )
      }
      onRotate={rotate}
      onRatio={crop.chooseRatio}
    />
  );
}

/** The bottom of the editor that only crops. */
export function SingleToolPanel({
  session,
  hasRatios,
}: {
  session: EditorSession;
  hasRatios: boolean;
}) {
  const { state, store, crop, busy } = session;
  const rotate = useRotate(session);

  function reset() {
    if (busy) return;
    store.update((current) => ({
      ...current,
      history: resetHistory(current.history),
      selectedId: null,
    }));
    crop.resetRatio();
  }

  return (
    <EditorBottomBlock variant="single">
      <SingleCropPanel
        ratio={crop.ratio}
        hasRatios={hasRatios}
        canReset={sceneIsDirty(state.history.scene)}
        busy={busy}
        onRotate={rotate}
        onReset={reset}
        onRatio={crop.chooseRatio}
      />
    </EditorBottomBlock>
  );
}
