import { act, renderHook } from '@testing-library/react-native';
import { getLocales } from 'expo-localization';

import Localisation, { resolveDeviceLanguage, useTranslate } from '.';

jest.mock('expo-localization', () => ({ getLocales: jest.fn(() => [{ languageCode: 'pt' }]) }));

test.each([
  { codes: ['en', 'es'], language: 'en' },
  { codes: ['EN'], language: 'en' },
  { codes: ['fr', 'en'], language: 'es-MX' },
  { codes: [null], language: 'es-MX' },
  { codes: [], language: 'es-MX' },
])('a device that prefers $codes speaks $language', ({ codes, language }) => {
  jest
    .mocked(getLocales)
    .mockReturnValueOnce(codes.map((languageCode) => ({ languageCode })) as never);
  expect(resolveDeviceLanguage()).toBe(language);
});

test('a change of language reaches views and plain functions', () => {
  const { result } = renderHook(() => useTranslate().translate('common.back'));
  expect(result.current).toBe('Volver');
  act(() => Localisation.setLanguage('en'));
  expect([result.current, Localisation.translate('common.back')]).toEqual(['Back', 'Back']);
});
