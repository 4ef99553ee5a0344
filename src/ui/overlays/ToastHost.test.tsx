import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { AccessibilityInfo } from 'react-native';

import { ModalWindow } from './ModalWindow';
import { ToastHost } from './ToastHost';
import { showToast } from './toasts';

const SAVED = { title: 'Borrador guardado', tone: 'success' } as const;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const isShown = (title: string) => screen.queryByText(title) !== null;

afterEach(() => jest.useRealTimers());

test('each toast has five seconds of its own, even the same one again', async () => {
  render(<ToastHost />);
  await act(async () => showToast(SAVED));
  fireEvent.press(screen.getByText(SAVED.title));
  expect(isShown(SAVED.title)).toBe(false);

  jest.useFakeTimers();
  act(() => showToast(SAVED));
  pass(4000);
  act(() => showToast(SAVED));
  pass(4000);
  expect(isShown(SAVED.title)).toBe(true);
  act(() => showToast({ title: 'Algo falló', tone: 'error' }));
  expect(isShown(SAVED.title)).toBe(false);
  pass(4900);
  expect(isShown('Algo falló')).toBe(true);
  pass(200);
  expect(isShown('Algo falló')).toBe(false);
});

test('a window on Android, which would cover the toast of the screens, shows it itself', async () => {
  render(<ModalWindow onRequestClose={() => {}}>{null}</ModalWindow>);
  await act(async () => showToast(SAVED));
  expect(isShown(SAVED.title)).toBe(true);

  const say = jest.mocked(AccessibilityInfo.announceForAccessibility).mockClear();
  render(<ToastHost />);
  await act(async () => showToast(SAVED));
  expect(say.mock.calls).toEqual([[SAVED.title]]);
});
