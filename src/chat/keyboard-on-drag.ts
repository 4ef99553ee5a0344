import { Keyboard } from 'react-native';

/**
 * For a list that puts the keyboard away when it is dragged. In a browser "on-drag" would do so at
 * every scroll, also when the list only moves because of what is being typed.
 */
export const HIDE_KEYBOARD_ON_DRAG =
  process.env.EXPO_OS === 'web'
    ? { onTouchMove: () => Keyboard.dismiss() }
    : ({ keyboardDismissMode: 'on-drag', keyboardShouldPersistTaps: 'handled' } as const);
