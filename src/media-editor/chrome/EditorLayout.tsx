import type { ReactNode } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { Radius } from '@/ui/tokens';

import { EditorColors } from '../editor-theme';

/** Below this height the panels would leave the photo too little of it. */
const MIN_STACKED_HEIGHT = 520;
const MIN_SIDE_BY_SIDE_WIDTH = 560;
const SIDE_PANEL_WIDTH = 360;

/** A phone on its side. A browser's window that only its keyboard has made low is too narrow. */
export function useIsPanelBeside() {
  const { width, height } = useWindowDimensions();
  return height < MIN_STACKED_HEIGHT && width >= MIN_SIDE_BY_SIDE_WIDTH;
}

type EditorLayoutProps = { panel: ReactNode; children: ReactNode };

/** The bar and the photo, with the panel below them or, in a low window, beside them. */
export function EditorLayout({ panel, children }: EditorLayoutProps) {
  const isBeside = useIsPanelBeside();
  return (
    <View style={{ flex: 1, flexDirection: isBeside ? 'row' : 'column' }}>
      <View style={{ flex: 1 }}>{children}</View>
      <View
        style={
          isBeside && {
            width: SIDE_PANEL_WIDTH,
            maxWidth: '55%',
            justifyContent: 'center',
            overflow: 'hidden',
            borderRadius: Radius.lg,
            backgroundColor: EditorColors.panel,
          }
        }
      >
        <View>{panel}</View>
      </View>
    </View>
  );
}
