import { useRef, type ReactNode } from 'react';
import { Dimensions, View } from 'react-native';

import { PressCornerContext } from './touches';

/** On iOS, presses in a page that is presented count from its own corner: this tells them where that lies. */
export function PressCorner({ children }: { children: ReactNode }) {
  const page = useRef<View>(null);
  const corner = useRef({ x: 0, y: 0 });

  function onLayout() {
    page.current?.measure((_x, _y, width, height, pageX, pageY) => {
      const window = Dimensions.get('window');
      // A presented page ends where the window does, and an iPad centres it.
      corner.current = {
        x: (window.width - width) / 2 - pageX,
        y: window.height - height - pageY,
      };
    });
  }

  return (
    <View ref={page} onLayout={onLayout} style={{ flex: 1 }}>
      <PressCornerContext value={corner}>{children}</PressCornerContext>
    </View>
  );
}
