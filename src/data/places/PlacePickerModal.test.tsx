import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as Location from 'expo-location';

import Localisation from '@/ui/i18n';

import { PlacePickerModal, type PlacePickerProps } from './PlacePickerModal';
import * as places from './places';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3 },
  getCurrentPositionAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(async () => ({ status: 'granted' })),
}));
jest.mock('./places', () => ({
  ...jest.requireActual('./places'),
  searchPlaces: jest.fn(),
  getPlaceDetails: jest.fn(),
}));

/** Calls that stay open until the test answers them, in any order. */
function answerLater<Args extends unknown[], Answer>(
  mock: jest.MockedFunction<(...args: Args) => Promise<Answer>>,
) {
  const answers: ((answer: Answer) => void)[] = [];
  mock.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  return answers;
}

const suggestion = (name: string) => ({ placeId: name, name, source: 'autocomplete' });
const picked = (name: string): places.PickedPlace => ({
  provider: 'google',
  placeId: name,
  name,
  address: null,
  lat: 1,
  lng: 2,
});

const onSelect = jest.fn();
const picker = (props?: Partial<PlacePickerProps>) => (
  <PlacePickerModal
    visible
    allowCurrentLocation
    sessionToken="token"
    title="Place"
    placeholder="Find"
    onClose={jest.fn()}
    onSelect={onSelect}
    {...props}
  />
);

function searchFor(text: string) {
  fireEvent.changeText(screen.getByLabelText('Find'), text);
  fireEvent(screen.getByLabelText('Find'), 'submitEditing');
}

beforeEach(() => {
  Localisation.setLanguage('en');
  onSelect.mockClear();
});

test('only the newest search fills the rows', async () => {
  const answers = answerLater(jest.mocked(places.searchPlaces));
  render(picker());
  searchFor('a');
  expect(answers).toHaveLength(0);
  searchFor('old');
  searchFor('new');
  await act(async () => answers[1]!([suggestion('New place')]));
  await act(async () => answers[0]!([suggestion('Old place')]));
  expect(screen.queryByText('Old place')).toBeNull();
  expect(screen.getByText('New place')).toBeTruthy();
});

test('two taps pick one place, the one tapped last', async () => {
  jest.mocked(places.searchPlaces).mockResolvedValue([suggestion('First'), suggestion('Second')]);
  const answers = answerLater(jest.mocked(places.getPlaceDetails));
  render(picker());
  searchFor('place');
  fireEvent.press(await screen.findByText('First'));
  fireEvent.press(screen.getByText('Second'));
  await act(async () => answers[0]!(picked('First')));
  await act(async () => answers[1]!(picked('Second')));
  expect(onSelect.mock.calls).toEqual([[picked('Second')]]);
});

test('a position found after the picker was closed is not sent', async () => {
  const answers = answerLater(jest.mocked(Location.getCurrentPositionAsync));
  render(picker());
  await act(async () => fireEvent.press(screen.getByText('Use my current location')));
  expect(screen.getByText('Detecting location…')).toBeTruthy();
  fireEvent.press(screen.getByLabelText('Close'));
  await act(async () =>
    answers[0]!({ coords: { latitude: 1, longitude: 2 } } as Location.LocationObject),
  );
  expect(onSelect).not.toHaveBeenCalled();
});
