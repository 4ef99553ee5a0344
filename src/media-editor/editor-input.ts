import type { LocalImage } from '@/data/media/local-image';
import type { EditorError } from '@/drawing/editor-error';

import type { EditorTool } from './catalogue';
import type { EditorScene } from './scene/scene';

/** One photo of a run of the editor. */
export interface EditorItem {
  id: string;
  /** What is edited. */
  image: LocalImage;
  /** What its thumbnail shows before it is edited in this run. */
  previewImage?: LocalImage;
  /** The scene of an earlier edit. */
  initialScene?: EditorScene | null;
}

export interface EditorResult {
  id: string;
  image: LocalImage;
  /** Null for a photo without edits. */
  scene: EditorScene | null;
}

export interface MediaEditorProps {
  visible: boolean;
  /** The photo to edit when there are no `items`. */
  image: LocalImage;
  initialScene?: EditorScene | null;
  items?: readonly EditorItem[];
  initialIndex?: number;
  /** All tools when absent; with a single one the editor opens in it. */
  tools?: readonly EditorTool[];
  shape?: 'circle';
  /** Width ÷ height. */
  aspectRatio?: number;
  /** The caller is at work on what was saved: nothing can be changed, saved or cancelled. */
  busy?: boolean;
  onSave?: (image: LocalImage, scene: EditorScene | null) => void;
  /** Receives every photo of the run; `onSave` is then not called. */
  onSaveAll?: (results: EditorResult[]) => void;
  onCancel: () => void;
  /** Decoding or saving failed, and closing the editor loses no edits. */
  onError?: (error: EditorError) => void;
}
