import { useState } from 'react';

import { releaseImageUri } from '@/data/media/image-uri';
import type { LocalImage } from '@/data/media/local-image';
import { EditorError } from '@/drawing/editor-error';

import { EditorFrame } from './chrome/EditorFrame';
import type { EditorResult, MediaEditorProps } from './editor-input';
import {
  clampIndex,
  hasEdits,
  openItems,
  openResults,
  releaseExports,
  replaceResult,
} from './editor-run';
import type { EditorScene } from './scene/scene';
import { EditorStage, type SaveTarget } from './stage/EditorStage';
import { UnopenedPhoto } from './UnopenedPhoto';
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
  busy: isCallerBusy = false,
  onSave,
  onSaveAll,
  onCancel,
  onError,
}: MediaEditorProps) {
  const [items] = useState(() => openItems({ items: givenItems, image, initialScene }));
  const [results, setResults] = useState(() => openResults(items));
  const [activeIndex, setActiveIndex] = useState(() => clampIndex(initialIndex, items));
  const [isExporting, setIsExporting] = useState(false);
  const busy = isExporting || isCallerBusy;
  const [handedOver] = useState(() => new Set<string>());

  const item = items[activeIndex]!;
  const result = results[activeIndex]!;

  // Callers close the editor on an error, which must not throw away what was done.
  const isUntouched = !hasEdits(items, results);

  const { photo, hasFailed } = useEditorImage(item.image.uri, (error) => {
    if (isUntouched) onError?.(new EditorError('decode_failed', error));
  });

  // The editor may stay up after Done, while its caller uploads what now belongs to it.
  function release(uri: string, keptUri: string) {
    if (!handedOver.has(uri)) releaseImageUri(uri, keptUri);
  }

  function cancel() {
    if (busy) return;
    releaseExports(items, results, release);
    onCancel();
  }

  const show = (index: number) => setActiveIndex(clampIndex(index, items));

  function finish(final: EditorResult[]) {
    const active = final[activeIndex]!;
    if (onSaveAll) onSaveAll(final);
    else onSave?.(active.image, active.scene);
    for (const given of onSaveAll ? final : [active]) handedOver.add(given.image.uri);
  }

  function commit(saved: LocalImage, scene: EditorScene | null, target: SaveTarget) {
    const next = { id: item.id, image: saved, scene };
    const nextResults = replaceResult(results, item, next, release);
    setResults(nextResults);
    if (target === 'done') finish(nextResults);
    else show(target);
  }

  function fail(error: EditorError, isChanged: boolean, target: SaveTarget) {
    if (isChanged) return;
    if (isUntouched) onError?.(error);
    // The file of its earlier edit still shows this photo as it is.
    else commit(result.image, result.scene, target);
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
          setBusy={setIsExporting}
          shape={shape}
          aspectRatio={aspectRatio}
          tools={tools}
          editorItems={results}
          activeIndex={activeIndex}
          onCancel={cancel}
          onError={fail}
          onCommit={commit}
        />
      ) : (
        <UnopenedPhoto
          hasFailed={hasFailed}
          tools={tools}
          thumbnails={results}
          activeIndex={activeIndex}
          onCancel={cancel}
          onShow={show}
          onDone={() => finish(results)}
        />
      )}
    </EditorFrame>
  );
}
