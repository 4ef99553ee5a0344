import type { ReactNode, RefObject } from 'react';
import type { FlatList } from 'react-native';

export type GapCloserProps = {
  list: RefObject<FlatList | null>;
  /** How many rows the list has. */
  count: number;
  children: ReactNode;
};

/** On phones the list's own `itemLayoutAnimation` closes the gap. */
export const GapCloser = ({ children }: GapCloserProps) => children;
