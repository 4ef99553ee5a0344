import type { ReactNode } from 'react';
import { useWindowDimensions, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { clamp } from '@/ui/clamp';
import { useKeyboardInset } from '@/ui/device';
import { DropdownMenu } from '@/ui/overlays/DropdownMenu';

export type PickerProps = {
  visible: boolean;
  /** Where in the window the panel begins on a phone. */
  mobileTop?: number;
  onClose: () => void;
};

type PickerPanelProps = PickerProps & {
  label: string;
  backdropLabel?: string;
  testID: string;
  /** The share of the window below its top edge that it takes; without one, what its content needs. */
  height?: { share: number; max: number };
  /** Makes it a dialog in the middle of the window. */
  centeredStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** In a lower room a panel covers the bar that it hangs from, and most of what lies below. */
const ENOUGH_ROOM = 420;
const LOW_HEIGHT = 340;
const CLOSING_STRIP = 24;

/** Its content lives only while it is up, so each opening starts from the applied filters. */
export function PickerPanel({ mobileTop = 0, height, centeredStyle, ...menu }: PickerPanelProps) {
  const windowHeight = useWindowDimensions().height;
  const statusBar = useSafeAreaInsets().top;
  const top = clamp(windowHeight - useKeyboardInset() - ENOUGH_ROOM, statusBar, mobileTop);
  const room = windowHeight - top;
  const lowHeight = Math.min(room - CLOSING_STRIP, LOW_HEIGHT);
  return (
    <DropdownMenu
      {...menu}
      role="dialog"
      anchor={centeredStyle ? 'center' : 'below'}
      top={top}
      panelStyle={
        centeredStyle || (height && { height: clamp(room * height.share, lowHeight, height.max) })
      }
    />
  );
}
