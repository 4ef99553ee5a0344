import type { ReactNode } from 'react';
import { FullWindowOverlay } from 'react-native-screens';

/** iOS draws screens that are presented as modals above everything else in the app's window. */
export function AboveScreens({ children }: { children: ReactNode }) {
  return (
    <FullWindowOverlay unstable_accessibilityContainerViewIsModal={false}>
      {children}
    </FullWindowOverlay>
  );
}
