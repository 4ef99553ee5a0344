import { StatusBar } from 'expo-status-bar';
import { use, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslate } from '@/ui/i18n';
import { ModalWindow } from '@/ui/overlays/ModalWindow';
import { Space } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';
import {
  CloseRegistryContext,
  createCloseRegistry,
  useEditorFrameClose,
} from './useEditorFrameClose';

const MAX_WIDTH = 760;

type EditorFrameProps = {
  visible: boolean;
  /** The system's back action, when no part of the editor takes it. */
  onRequestClose: () => void;
  children: ReactNode;
};

/** The editor's window; inside another one it adds nothing but its back action. */
export function EditorFrame({ visible, onRequestClose, children }: EditorFrameProps) {
  const { translate } = useTranslate();
  const safeArea = useSafeAreaInsets();
  const isNested = use(CloseRegistryContext) !== null;
  const [registry] = useState(createCloseRegistry);
  useEditorFrameClose(true, onRequestClose);

  if (isNested) return children;
  return (
    <ModalWindow
      visible={visible}
      animationType="slide"
      label={translate('mediaEditor.editTitle')}
      onRequestClose={() => registry.requestClose(onRequestClose)}
    >
      <StatusBar style="light" />
      <View
        testID="image-cropper"
        style={{
          flex: 1,
          paddingTop: safeArea.top,
          paddingBottom: Math.max(safeArea.bottom, Space.sm),
          backgroundColor: EditorColors.backdrop,
        }}
      >
        <View style={{ flex: 1, width: '100%', maxWidth: MAX_WIDTH, alignSelf: 'center' }}>
          <CloseRegistryContext value={registry}>{children}</CloseRegistryContext>
        </View>
      </View>
    </ModalWindow>
  );
}
