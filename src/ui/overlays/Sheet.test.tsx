import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Activity } from 'react';
import { DeviceEventEmitter, Text } from 'react-native';

import { Backdrop } from './Backdrop';
import { Sheet, useSheetPresence, type SheetProps } from './Sheet';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const sheet = (props: Partial<SheetProps>) => (
  <Sheet visible onClose={jest.fn()} backdropTestID="backdrop" {...props}>
    <Text>Contenido</Text>
  </Sheet>
);
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const isUp = () => screen.queryByText('Contenido') !== null;

test('a sheet that its owner redraws all the time still closes, and reports it once', () => {
  const onDismiss = jest.fn(() => expect(isUp()).toBe(false));
  render(sheet({ onDismiss: () => onDismiss() }));
  pass(300);
  for (let redraw = 0; redraw < 5; redraw++) {
    screen.rerender(sheet({ visible: false, onDismiss: () => onDismiss() }));
    pass(50);
  }
  expect(isUp()).toBe(false);
  expect(onDismiss).toHaveBeenCalledTimes(1);
});

test('shown again on its way out, it stays and reports nothing', () => {
  const onDismiss = jest.fn();
  render(sheet({ onDismiss }));
  pass(300);
  screen.rerender(sheet({ visible: false, onDismiss }));
  pass(80);
  screen.rerender(sheet({ onDismiss }));
  pass(500);
  expect(isUp()).toBe(true);
  expect(onDismiss).not.toHaveBeenCalled();
});

test('a sheet that was never shown draws nothing and reports nothing', () => {
  const onDismiss = jest.fn();
  render(sheet({ visible: false, onDismiss }));
  pass(500);
  expect(isUp()).toBe(false);
  expect(onDismiss).not.toHaveBeenCalled();
});

test.each([{ persistent: false }, { persistent: true }])(
  'a tap on the backdrop, persistent $persistent',
  ({ persistent }) => {
    const onClose = jest.fn();
    render(sheet({ persistent, onClose }));
    fireEvent.press(screen.getByTestId('backdrop', { includeHiddenElements: true }));
    expect(onClose).toHaveBeenCalledTimes(persistent ? 0 : 1);
  },
);

test('a lazily loaded sheet is dropped once it has left', () => {
  function Deferred({ visible }: { visible: boolean }) {
    const { rendered, onDismiss } = useSheetPresence(visible);
    return rendered ? sheet({ visible, onDismiss }) : <Text>Nada</Text>;
  }
  render(<Deferred visible={false} />);
  expect(screen.queryByText('Nada')).toBeTruthy();
  screen.rerender(<Deferred visible />);
  pass(300);
  screen.rerender(<Deferred visible={false} />);
  expect(isUp()).toBe(true);
  pass(300);
  expect(screen.queryByText('Nada')).toBeTruthy();
});

test.each([
  { avoidKeyboard: true, lifted: 300 },
  { avoidKeyboard: false, lifted: 0 },
])('a keyboard lifts the sheet by $lifted', ({ avoidKeyboard, lifted }) => {
  render(sheet({ avoidKeyboard }));
  act(() => DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: { height: 300 } }));
  expect(screen.UNSAFE_getByType(Backdrop).parent).toHaveStyle({ marginBottom: lifted });
  act(() => DeviceEventEmitter.emit('keyboardDidHide'));
  expect(screen.UNSAFE_getByType(Backdrop).parent).toHaveStyle({ marginBottom: 0 });
});

test('a sheet goes with the part of a screen that is kept hidden, and comes back with it', () => {
  const part = (mode: 'visible' | 'hidden') => <Activity mode={mode}>{sheet({})}</Activity>;
  const isDrawn = () => screen.queryByText('Contenido', { includeHiddenElements: true }) !== null;
  render(part('visible'));
  expect(isDrawn()).toBe(true);
  screen.rerender(part('hidden'));
  pass(0);
  expect(isDrawn()).toBe(false);
  screen.rerender(part('visible'));
  pass(0);
  expect(isDrawn()).toBe(true);
});
