import { act, renderHook } from '@testing-library/react-native';

import { useDraft } from './useDraft';

test('a draft follows the stored value, but not while it says something else', () => {
  const { result, rerender } = renderHook(useDraft<string>, { initialProps: 'Ana' });
  const type = (text: string) => act(() => result.current[1](text));
  type('Ana María');
  rerender('Anita');
  expect(result.current[0]).toBe('Ana María');
  type('Anita');
  rerender('Ana');
  expect(result.current[0]).toBe('Ana');
});
