import { createContext } from 'react';
import type { View } from 'react-native';

/** Brings a part of the page, if it scrolls, to where the person can see it. */
export const ScrollIntoView = createContext<(part: View) => void>(() => {});
