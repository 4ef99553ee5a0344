import { loadDrawing } from '@/drawing/load-drawing';
import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import { EditorFrame } from './chrome/EditorFrame';
import { EditorLoading } from './chrome/EditorLoading';
import type { MediaEditorProps } from './editor-input';

const loadEditor = () => loadDrawing().then(() => import('./MediaEditor'));

/** The photo editor; its code is loaded when it is first shown. */
export function DeferredMediaEditor(props: MediaEditorProps) {
  const { translate } = useTranslate();
  const { visible, onCancel } = props;
  const loaded = useModuleOnDemand(visible, loadEditor, () => {
    showToast({ title: translate('mediaEditor.engineFailed'), tone: 'error' });
    onCancel();
  });

  if (!visible) return null;
  const editor = loaded && <loaded.MediaEditor {...props} />;
  if (process.env.EXPO_OS !== 'web') return editor;
  // A browser may need seconds for the drawing engine, so the window comes up ahead of it.
  return (
    <EditorFrame visible onRequestClose={onCancel}>
      {editor ?? <EditorLoading onCancel={onCancel} />}
    </EditorFrame>
  );
}
