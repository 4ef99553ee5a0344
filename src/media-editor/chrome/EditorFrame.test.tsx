import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { PlatformWindow } from '@/ui/overlays/PlatformWindow';

import { EditorFrame } from './EditorFrame';
import { EditorTextSheet } from './EditorTextSheet';

const goBack = () => act(() => screen.UNSAFE_getByType(PlatformWindow).props.onRequestClose());

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('gives the back action to what was opened last, with its latest handler', () => {
  const calls: string[] = [];
  const editor = (sheet: string | null) => (
    <EditorFrame visible onRequestClose={() => calls.push('outer')}>
      <EditorFrame visible onRequestClose={() => calls.push('inner')}>
        <EditorTextSheet
          visible={sheet !== null}
          initialText=""
          onCancel={() => calls.push(sheet!)}
          onSubmit={jest.fn()}
        />
      </EditorFrame>
    </EditorFrame>
  );
  render(editor(null));
  for (const sheet of ['sheet', 'redrawn sheet', null]) {
    screen.rerender(editor(sheet));
    goBack();
  }
  expect(calls).toEqual(['sheet', 'redrawn sheet', 'inner']);
});

it.each([
  ['  Lámpara ', true, 'Lámpara'],
  ['dos\r\n\nlíneas', false, 'dos líneas'],
  ['dos\nlíneas', true, 'dos\nlíneas'],
  ['   ', true, null],
])('the sheet takes %j (several lines: %s) as %j', (typed, multiline, submitted) => {
  const [onSubmit, onCancel] = [jest.fn(), jest.fn()];
  render(<EditorTextSheet visible initialText="" {...{ multiline, onSubmit, onCancel }} />);
  fireEvent.changeText(screen.getByTestId('media-editor-text-input'), typed);
  fireEvent.press(screen.getByTestId('media-editor-text-done'));
  expect(onSubmit.mock.calls).toEqual(submitted ? [[submitted]] : []);
  expect(onCancel).toHaveBeenCalledTimes(submitted ? 0 : 1);
});
