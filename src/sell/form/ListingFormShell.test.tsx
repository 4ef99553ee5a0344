import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';

import { ListingFormShell, type ListingFormShellHandle } from './ListingFormShell';

test('a row that is scrolled to is there, though the rows are still coming in', () => {
  jest.useFakeTimers();
  const shell = createRef<ListingFormShellHandle>();
  render(
    <ListingFormShell ref={shell} locked={false} bar={null}>
      {['photos', 'price', 'city', 'failure'].map((name) => (
        <Text key={name}>{name}</Text>
      ))}
    </ListingFormShell>,
  );
  expect(screen.queryByText('failure')).toBeNull();
  act(() => {
    shell.current!.scrollToSection('failure');
    jest.advanceTimersByTime(80);
  });
  expect(screen.getByText('failure')).toBeTruthy();
});
