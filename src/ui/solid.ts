import type { ColorValue, ViewStyle } from 'react-native';

/** A fill that marks a state. A system's high-contrast colours take a page's fills away, but no borders. */
export const solid = (color: ColorValue): ViewStyle => ({
  backgroundColor: color,
  ...(process.env.EXPO_OS === 'web' && { borderWidth: 1, borderColor: color }),
});
