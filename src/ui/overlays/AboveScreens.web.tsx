import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { View, type ViewStyle } from 'react-native';

import { PASS_THROUGH } from '../touches';

// The platform's windows lie at 9999.
const LAYER = { position: 'fixed', inset: 0, zIndex: 10_000 } as unknown as ViewStyle;

export function AboveScreens({ children }: { children: ReactNode }) {
  return createPortal(<View style={[LAYER, PASS_THROUGH]}>{children}</View>, document.body);
}
