import { StatusBar } from 'expo-status-bar';
import { use, useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslate } from '@/ui/i18n';
import { SlidingWindow } from '@/ui/overlays/SlidingWindow';
import { Space } from '@/ui/tokens';
import { useIsScreenShown } from '@/ui/useIsScreenShown';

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
  const isShown = useIsScreenShown();
  const isNested = use(CloseRegistryContext) !== null;
  const [registry] = useState(createCloseRegistry);
  useEditorFrameClose(true, onRequestClose);

  if (isNested) return children;
  if (!visible) return null;
  return (
    <SlidingWindow
      label={translate('mediaEditor.editTitle')}
      onRequestClose={() => registry.requestClose(onRequestClose)}
    >
      {isShown && <StatusBar style="light" />}
      <View testID="image-cropper" style={{ flex: 1, backgroundColor: EditorColors.backdrop }}>
        <CloseRegistryContext value={registry}>
          <Workspace>{children}</Workspace>
        </CloseRegistryContext>
      </View>
    </SlidingWindow>
  );
}

/** Inside the safe area, and no wider than a tablet. */
function Workspace({ children }: { children: ReactNode }) {
  const safeArea = useSafeAreaInsets();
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
