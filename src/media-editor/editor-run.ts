import type { EditorItem, EditorResult, MediaEditorProps } from './editor-input';

type Release = (uri: string, keptUri: string) => void;

const previewOf = (item: EditorItem) => item.previewImage ?? item.image;

export function openItems({
  items,
  image,
  initialScene,
}: Pick<MediaEditorProps, 'items' | 'image' | 'initialScene'>): readonly EditorItem[] {
  return items?.length ? items : [{ id: image.uri, image, previewImage: image, initialScene }];
}

export function openResults(items: readonly EditorItem[]): EditorResult[] {
  return items.map((item) => ({
    id: item.id,
    image: previewOf(item),
    scene: item.initialScene ?? null,
  }));
}

export const clampIndex = (index: number, items: readonly unknown[]) =>
  Math.max(0, Math.min(items.length - 1, index));

/** Puts a photo's new result in place and releases the export of this run that it replaces. */
export function replaceResult(
  results: readonly EditorResult[],
  item: EditorItem,
  next: EditorResult,
  release: Release,
) {
  const earlier = results.find((result) => result.id === item.id)?.image.uri;
  if (earlier && earlier !== previewOf(item).uri && earlier !== next.image.uri) {
    release(earlier, item.image.uri);
  }
  return results.map((result) => (result.id === item.id ? next : result));
}

/** The files written in this run, which nobody needs when it is cancelled. */
export function releaseExports(
  items: readonly EditorItem[],
  results: readonly EditorResult[],
  release: Release,
) {
  items.forEach((item, index) => {
    const result = results[index]?.image.uri;
    if (result && result !== previewOf(item).uri) release(result, item.image.uri);
  });
}

/** Whether closing the editor now would lose something done in this run. */
export function hasEdits(items: readonly EditorItem[], results: readonly EditorResult[]) {
  return items.some((item, index) => results[index]?.image.uri !== previewOf(item).uri);
}
