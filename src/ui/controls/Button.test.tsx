import { fireEvent, render, screen } from '@testing-library/react-native';
import { View } from 'react-native';

import { Button } from './Button';
import { Pressable } from './Pressable';

test('a button that is busy shows its spinner alone and takes no presses', () => {
  const onPress = jest.fn();
  render(<Button title="Publicar" icon="map-outline" loading onPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Publicar', busy: true, disabled: true });
  fireEvent.press(button);
  expect(onPress).not.toHaveBeenCalled();
  expect(screen.getByRole('progressbar')).toBeTruthy();
  expect(screen.queryByText('Publicar')).toBeNull();
  expect(button).toHaveStyle({ opacity: 0.45 });
});

describe('a press surface', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  test.each([
    { feedback: 'control', opacity: 0.72, scale: 0.97 },
    { feedback: 'fade', opacity: 0.85, scale: 1 },
    { feedback: 'none', opacity: 1, scale: 1 },
  ] as const)('under the finger: $feedback', ({ feedback, opacity, scale }) => {
    const onPressIn = jest.fn();
    render(<Pressable testID="surface" feedback={feedback} onPressIn={onPressIn} />);
    const surface = screen.getByTestId('surface');
    fireEvent(surface, 'pressIn', { nativeEvent: {} });
    jest.advanceTimersByTime(600);
    expect(onPressIn).toHaveBeenCalledTimes(1);
    expect(surface).toHaveAnimatedStyle({
      opacity,
      transform: feedback === 'none' ? [] : [{ scale }],
    });
  });

  test('that is switched off under the finger is at rest when it comes back', () => {
    const surface = (disabled: boolean) => (
      <Pressable testID="surface" disabled={disabled} style={{ opacity: 0.5 }}>
        <View />
      </Pressable>
    );
    render(surface(false));
    fireEvent(screen.getByTestId('surface'), 'pressIn', { nativeEvent: {} });
    jest.advanceTimersByTime(600);
    screen.rerender(surface(true));
    jest.advanceTimersByTime(50);
    expect(screen.getByTestId('surface')).toHaveAnimatedStyle({ opacity: 0.5, transform: [] });
    screen.rerender(surface(false));
    jest.advanceTimersByTime(50);
    expect(screen.getByTestId('surface')).toHaveAnimatedStyle({
      opacity: 1,
      transform: [{ scale: 1 }],
    });
  });
});
