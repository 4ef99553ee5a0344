import { render, screen } from '@testing-library/react-native';

import { sellerTileSize } from './SellerItemsRail';
import { ShortcutGrid } from './ShortcutGrid';

jest.mock('@/data/backend', () => ({}));

test.each([
  [undefined, 'Favoritos'],
  [0, 'Favoritos'],
  [99, 'Favoritos, 99'],
  [100, 'Favoritos, 99+'],
])('a shortcut that counts %s is announced as "%s"', (count, name) => {
  const item = { key: 'a', icon: 'heart', label: 'Favoritos', count, onPress() {} } as const;
  render(<ShortcutGrid items={[item]} />);
  expect(screen.getByRole('button').props.accessibilityLabel).toBe(name);
});

test('four tiles fill a rail', () => {
  expect([400, 375].map(sellerTileSize)).toEqual([83, 76.75]);
});
