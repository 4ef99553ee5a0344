import { act, renderHook } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import { useKeptLayout } from './useKeptLayout';

type Change = { window: number } | { page: [width: number, height: number] };

const turnWindow = (width: number) =>
  Dimensions.set({ window: { width, height: 1180, scale: 2, fontScale: 1 } });

test.each<[name: string, changes: Change[]]>([
  ['window', [{ window: 740 }, { page: [740, 300] }]],
  ['page', [{ page: [740, 300] }, { window: 740 }]],
])('after a turn that the %s tells of first, the keyboard shrinks no photo', (_, changes) => {
  turnWindow(360);
  const { result, rerender } = renderHook(useKeptLayout, { initialProps: false });
  const lay = (width: number, height: number) => act(() => result.current[1]({ width, height }));
  lay(360, 600);
  for (const change of changes) {
    if ('page' in change) lay(...change.page);
    else act(() => turnWindow(change.window));
  }
  rerender(true);
  lay(740, 100);
  expect(result.current[0]).toEqual({ width: 740, height: 300 });
  rerender(false);
  expect(result.current[0]).toEqual({ width: 740, height: 100 });
});
