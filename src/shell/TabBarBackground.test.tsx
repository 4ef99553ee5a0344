import { fireEvent, render, screen } from '@testing-library/react-native';
import { Path } from 'react-native-svg';

import { TabBarBackground } from './TabBarBackground';

const layOut = (height: number, width = 400) =>
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { width, height } } });

test('the bar is drawn once it has a body, with the dome in its middle', () => {
  render(<TabBarBackground containsOverhang />);
  layOut(32);
  expect(screen.UNSAFE_queryByType(Path)).toBeNull();

  layOut(124);
  const outline: string = screen.UNSAFE_getByType(Path).props.d;
  expect(outline.replace(/(\.\d\d)\d+/g, '$1')).toBe(
    'M0 52 A20 20 0 0 1 20 32 L164.71 32 A20 20 0 0 0 179.11 25.87 A29 29 0 0 1 220.88 25.87 ' +
      'A20 20 0 0 0 235.28 32 L380 32 A20 20 0 0 1 400 52 L400 124 L0 124 Z',
  );

  layOut(0, 0);
  expect(screen.UNSAFE_getByType(Path).props.d).toBe(outline);
});
