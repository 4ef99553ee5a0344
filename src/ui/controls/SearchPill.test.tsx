import { fireEvent, render, screen } from '@testing-library/react-native';

import { SearchPill } from './SearchPill';

test.each([
  { cameraBusy: false, photoSearches: 1 },
  { cameraBusy: true, photoSearches: 0 },
])(
  'the camera, busy $cameraBusy, searches $photoSearches times',
  ({ cameraBusy, photoSearches }) => {
    const onPress = jest.fn();
    const onCameraPress = jest.fn();
    render(
      <SearchPill
        placeholder="¿Qué buscas?"
        onPress={onPress}
        onCameraPress={onCameraPress}
        cameraBusy={cameraBusy}
      />,
    );
    fireEvent.press(screen.getByLabelText('Search with a photo'), { stopPropagation() {} });
    expect(onCameraPress).toHaveBeenCalledTimes(photoSearches);
    fireEvent.press(screen.getByRole('search', { name: '¿Qué buscas?' }));
    expect(onPress).toHaveBeenCalledTimes(1);
  },
);

test('a text field searches for what it holds and offers the camera only while empty', () => {
  const onSubmit = jest.fn();
  const pill = (query?: string) => (
    <SearchPill placeholder="Buscar" query={query} onSubmit={onSubmit} onCameraPress={() => {}} />
  );
  render(pill());
  expect(screen.queryByLabelText('Search with a photo')).toBeTruthy();
  fireEvent(screen.getByLabelText('Buscar'), 'submitEditing');
  screen.rerender(pill('bici'));
  expect(screen.queryByLabelText('Search with a photo')).toBeNull();
  fireEvent(screen.getByLabelText('Buscar'), 'submitEditing');
  expect(onSubmit.mock.calls).toEqual([[''], ['bici']]);
});

test('suggestions that arrive while somebody types leave the input in place', () => {
  const pill = (suggestion?: string) => (
    <SearchPill placeholder="Buscar" displayPlaceholder={suggestion} onSubmit={() => {}} />
  );
  render(pill());
  const input = screen.getByLabelText('Buscar');
  screen.rerender(pill('bicicleta'));
  expect(screen.getByLabelText('Buscar') === input).toBe(true);
});
