import type { MediaEditorProps } from './editor-input';
import { MediaEditorSurface } from './MediaEditorSurface';

export function MediaEditor(props: MediaEditorProps) {
  return props.visible ? <MediaEditorSurface {...props} /> : null;
}
