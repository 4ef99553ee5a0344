export { EditorPlayground as default } from '@/media-editor/playground/EditorPlayground';
