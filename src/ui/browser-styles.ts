import { Platform } from 'react-native';

import { Colors } from './tokens';

const STYLES = `
/* Each serif weight is a family of its own; the browser would embolden it once more. */
:root { font-synthesis-weight: none; }

/* No specificity, so that controls with a focus look of their own can switch it off. */
:where(:focus-visible) { outline: 2px solid ${Colors.light.tintSolid}; outline-offset: 2px; }
`;

if (Platform.OS === 'web') {
  const sheet = document.createElement('style');
  sheet.textContent = STYLES;
  document.head.append(sheet);
}
