import type { ReactNode } from 'react';
import { useWindowDimensions, type StyleProp, type ViewStyle } from 'react-native';

import { DropdownMenu } from '@/ui/overlays/DropdownMenu';

export type PickerProps = {
  visible: boolean;
  /** Where in the window the panel begins on a phone. */
  mobileTop?: number;
  onClose: () => void;
};

type PickerPanelProps = PickerProps & {
  label: string;
  testID: string;
  /** The share of the window below its top edge that it takes; without one, what its content needs. */
  height?: { share: number; max: number };
  /** Makes it a dialog in the middle of the window. */
  centeredStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** Its content lives only while it is up, so each opening starts from the applied filters. */
export function PickerPanel({ mobileTop = 0, height, centeredStyle, ...menu }: PickerPanelProps) {
  const room = useWindowDimensions().height - mobileTop;
  return (
    <DropdownMenu
      {...menu}
      role="dialog"
      anchor={centeredStyle ? 'center' : 'below'}
      top={mobileTop}
      panelStyle={
        centeredStyle ?? (height && { height: Math.min(room * height.share, height.max) })
      }
    />
  );
}
