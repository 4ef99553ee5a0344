import { act, renderHook } from '@testing-library/react-native';

import { useTabFade } from './useTabFade';

jest.useFakeTimers();

const letFadesEnd = async () => {
  for (let fade = 0; fade < 2; fade++) await act(() => jest.advanceTimersByTimeAsync(500));
};

function openTabs() {
  const { result } = renderHook(() => useTabFade<string>('forYou'));
  let arrive = () => {};
  const fetching = new Promise<void>((resolve) => (arrive = resolve));
  act(() => result.current.selectTab('recent', () => fetching));
  const shown = () => [result.current.displayedTab, result.current.contentOpacity.get()];
  return { result, arrive, shown };
}

test('a tab is selected at once and shown when its list has come', async () => {
  const { result, arrive, shown } = openTabs();
  await letFadesEnd();
  expect([result.current.selectedTab, ...shown()]).toEqual(['recent', 'forYou', 1]);
  arrive();
  await letFadesEnd();
  expect(shown()).toEqual(['recent', 1]);
});

test.each(['forYou', 'following'])(
  'a late list changes nothing once %s was chosen',
  async (tab) => {
    const { result, arrive, shown } = openTabs();
    act(() => result.current.selectTab(tab));
    arrive();
    await letFadesEnd();
    expect(shown()).toEqual([tab, 1]);
  },
);
