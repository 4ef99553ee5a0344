import { render, screen } from '@testing-library/react-native';
import { Dimensions, StyleSheet } from 'react-native';

import { ClampedText, Text, type TextProps } from './Text';

function draw(fontScale: number, props: TextProps = {}) {
  jest.spyOn(Dimensions, 'get').mockReturnValue({ width: 400, height: 800, scale: 1, fontScale });
  render(<Text {...props}>Hola</Text>);
  return StyleSheet.flatten(screen.getByText('Hola').props.style);
}

test.each([
  { props: { rung: 'label' }, family: 'Fraunces_600SemiBold' },
  { props: { rung: 'label', weight: 'bold' }, family: 'Fraunces_700Bold' },
  { props: { rung: 'display' }, family: 'Fraunces_700Bold' },
] as const)('serif $props is $family', ({ props, family }) => {
  expect(draw(1, { serif: true, ...props }).fontFamily).toBe(family);
});

// The platform multiplies line heights by the font scale, up to the cap.
test.each([
  { fontScale: 1, scale: undefined, drawn: 34 },
  { fontScale: 1.3, scale: 'form', drawn: 44 },
  { fontScale: 2, scale: 'form', drawn: 54 },
  { fontScale: 2, scale: undefined, drawn: 67 },
] as const)('a display line at $fontScale capped by $scale', ({ fontScale, scale, drawn }) => {
  const { lineHeight } = draw(fontScale, { rung: 'display', leading: 1.2, scale });
  const platformScale = Math.min(
    fontScale,
    screen.getByText('Hola').props.maxFontSizeMultiplier ?? 9,
  );
  expect(lineHeight! * platformScale).toBeCloseTo(drawn);
});

test("the caller's colour wins", () => {
  expect(draw(1, { color: 'danger', style: { color: 'blue' } }).color).toBe('blue');
});

test('a shortened text is read out in full', () => {
  render(
    <ClampedText fullText="Bicicleta rodada 26, casi nueva" lines={1}>
      Bicicleta
    </ClampedText>,
  );
  expect(screen.getByLabelText('Bicicleta rodada 26, casi nueva')).toHaveTextContent('Bicicleta');
});
