import { useTranslate } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';

import type { MediaEditorProps } from './editor-input';
import { loadEditor } from './load-editor';

/** The photo editor; its code is loaded when it is first shown. */
export function DeferredMediaEditor(props: MediaEditorProps) {
  const { translate } = useTranslate();
  const editor = useModuleOnDemand(props.visible, loadEditor, () => {
    showToast({ title: translate('mediaEditor.engineFailed'), tone: 'error' });
    props.onCancel();
  });
  return editor && props.visible ? <editor.MediaEditor {...props} /> : null;
}
