// Gestures need no root in a browser, so their library loads with the first sheet that uses it.
export { View as GestureRoot } from 'react-native';
