import type { SkImage } from '@shopify/react-native-skia';
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { EditorError } from '@/drawing/editor-error';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import type { EditorTool } from '../catalogue';
import { EditorHeader } from '../chrome/EditorHeader';
import { EditorLayout } from '../chrome/EditorLayout';
import { EditorText } from '../chrome/EditorText';
import type { ThumbnailItem } from '../chrome/EditorThumbnailBar';
import { EditorTopBar } from '../chrome/EditorTopBar';
import { useEditorFrameClose } from '../chrome/useEditorFrameClose';
import { EditorColors } from '../editor-theme';
import type { EditorScene } from '../scene/scene';
import { BrowsePanel } from './BrowsePanel';
import { hasLetters, saveScene } from './save-scene';
import { chooseTool, deleteSelected, settle } from './stage-state';
import { StageView } from './StageView';
import { SingleToolPanel, ToolPanel } from './ToolPanel';
import { FloatingTextField, TypingSheet } from './TypingSurfaces';
import { useEditorKeyboard } from './useEditorKeyboard';
import { useEditorSession } from './useEditorSession';
import { useTextTool } from './useTextTool';

// The sheet's backdrop stops fingers, but neither the tab key nor Android's screen reader.
const UNDER_SHEET = { 'aria-hidden': true, inert: true };

/** What follows a save: the editor is done, or shows the photo at this index. */
export type SaveTarget = 'done' | number;

type EditorStageProps = {
  photo: SkImage;
  image: LocalImage;
  initialScene: EditorScene | null;
  busy: boolean;
  setBusy: (busy: boolean) => void;
  shape?: 'circle';
  aspectRatio?: number;
  tools?: readonly EditorTool[];
  editorItems: readonly ThumbnailItem[];
  activeIndex: number;
  onCancel: () => void;
  /** Also tells whether this photo's editing would be lost by closing. */
  onError: (error: EditorError, isChanged: boolean, target: SaveTarget) => void;
  onCommit: (image: LocalImage, scene: EditorScene | null, target: SaveTarget) => void;
};

/** The editing screen of one photo. */
export function EditorStage({
  photo,
  image,
  initialScene,
  busy,
  setBusy,
  shape,
  aspectRatio,
  tools,
  editorItems,
  activeIndex,
  onCancel,
  onError,
  onCommit,
}: EditorStageProps) {
  const { translate } = useTranslate();
  const session = useEditorSession({ photo, initialScene, tools, shape, aspectRatio, busy });
  const text = useTextTool(session);
  const [hasFailed, setHasFailed] = useState(false);
  const { state, store, crop } = session;
  // The photos around this one may be others when its file is written.
  const latestCommit = useRef(onCommit);
  useEffect(() => {
    latestCommit.current = onCommit;
  });
  const isSingle = state.singleTool !== null;
  const lacksLetters = session.fontsFailed && hasLetters(state.history.scene);
  // In a browser Escape leaves what was opened last; a phone's back button leaves the editor.
  const isWeb = process.env.EXPO_OS === 'web';
  useEditorFrameClose(isWeb && !isSingle && state.tool !== null, session.cancelTool);
  useEditorFrameClose(isWeb && state.composing !== null, text.commitComposing);
  useEditorKeyboard({
    enabled: state.sheet === null && !busy,
    onUndo: session.undo,
    onRedo: session.redo,
    onDelete: () => store.update(deleteSelected),
  });

  function save(target: SaveTarget) {
    // Nobody has seen yet what such a file would hold.
    if (busy || lacksLetters) return;
    setBusy(true);
    setHasFailed(false);
    store.update(settle);
    const { scene } = store.get().history;
    const cropped = session.isCropping && crop.crop ? { ...scene, crop: crop.crop } : scene;
    saveScene(cropped, image, session.context)
      .then((saved) => latestCommit.current(saved.image, saved.scene, target))
      .catch((cause: unknown) => {
        setHasFailed(true);
        const error =
          cause instanceof EditorError ? cause : new EditorError('export_failed', cause);
        onError(error, session.isChanged, target);
      })
      .finally(() => setBusy(false));
  }

  function openPhoto(index: number) {
    if (index !== activeIndex) save(index);
  }

  const panel = (
    <>
      {/* Without a keyboard the typing bar lies on the panel, which would show through it. */}
      <View style={{ opacity: state.sheet ? 0 : 1 }}>
        {isSingle && <SingleToolPanel session={session} hasRatios={!shape && !aspectRatio} />}
        {!isSingle && state.tool && <ToolPanel session={session} text={text} tool={state.tool} />}
        {!isSingle && !state.tool && (
          <BrowsePanel
            tools={session.offered}
            thumbnails={editorItems}
            activeIndex={activeIndex}
            busy={busy}
            onTool={(tool) => store.update((current) => chooseTool(current, tool))}
            onPhoto={openPhoto}
            onDone={() => save('done')}
          />
        )}
      </View>
      {!isSingle && state.tool === 'text' && <FloatingTextField text={text} />}
    </>
  );

  return (
    <View style={{ flex: 1, backgroundColor: EditorColors.stage }}>
      <View collapsable={false} style={{ flex: 1 }} {...(state.sheet && UNDER_SHEET)}>
        <EditorLayout panel={panel}>
          {isSingle ? (
            <EditorHeader
              title={translate('mediaEditor.tools.crop')}
              onCancel={onCancel}
              onSave={() => save('done')}
              busy={busy}
            />
          ) : (
            <EditorTopBar
              current={activeIndex + 1}
              total={editorItems.length}
              onBack={state.tool ? undefined : onCancel}
              onAddTag={
                session.tagOffer === 'button' && !busy ? () => session.addTag(null) : undefined
              }
            />
          )}
          <StageView session={session} circular={shape === 'circle'} focusTextField={text.focus} />
          {(hasFailed || lacksLetters) && (
            <EditorText
              size="caption"
              color="danger"
              numberOfLines={1}
              accessibilityLiveRegion="polite"
              style={{
                position: 'absolute',
                left: Space.lg,
                right: Space.lg,
                bottom: Space.sm,
                textAlign: 'center',
                pointerEvents: 'none',
              }}
            >
              {translate(lacksLetters ? 'mediaEditor.fontsFailed' : 'mediaEditor.editFailed')}
            </EditorText>
          )}
        </EditorLayout>
      </View>
      <TypingSheet session={session} />
    </View>
  );
}
