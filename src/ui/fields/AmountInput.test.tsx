import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { AmountInput, digitsOf } from './AmountInput';

test.each([
  ['9.50', '9'],
  ['1.500', '1500'],
  ['1.500.00', '1500'],
  ['1500.000', '1500'],
  ['$1,500.00 MXN', '1500'],
  ['MXN 12500', '12500'],
  ['$1500 M.N.', '1500'],
  ['$10,000,000', '10000000'],
])('of the amount %s stays %s', (text, digits) => expect(digitsOf(text)).toBe(digits));

function renderField() {
  const onChange = jest.fn();
  function Field() {
    const [value, setValue] = useState('');
    onChange(value);
    return <AmountInput testID="amount" value={value} onChangeDigits={setValue} maxDigits={8} />;
  }
  render(<Field />);
  return { input: screen.getByTestId('amount'), onChange };
}

test.each([
  ['1,500.00', '1500.00', '1500'],
  ['1500.5', '1500.5', '1500'],
  ['1.500', '1500', '1500'],
  ['$1,500 MXN', '1500', '1500'],
  ['1500.999', '1500.99', '1500'],
  ['123456789.5', '12345678.5', '12345678'],
])('typed by key, %s shows as %s and is %s', (keys, shown, digits) => {
  const { input, onChange } = renderField();
  for (const key of keys) fireEvent.changeText(input, input.props.value + key);
  expect([input.props.value, onChange.mock.lastCall]).toEqual([shown, [digits]]);
  fireEvent(input, 'blur');
  expect(input.props.value).toBe(digits);
});

test('a busy phone, which draws only after several keys, keeps the point too', () => {
  const { input } = renderField();
  act(() => ['1500', '1500.', '1500.0'].forEach((text) => fireEvent.changeText(input, text)));
  expect(input.props.value).toBe('1500.0');
});
