import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { PlatformWindow, type PlatformWindowProps } from './PlatformWindow';
import { useWindowPresence, useWindowProgress } from './window-motion';

type ModalWindowProps = Omit<PlatformWindowProps, 'isClosing'> & {
  visible?: boolean;
  fades?: boolean;
};

// It fades by itself: a browser's modal that fades heeds neither Escape nor Tab until it is done.
function FadingWindow({
  visible,
  onLeft,
  children,
  ...props
}: PlatformWindowProps & { visible: boolean; onLeft: () => void }) {
  const progress = useWindowProgress(visible, onLeft);
  const fade = useAnimatedStyle(() => ({ opacity: progress.get() }));
  return (
    <PlatformWindow {...props} isClosing={!visible}>
      <Animated.View style={[{ flex: 1 }, fade]}>{children}</Animated.View>
    </PlatformWindow>
  );
}

/** A transparent window above the screens while it is `visible`. */
export function ModalWindow({ visible = true, fades = false, ...props }: ModalWindowProps) {
  const { isUp, onLeft } = useWindowPresence(visible);
  if (!fades) return visible && <PlatformWindow {...props} />;
  return isUp && <FadingWindow {...props} visible={visible} onLeft={onLeft} />;
}
