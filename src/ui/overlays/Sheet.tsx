import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';

import { SheetWindow } from './SheetWindow';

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
  /** A tall sheet takes at least half the window. */
  size?: 'auto' | 'tall';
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
  const { visible } = props;
  const [isMounted, setIsMounted] = useState(visible);
  if (visible && !isMounted) setIsMounted(true);

  const wasMounted = useRef(isMounted);
  const reportDismissal = useEffectEvent(() => onDismiss?.());
  useEffect(() => {
    if (wasMounted.current && !isMounted) reportDismissal();
    wasMounted.current = isMounted;
  }, [isMounted]);

  return isMounted ? <SheetWindow {...props} setIsMounted={setIsMounted} /> : null;
}

/** Keeps a lazily loaded sheet drawn until its way out has ended. */
export function useSheetPresence(visible: boolean) {
  const [isDismissed, setIsDismissed] = useState(true);
  if (visible && isDismissed) setIsDismissed(false);

  const [onDismiss] = useState(() => () => setIsDismissed(true));
  return { rendered: visible || !isDismissed, onDismiss };
}
