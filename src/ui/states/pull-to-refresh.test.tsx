import { act, renderHook } from '@testing-library/react-native';

import { usePullToRefresh } from './pull-to-refresh';

test('one refresh runs at a time, and always the newest one', async () => {
  const runs: { name: string; end: (error?: Error) => void }[] = [];
  const refetch = (name: string) => () =>
    new Promise<void>((resolve, reject) => {
      runs.push({ name, end: (error) => (error ? reject(error) : resolve()) });
    });
  const { result, rerender } = renderHook((name: string) => usePullToRefresh(refetch(name)), {
    initialProps: 'first filter',
  });
  const { onRefresh } = result.current;

  act(() => {
    void onRefresh();
    void onRefresh();
  });
  expect(runs).toHaveLength(1);
  expect(result.current.refreshing).toBe(true);

  await act(async () => runs[0]!.end(new Error('offline')));
  expect(result.current.refreshing).toBe(false);

  rerender('second filter');
  act(() => void onRefresh());
  expect(runs.map(({ name }) => name)).toEqual(['first filter', 'second filter']);
  await act(async () => runs[1]!.end());
  expect(result.current).toEqual({ refreshing: false, onRefresh });
});
