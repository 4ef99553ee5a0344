import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { Colors } from '../tokens';
import { singleLineMinHeight } from './FieldFrame';
import { SelectField } from './SelectField';
import { TextField } from './TextField';
import { ToggleField } from './ToggleField';

const OPTIONS = [
  { id: 1, label: 'Cámara' },
  { id: 2, label: 'Galería' },
];
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const isListUp = () => screen.queryByTestId('select-option-1') !== null;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a chooser without a trigger opens once for each request, as soon as it has options', () => {
  const chooser = (openRequest: number, options = OPTIONS) => (
    <SelectField
      hideTrigger
      label="Foto"
      options={options}
      onChange={() => {}}
      openRequest={openRequest}
    />
  );
  render(chooser(0));
  expect(isListUp()).toBe(false);
  screen.rerender(chooser(1, []));
  expect(isListUp()).toBe(false);
  screen.rerender(chooser(1));
  expect(isListUp()).toBe(true);

  fireEvent.press(screen.getByTestId('select-option-2'));
  pass(300);
  screen.rerender(chooser(1, [...OPTIONS]));
  expect(isListUp()).toBe(false);
  screen.rerender(chooser(2));
  expect(isListUp()).toBe(true);
});

test.each([
  { deferred: false, whileOpen: 1 },
  { deferred: true, whileOpen: 0 },
])('a choice is reported once, deferred $deferred', ({ deferred, whileOpen }) => {
  const onChange = jest.fn();
  render(
    <SelectField
      label="Foto"
      placeholder="Elige"
      options={OPTIONS}
      onChange={onChange}
      deferChangeUntilDismissed={deferred}
    />,
  );
  fireEvent.press(screen.getByText('Elige'));
  fireEvent.press(screen.getByTestId('select-option-2'));
  expect(onChange).toHaveBeenCalledTimes(whileOpen);
  pass(300);
  expect(isListUp()).toBe(false);
  expect(onChange.mock.calls).toEqual([[2]]);
  expect(screen.getByText('Galería')).toHaveStyle({ color: Colors.light.text });
});

test('a password shows and hides without losing what was typed', () => {
  render(<TextField label="Contraseña" secureTextEntry value="secreta" />);
  const input = screen.getByLabelText('Contraseña');
  expect(input).toHaveProp('secureTextEntry', true);
  fireEvent.press(screen.getByRole('button', { name: 'Show password' }));
  expect(input).toHaveProp('secureTextEntry', false);
  fireEvent.press(screen.getByRole('button', { name: 'Hide password' }));
  expect(input).toHaveProp('secureTextEntry', true);
  expect(input).toHaveDisplayValue('secreta');
});

test('an error takes the place of the hint; an empty one does not', () => {
  render(<TextField label="Teléfono" hint="+52" error="" />);
  expect(screen.queryByText('+52')).toBeTruthy();
  screen.rerender(<TextField label="Teléfono" hint="+52" error="Faltan dígitos." />);
  expect(screen.queryByText('+52')).toBeNull();
  expect(screen.getByText('Teléfono')).toHaveStyle({ color: Colors.light.danger });
});

test('the drawn placeholder goes while there is text', () => {
  render(<TextField label="Nombre" placeholder="Como en tu perfil" />);
  const isShown = () =>
    screen.queryByText('Como en tu perfil', { includeHiddenElements: true }) !== null;
  expect(isShown()).toBe(true);
  fireEvent.changeText(screen.getByLabelText('Nombre'), 'Ana');
  expect(isShown()).toBe(false);
  fireEvent.changeText(screen.getByLabelText('Nombre'), '');
  expect(isShown()).toBe(true);
});

test('a switch asks for the opposite and stays until its owner agrees', () => {
  const onValueChange = jest.fn();
  render(<ToggleField label="Envíos" value onValueChange={onValueChange} />);
  fireEvent.press(screen.getByRole('switch', { name: 'Envíos' }));
  expect(onValueChange).toHaveBeenCalledWith(false);
  expect(screen.getByRole('switch', { name: 'Envíos', checked: true })).toBeTruthy();
});

test.each([
  [17, 12, 50],
  [13, 9, 38],
])('a line of size %d with an inset of %d is at least %d high', (size, inset, height) => {
  expect(singleLineMinHeight(size, inset)).toBe(height);
});
