import { render, screen } from '@testing-library/react-native';

import { IconButton } from './IconButton';

test.each([
  { badgeCount: -1, shown: undefined },
  { badgeCount: 0, shown: undefined },
  { badgeCount: 99, shown: '99' },
  { badgeCount: 100, shown: '99+' },
])('$badgeCount unread show as $shown', ({ badgeCount, shown }) => {
  render(<IconButton icon="notifications-outline" badgeCount={badgeCount} showDot />);
  expect(screen.queryByText(/\d/)?.children.join('')).toBe(shown);
});
