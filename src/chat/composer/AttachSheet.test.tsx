import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Platform } from 'react-native';

import Localisation from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';

import { AttachSheet } from './AttachSheet';

jest.mock('@/ui/overlays/Sheet', () => ({ Sheet: jest.fn(({ children }) => children) }));
afterAll(() => jest.restoreAllMocks());

test.each([
  ['android', 1],
  ['ios', 0],
] as const)('on %s the picker has opened %s times before the sheet has gone', (system, times) => {
  jest.replaceProperty(Platform, 'OS', system);
  const actions = { onPickImages: jest.fn(), onTakePhoto: jest.fn(), onPickLocation: jest.fn() };
  render(<AttachSheet visible actions={actions} onClose={() => {}} />);
  expect(screen.getAllByRole('button')).toHaveLength(3);

  fireEvent.press(screen.getByText(Localisation.translate('chats.takePhoto')));
  expect(actions.onTakePhoto).toHaveBeenCalledTimes(times);
  act(() => jest.mocked(Sheet).mock.lastCall![0].onDismiss!());
  expect(actions.onTakePhoto).toHaveBeenCalledTimes(1);
});
