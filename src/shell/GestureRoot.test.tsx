import { fireEvent, render, screen } from '@testing-library/react-native';
import { View } from 'react-native';

import { latestPress } from '@/ui/touches';

import { GestureRoot } from './GestureRoot';

test.each([
  ['a tap', 'touchEnd', 104, 197, true],
  ['a tap that a gesture took', 'touchCancel', 104, 197, true],
  ['a short drag', 'touchCancel', 100, 210, false],
  ['a drag that a gesture took on Android', 'touchCancel', 0, 0, false],
  ['a scroll on iOS', 'touchEnd', 100, 300, false],
])('%s: whether it counts as a press', (_, end, pageX, pageY, isPress) => {
  render(
    <GestureRoot>
      <View testID="page" />
    </GestureRoot>,
  );
  const page = screen.getByTestId('page');
  fireEvent(page, 'touchStart', { nativeEvent: { pageX: 100, pageY: 200 } });
  fireEvent(page, end, { nativeEvent: { pageX, pageY } });
  expect(latestPress() !== undefined).toBe(isPress);
});
