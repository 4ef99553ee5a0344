import { useEffect, useEffectEvent, useRef, type ReactNode } from 'react';

import { SheetWindow } from './SheetWindow';
import { useWindowPresence } from './window-motion';

export { SheetTitleStyle } from './SheetHeader';

export type SheetProps = {
  visible: boolean;
  /** The sheet asks to be closed; the owner answers by setting `visible` to false. */
  onClose: () => void;
  onShow?: () => void;
  /** The sheet has left the screen and its window is gone. */
  onDismiss?: () => void;
  title?: string;
  onBack?: () => void;
  hideClose?: boolean;
  /** A tall sheet takes at least half the window, a full one always all that a sheet may take. */
  size?: 'auto' | 'tall' | 'full';
  avoidKeyboard?: boolean;
  /** An adaptive sheet is a centred card on wide windows. */
  anchor?: 'bottom' | 'adaptive';
  /** Neither backdrop nor drag closes it. */
  persistent?: boolean;
  scrollable?: boolean;
  accessibilityLabel?: string;
  testID?: string;
  backdropTestID?: string;
  children?: ReactNode;
};

export function Sheet({ onDismiss, ...props }: SheetProps) {
  const { isUp, onLeft } = useWindowPresence(props.visible);

  const wasUp = useRef(isUp);
  const reportDismissal = useEffectEvent(() => onDismiss?.());
  useEffect(() => {
    if (wasUp.current && !isUp) reportDismissal();
    wasUp.current = isUp;
  }, [isUp]);

  return isUp ? <SheetWindow {...props} onLeft={onLeft} /> : null;
}

/** Keeps a lazily loaded sheet drawn until its way out has ended. */
export function useSheetPresence(visible: boolean) {
  const { isUp, onLeft } = useWindowPresence(visible);
  return { rendered: isUp, onDismiss: onLeft };
}
