import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as Location from 'expo-location';

import { supabase } from '@/data/backend';
import Localisation from '@/ui/i18n';

import { PlacePickerModal, type PlacePickerProps } from './PlacePickerModal';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3 },
  getCurrentPositionAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(),
}));
jest.mock('@/data/backend', () => ({ supabase: { functions: { invoke: jest.fn() } } }));
jest.useFakeTimers();

const HERE = { coords: { latitude: 1, longitude: 2 } } as Location.LocationObject;
const position = jest.mocked(Location.getCurrentPositionAsync);
const permission = jest.mocked(Location.requestForegroundPermissionsAsync);

/** Calls to the backend stay open until the test answers them, in any order. */
let calls: { body: unknown; answer: (data: object) => Promise<void> }[] = [];

const rows = (...names: string[]) => ({
  suggestions: names.map((name) => ({ placeId: name, name, category: 'bank', address: 'Reforma' })),
});

const onSelect = jest.fn();
const picker = (props?: Partial<PlacePickerProps>) => (
  <PlacePickerModal
    visible
    allowCurrentLocation
    allowNearbyPlaces
    nearbyIntent="safe_meetup"
    sessionToken="token"
    title="Place"
    placeholder="Find"
    onClose={jest.fn()}
    onSelect={onSelect}
    {...props}
  />
);

const press = (text: string) => act(async () => fireEvent.press(screen.getByText(text)));
const close = () => fireEvent.press(screen.getAllByLabelText('Close').at(-1)!);

function searchFor(text: string) {
  fireEvent.changeText(screen.getByLabelText('Find'), text);
  fireEvent(screen.getByLabelText('Find'), 'submitEditing');
}

beforeEach(async () => {
  Localisation.setLanguage('en');
  calls = [];
  onSelect.mockClear();
  position.mockResolvedValue(HERE);
  permission.mockResolvedValue({ status: 'granted' } as never);
  jest.mocked(supabase.functions.invoke).mockImplementation(
    (_, options) =>
      new Promise((resolve) => {
        const answer = (data: object) => act(async () => resolve({ data, error: null }));
        calls.push({ body: options?.body, answer });
      }),
  );
  render(picker());
  await act(async () => {});
});

test('only the newest search of the text in the field fills the rows', async () => {
  searchFor(' a ');
  expect(calls).toHaveLength(0);
  searchFor('old');
  searchFor(' new ');
  expect(calls[1]!.body).toEqual({
    action: 'autocomplete',
    query: 'new',
    sessionToken: 'token',
    bias: { lat: 19.4326, lng: -99.1332 },
  });
  await calls[1]!.answer(rows('New place'));
  await calls[0]!.answer(rows('Old place'));
  expect(screen.queryByText('Old place')).toBeNull();
  expect(screen.getByText('Bank · Reforma')).toBeTruthy();

  searchFor('newer');
  fireEvent.changeText(screen.getByLabelText('Find'), 'newest');
  await calls[2]!.answer(rows('Newer place'));
  expect(screen.queryByText(/Newer place|No places found/)).toBeNull();
});

test('two taps pick one place, the one tapped last', async () => {
  searchFor('place');
  await calls[0]!.answer(rows('First', 'Second'));
  await press('First');
  await press('Second');
  expect(calls[2]!.body).toEqual({ action: 'details', placeId: 'Second', sessionToken: 'token' });
  await calls[1]!.answer({ place: { name: 'First' } });
  await calls[2]!.answer({ place: { name: 'Second' } });
  expect(onSelect.mock.calls).toEqual([[{ name: 'Second' }]]);
});

test('a spot nearby is read without the token, and can be tried again', async () => {
  await press('Safe spots nearby');
  await calls[0]!.answer(rows('Bank'));
  await press('Bank');
  await calls[1]!.answer({});
  expect(calls.map(({ body }) => body)).toEqual([
    { action: 'nearby', lat: 1, lng: 2, intent: 'safe_meetup' },
    { action: 'details', placeId: 'Bank' },
  ]);
  expect(screen.getByText(/couldn't load that place/)).toBeTruthy();
  await press('Bank');
  await calls[2]!.answer({ place: { name: 'Bank' } });
  expect(onSelect).toHaveBeenCalledTimes(1);
});

test.each([
  ['Safe spots nearby', 'refused', /couldn't access your location/],
  ['Safe spots nearby', 'off', /couldn't load nearby places/],
  ['Use my current location', 'refused', /couldn't access your location/],
  ['Use my current location', 'off', /couldn't access your location/],
])('%s, with positions %s', async (row, trouble, message) => {
  if (trouble === 'off') position.mockRejectedValue(new Error('off'));
  else permission.mockResolvedValue({ status: 'denied' } as never);
  await press(row);
  expect(screen.getByText(message)).toBeTruthy();
  expect(screen.getByText(row)).toBeTruthy();
  expect(screen.queryByText('No places found')).toBeNull();
});

test.each([
  ['by the person', close],
  ['by its screen', () => screen.rerender(picker({ visible: false }))],
  ['with its screen', () => screen.unmount()],
])('nothing is picked once the picker was closed %s', async (_, leave) => {
  let findPosition = (_: Location.LocationObject) => {};
  position.mockReturnValue(new Promise((resolve) => (findPosition = resolve)));
  searchFor('place');
  await calls[0]!.answer(rows('First'));
  await press('First');
  await press('Use my current location');
  expect(screen.getByText('Detecting location…')).toBeTruthy();
  leave();
  await act(async () => findPosition(HERE));
  await calls[1]!.answer({ place: { name: 'First' } });
  expect(onSelect).not.toHaveBeenCalled();
});
