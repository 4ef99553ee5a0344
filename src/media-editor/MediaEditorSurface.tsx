import { useState } from 'react';
import { View } from 'react-native';

import type { LocalImage } from '@/data/media/local-image';
import { Loader } from '@/ui/controls/Loader';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { offeredTools, type EditorTool } from './catalogue';
import { EditorBottomBlock } from './chrome/EditorBottomBlock';
import { EditorFrame } from './chrome/EditorFrame';
import { EditorHeader } from './chrome/EditorHeader';
import { EditorText } from './chrome/EditorText';
import { EditorThumbnailBar, type ThumbnailItem } from './chrome/EditorThumbnailBar';
import { EditorToolStrip, useToolEntries } from './chrome/EditorToolStrip';
import { EditorTopBar } from './chrome/EditorTopBar';
import { EditorError } from './editor-error';
import type { EditorResult, MediaEditorProps } from './editor-input';
import {
  clampIndex,
  hasEdits,
  openItems,
  openResults,
  releaseExports,
  replaceResult,
} from './editor-run';
import { BROWSE_PANEL_HEIGHT, EditorColors, PANEL_HEIGHT } from './editor-theme';
import { releaseImageUri } from './image-files';
import type { EditorScene } from './scene/scene';
import { EditorStage, type SaveTarget } from './stage/EditorStage';
import { useEditorImage } from './useEditorImage';

/** One run of the editor over one photo or several. */
export function MediaEditorSurface({
  visible,
  image,
  initialScene,
  items: givenItems,
  initialIndex = 0,
  tools,
  shape,
  aspectRatio,
  onSave,
  onSaveAll,
  onCancel,
  onError,
}: MediaEditorProps) {
  const [items] = useState(() => openItems({ items: givenItems, image, initialScene }));
  const [results, setResults] = useState(() => openResults(items));
  const [activeIndex, setActiveIndex] = useState(() => clampIndex(initialIndex, items));
  const [busy, setBusy] = useState(false);
  const [failedUri, setFailedUri] = useState<string | null>(null);

  const item = items[activeIndex]!;
  const result = results[activeIndex]!;
  const thumbnails = results.map(({ id, image: shown }) => ({ id, image: shown }));

  function report(error: EditorError, isChanged: boolean) {
    // Callers close the editor on an error, which must not throw away what was done.
    if (!isChanged && !hasEdits(items, results)) onError?.(error);
  }

  const photo = useEditorImage(item.image.uri, (error) => {
    setFailedUri(item.image.uri);
    report(new EditorError('decode_failed', error), false);
  });

  function cancel() {
    if (busy) return;
    releaseExports(items, results, releaseImageUri);
    onCancel();
  }

  function show(index: number) {
    setFailedUri(null);
    setActiveIndex(clampIndex(index, items));
  }

  function finish(final: EditorResult[]) {
    if (onSaveAll) return onSaveAll(final);
    const { image: saved, scene } = final[activeIndex]!;
    onSave?.(saved, scene);
  }

  function commit(saved: LocalImage, scene: EditorScene | null, target: SaveTarget) {
    const next = { id: item.id, image: saved, scene };
    const nextResults = replaceResult(results, item, next, releaseImageUri);
    setResults(nextResults);
    if (target === 'done') finish(nextResults);
    else show(target);
  }

  return (
    <EditorFrame visible={visible} onRequestClose={cancel}>
      {photo ? (
        <EditorStage
          key={item.id}
          photo={photo}
          image={item.image}
          initialScene={result.scene}
          busy={busy}
          setBusy={setBusy}
          shape={shape}
          aspectRatio={aspectRatio}
          tools={tools}
          editorItems={thumbnails}
          activeIndex={activeIndex}
          onCancel={cancel}
          onError={report}
          onCommit={commit}
        />
      ) : (
        <UnopenedPhoto
          hasFailed={failedUri === item.image.uri}
          tools={tools}
          thumbnails={thumbnails}
          activeIndex={activeIndex}
          onCancel={cancel}
          onShow={show}
          onDone={() => finish(results)}
        />
      )}
    </EditorFrame>
  );
}

type UnopenedPhotoProps = {
  hasFailed: boolean;
  tools?: readonly EditorTool[];
  thumbnails: readonly ThumbnailItem[];
  activeIndex: number;
  onCancel: () => void;
  onShow: (index: number) => void;
  onDone: () => void;
};

/** Stands in for the stage while the photo decodes, and when that has failed. */
function UnopenedPhoto({
  hasFailed,
  tools,
  thumbnails,
  activeIndex,
  onCancel,
  onShow,
  onDone,
}: UnopenedPhotoProps) {
  const { translate } = useTranslate();
  const offered = offeredTools(tools);
  const toolEntries = useToolEntries(offered);
  const isSingle = offered.length === 1;
  // A photo that cannot be opened does not hold back the others.
  const canLeave = hasFailed && thumbnails.length > 1;

  return (
    <View style={{ flex: 1 }}>
      {isSingle ? (
        <EditorHeader title={translate('mediaEditor.tools.crop')} onCancel={onCancel} />
      ) : (
        <EditorTopBar current={activeIndex + 1} total={thumbnails.length} onBack={onCancel} />
      )}
      <View
        testID="image-cropper-surface"
        style={{
          flex: 1,
          alignItems: 'center',
          justifyContent: 'center',
          padding: Space.xl,
          backgroundColor: EditorColors.stage,
        }}
      >
        {hasFailed ? (
          <EditorText color="danger" style={{ textAlign: 'center' }}>
            {translate('mediaEditor.sourceFailed')}
          </EditorText>
        ) : (
          <Loader color={EditorColors.text} />
        )}
      </View>
      <EditorBottomBlock variant="browse" height={isSingle ? PANEL_HEIGHT : BROWSE_PANEL_HEIGHT}>
        {!isSingle && (
          <View style={{ flex: 1, justifyContent: 'space-evenly' }}>
            <EditorToolStrip tools={toolEntries} onChange={() => undefined} disabled />
            <EditorThumbnailBar
              items={thumbnails}
              value={activeIndex}
              onChange={onShow}
              onDone={onDone}
              busy={!canLeave}
            />
          </View>
        )}
      </EditorBottomBlock>
    </View>
  );
}
