export { EditorPlayground as default } from '@/media-editor/EditorPlayground';
