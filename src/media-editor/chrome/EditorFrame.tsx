import { StatusBar } from 'expo-status-bar';
import { use, useRef, useState, type ReactNode } from 'react';
import { Modal, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslate } from '@/ui/i18n';
import { TapShield } from '@/ui/overlays/TapShield';
import { useBrowserBack } from '@/ui/overlays/useBrowserBack';
import { useReturnFocus } from '@/ui/overlays/useReturnFocus';
import { useReportWindow } from '@/ui/overlays/windows-up';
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
  const isNested = use(CloseRegistryContext) !== null;
  const [registry] = useState(createCloseRegistry);
  const root = useRef<View>(null);
  const requestClose = () => registry.requestClose(onRequestClose);
  useEditorFrameClose(true, onRequestClose);
  useBrowserBack(visible && !isNested, requestClose);
  useReportWindow(visible && !isNested);

  if (isNested) return children;
  return (
    <Modal
      visible={visible}
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      accessibilityLabel={translate('mediaEditor.editTitle')}
      onRequestClose={requestClose}
      onShow={() => {
        // Browsers would otherwise mark the first button as if it had been chosen.
        if (process.env.EXPO_OS !== 'web' || document.activeElement?.matches('input')) return;
        root.current?.focus();
      }}
    >
      <GestureHandlerRootView style={{ flex: 1 }}>
        <StatusBar style="light" />
        <View
          ref={root}
          tabIndex={-1}
          testID="image-cropper"
          style={{
            flex: 1,
            outlineStyle: 'solid',
            outlineWidth: 0,
            backgroundColor: EditorColors.backdrop,
          }}
        >
          <CloseRegistryContext value={registry}>
            <Workspace>{children}</Workspace>
          </CloseRegistryContext>
          <TapShield />
        </View>
      </GestureHandlerRootView>
    </Modal>
  );
}

/** Inside the safe area, and no wider than a tablet. */
function Workspace({ children }: { children: ReactNode }) {
  const safeArea = useSafeAreaInsets();
  useReturnFocus();
  return (
    <View
      style={{
        flex: 1,
        width: '100%',
        maxWidth: MAX_WIDTH,
        alignSelf: 'center',
        paddingTop: safeArea.top,
        paddingBottom: Math.max(safeArea.bottom, Space.sm),
      }}
    >
      {children}
    </View>
  );
}
