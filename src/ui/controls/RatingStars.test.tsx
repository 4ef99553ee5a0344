import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { getAnimatedStyle } from 'react-native-reanimated';

import { Icon } from './Icon';
import { RatingInput, RatingStars } from './RatingStars';

test.each([
  { rating: 4.99, full: 4 },
  { rating: 7, full: 5 },
  { rating: 0.5, full: 0 },
  { rating: NaN, full: 0 },
])('a rating of $rating fills $full stars', ({ rating, full }) => {
  render(<RatingStars rating={rating} />);
  expect(
    screen.UNSAFE_getAllByType(Icon).filter(({ props }) => props.name === 'star'),
  ).toHaveLength(full);
});

test('a star tapped in the middle of another one’s bounce takes the bounce over', () => {
  jest.useFakeTimers();
  const onChange = jest.fn();
  render(<RatingInput value={0} onChange={onChange} />);
  const star = (number: number) => screen.getByRole('button', { name: new RegExp(`^${number} `) });
  const scaleOf = (number: number) => {
    const view = star(number).find(({ props }) => props.jestAnimatedStyle);
    return (getAnimatedStyle(view) as { transform: [{ scale: number }] }).transform[0].scale;
  };

  for (const number of [5, 2]) {
    fireEvent.press(star(number));
    act(() => jest.advanceTimersByTime(120));
    expect(scaleOf(number)).toBeGreaterThan(1);
  }
  expect(scaleOf(5)).toBe(1);
  expect(onChange.mock.calls).toEqual([[5], [2]]);
  jest.useRealTimers();
});
