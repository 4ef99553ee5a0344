import { render, screen } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import Localisation from '@/ui/i18n';

import { HandoffSteps } from './HandoffSteps';

test.each([
  ['a small phone', 320, 1, ['Acordar', 'Entregar', 'Confirmar']],
  ['a small phone with large text', 360, 2, ['Entregar']],
  ['a large phone with large text', 412, 2, ['Acordar', 'Entregar', 'Confirmar']],
])('on %s the steps are named that have room', (_, width, fontScale, names) => {
  Localisation.setLanguage('es-MX');
  Dimensions.set({ window: { width, height: 800, scale: 1, fontScale } });
  render(<HandoffSteps current={2} />);
  expect(screen.getAllByText(/^[A-Z]/).map(({ props }) => props.children)).toEqual(names);
});
