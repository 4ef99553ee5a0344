import { noteMove, notePress } from '@/ui/touches';

document.addEventListener('pointerdown', notePress, { capture: true });
document.addEventListener('pointermove', noteMove, { capture: true });
// A scroll takes the finger over, and tells no place.
document.addEventListener('pointercancel', noteMove, { capture: true });

// Gestures need no root in a browser, so their library loads with the first sheet that uses it.
export { View as GestureRoot } from 'react-native';
