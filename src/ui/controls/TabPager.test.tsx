import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView, Text } from 'react-native';

import { TabPager, pageIndexFromOffset, pageProgressFromOffset } from './TabPager';

test.each([
  { x: 0, width: 400, index: 0, progress: 0 },
  { x: 199, width: 400, index: 0, progress: 0.4975 },
  { x: 200, width: 400, index: 1, progress: 0.5 },
  { x: -80, width: 400, index: 0, progress: 0 },
  { x: 2000, width: 400, index: 2, progress: 2 },
  { x: 300, width: 0, index: 0, progress: 0 },
])('an offset of $x in pages of $width is page $index', ({ x, width, index, progress }) => {
  expect(pageIndexFromOffset(x, width, 3)).toBe(index);
  expect(pageProgressFromOffset(x, width, 3)).toBeCloseTo(progress);
});

test('a swipe is reported once, and the page that the owner asked for not at all', () => {
  const onChange = jest.fn();
  const pager = (value: string) => (
    <TabPager values={['a', 'b', 'c']} value={value} onChange={onChange}>
      {(entry) => <Text>{entry}</Text>}
    </TabPager>
  );
  const view = render(pager('a'));
  const layout = { x: 0, y: 0, width: 400, height: 600 };
  act(() => view.root.props.onLayout({ nativeEvent: { layout } }));
  const comeToRest = (x: number) =>
    fireEvent(view.UNSAFE_getByType(ScrollView), 'momentumScrollEnd', {
      nativeEvent: { contentOffset: { x }, layoutMeasurement: { width: 400 } },
    });

  comeToRest(400);
  comeToRest(400);
  expect(onChange.mock.calls).toEqual([['b']]);
  view.rerender(pager('b'));

  view.rerender(pager('c'));
  comeToRest(800);
  expect(onChange).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('b')).toBeNull();
  expect(screen.getByText('c')).toBeTruthy();
});
