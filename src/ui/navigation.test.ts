import { act, renderHook } from '@testing-library/react-native';

import { useWhileShown } from './navigation';
import { showToast } from './overlays/toasts';
import { useTellFailure } from './useTellFailure';

const mockScreen = { isShown: true, onBlur: () => {} };

jest.mock('expo-router', () => {
  const navigation = {
    isFocused: () => mockScreen.isShown,
    addListener(_event: 'blur', listener: () => void) {
      mockScreen.onBlur = listener;
      return () => {};
    },
  };
  return { useNavigation: () => navigation };
});
jest.mock('./overlays/toasts', () => ({ showToast: jest.fn() }));

const leave = () =>
  act(() => {
    mockScreen.isShown = false;
    mockScreen.onBlur();
  });
const comeBack = () => (mockScreen.isShown = true);

test('a late answer acts in the visit that asked, and a late failure is told wherever one is', () => {
  const { result, unmount } = renderHook(() => ({
    whileShown: useWhileShown(),
    tellFailure: useTellFailure(),
  }));
  const goOn = jest.fn();
  const tellInPage = jest.fn();
  const asked = result.current;

  expect(asked.whileShown(goOn)).toBe(true);
  leave();
  expect(asked.whileShown(goOn)).toBe(false);
  asked.tellFailure('Sin conexión', tellInPage);
  expect(showToast).toHaveBeenCalledTimes(1);

  comeBack();
  expect(asked.whileShown(goOn)).toBe(false);
  asked.tellFailure('Sin conexión', tellInPage);
  expect(tellInPage).toHaveBeenCalledTimes(1);
  expect(result.current.whileShown(goOn)).toBe(true);
  expect(goOn).toHaveBeenCalledTimes(2);

  unmount();
  expect(result.current.whileShown(goOn)).toBe(false);
  asked.tellFailure('Sin conexión', tellInPage);
  expect(showToast).toHaveBeenCalledTimes(2);
});
