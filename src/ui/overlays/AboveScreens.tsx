import type { ReactNode } from 'react';

/** Where the container of the screens ends, what comes after them already lies above. */
export function AboveScreens({ children }: { children: ReactNode }) {
  return children;
}
