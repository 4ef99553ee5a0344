import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, KeyboardAvoidingView, View } from 'react-native';

import { FormScreen } from './FormScreen';

const [WINDOW, STATUS_BAR, NAVIGATION_BAR, TOP, KEYBOARD] = [800, 40, 24, 96, 300];

const keyboard = (name: string, screenY: number, height: number) =>
  act(async () => void DeviceEventEmitter.emit(name, { endCoordinates: { screenY, height } }));

test("on Android a form ends at the keyboard's edge, and at the window's once it has gone", async () => {
  render(<FormScreen scroll />);
  const container = screen.UNSAFE_getAllByType(View)[0]!;
  Object.assign(container.instance, {
    measure: (report: (...box: number[]) => void) => report(0, 0, 0, 0, 0, TOP),
    measureInWindow: (report: (...box: number[]) => void) => report(0, TOP - STATUS_BAR),
  });
  const page = screen.UNSAFE_getByType(KeyboardAvoidingView).findByType('View' as never);
  const laidOut = { persist() {}, nativeEvent: { layout: { y: 0, height: WINDOW - TOP } } };
  fireEvent(container, 'layout', laidOut);
  await act(async () => fireEvent(page, 'layout', laidOut));

  await keyboard('keyboardDidShow', WINDOW - KEYBOARD, KEYBOARD - NAVIGATION_BAR);
  expect(page).toHaveStyle({ paddingBottom: KEYBOARD });

  await keyboard('keyboardDidHide', WINDOW - STATUS_BAR - NAVIGATION_BAR, 0);
  expect(page).toHaveStyle({ paddingBottom: 0 });
});
