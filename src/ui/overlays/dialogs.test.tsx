import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { usePathname } from 'expo-router';

import { DialogHost } from './DialogHost';
// Already loaded, the host needs no time for it.
import './DialogRuntime';
import {
  answerDialog,
  choose,
  confirm,
  subscribeDialogs,
  type DialogAnswer,
  type DialogRequest,
  type QueuedDialog,
} from './dialogs';

jest.mock('expo-router', () => ({ usePathname: jest.fn(() => '/') }));

const request = (title: string) => ({ title, confirmLabel: 'Sí', cancelLabel: 'No' });

/** Asks, and waits until the question is drawn. */
async function ask(asked: DialogRequest) {
  let answered!: Promise<DialogAnswer>;
  await act(async () => {
    answered = choose(asked);
  });
  return { answered };
}

test('questions wait in line, and each caller gets the answer to their own', async () => {
  let queue: QueuedDialog[] = [];
  const unsubscribe = subscribeDialogs((published) => (queue = published));
  const first = confirm(request('first'));
  const second = choose(request('second'));
  const third = confirm(request('third'));
  const ids = queue.map(({ id }) => id);
  expect(queue.map(({ title }) => title)).toEqual(['first', 'second', 'third']);

  answerDialog(ids[1]!, 'alt');
  answerDialog(ids[0]!, true);
  answerDialog(ids[0]!, false);
  answerDialog(ids[2]!, 'alt');
  await expect(Promise.all([first, second, third])).resolves.toEqual([true, 'alt', false]);
  expect(queue).toEqual([]);
  unsubscribe();
});

test.each([
  { press: 'Guardar', answer: 'confirm' },
  { press: 'Descartar', answer: 'alt' },
  { press: 'Cancelar', answer: 'cancel' },
])('the button "$press" answers $answer', async ({ press, answer }) => {
  render(<DialogHost />);
  const { answered } = await ask({
    title: '¿Guardar?',
    confirmLabel: 'Guardar',
    altLabel: 'Descartar',
    cancelLabel: 'Cancelar',
  });
  fireEvent.press(screen.getByRole('button', { name: press }));
  await expect(answered).resolves.toBe(answer);
  expect(screen.queryByText('¿Guardar?')).toBeNull();
});

test('without a cancel button only the system back button gets out, as a no', async () => {
  render(<DialogHost />);
  const { answered } = await ask({ title: '¿Listo?', confirmLabel: 'Sí' });
  fireEvent.press(screen.getByTestId('dialog-backdrop', { includeHiddenElements: true }));
  expect(screen.queryByText('¿Listo?')).toBeTruthy();
  fireEvent(screen.getByTestId('dialog'), 'requestClose');
  await expect(answered).resolves.toBe('cancel');
});

test('a question about a covered screen is taken back, unless it has to be answered', async () => {
  const { rerender } = render(<DialogHost />);
  for (const [pathname, cancelLabel] of [
    ['/chat/1', 'No'],
    ['/chat/2', undefined],
  ] as const) {
    const { answered } = await ask({ title: '¿Seguro?', confirmLabel: 'Sí', cancelLabel });
    jest.mocked(usePathname).mockReturnValue(pathname);
    await act(async () => rerender(<DialogHost />));
    expect(screen.queryByText('¿Seguro?') === null).toBe(cancelLabel !== undefined);
    if (cancelLabel) await expect(answered).resolves.toBe('cancel');
  }
});
