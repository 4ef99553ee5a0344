import type { ColorValue } from 'react-native';

/** A fill that marks a state. A system's high-contrast colours take fills away, but no borders. */
export const solid = (color: ColorValue) => ({
  borderWidth: 1,
  borderColor: color,
  backgroundColor: color,
});
