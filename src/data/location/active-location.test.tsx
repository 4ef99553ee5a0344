import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import * as Location from 'expo-location';

import { supabase } from '@/data/backend';

import { LocationProvider, useActiveLocation } from './active-location';
import { resolveStoredLocation } from './stored-location';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3 },
  getCurrentPositionAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(),
}));

const monterrey = { lat: 25.67, lng: -100.31, label: 'Monterrey', cityId: 7 };
const stored = (change: object) =>
  JSON.stringify({ location: monterrey, nearbyRadiusKm: 30, locationSource: 'manual', ...change });

test.each([
  ['null', 'Ciudad de México', 10, 'default'],
  ['[]', 'Ciudad de México', 10, 'default'],
  ['not json', 'Ciudad de México', 10, 'default'],
  [stored({}), 'Monterrey', 30, 'manual'],
  [stored({ locationSource: 'guess', nearbyRadiusKm: '30' }), 'Monterrey', 10, 'manual'],
  [stored({ locationSource: 'default' }), 'Ciudad de México', 30, 'default'],
  [stored({ location: { ...monterrey, cityId: undefined } }), 'Ciudad de México', 30, 'default'],
  [stored({ location: { ...monterrey, lat: '25' } }), 'Ciudad de México', 30, 'default'],
])('what is stored as %s', (text, label, radius, source) => {
  const { location, nearbyRadiusKm, locationSource } = resolveStoredLocation(text);
  expect([location.label, nearbyRadiusKm, locationSource]).toEqual([label, radius, source]);
});

describe('the provider', () => {
  const coords = { latitude: 20.67, longitude: -103.35 };
  const position = jest.mocked(Location.getCurrentPositionAsync);
  const readRecord = async () => JSON.parse((await AsyncStorage.getItem('brivola.location'))!);

  beforeEach(async () => {
    await AsyncStorage.clear();
    position.mockReset().mockResolvedValue({ coords } as Location.LocationObject);
    jest
      .mocked(Location.requestForegroundPermissionsAsync)
      .mockResolvedValue({ status: 'granted' } as Location.LocationPermissionResponse);
    jest
      .spyOn(supabase, 'rpc')
      .mockResolvedValue({ data: [{ id: 3, name: 'Guadalajara' }] } as never);
  });
  const start = () => renderHook(useActiveLocation, { wrapper: LocationProvider }).result;

  test('names the device’s place by the nearest city and keeps it', async () => {
    const result = start();
    await waitFor(() => expect(result.current.location.label).toBe('Guadalajara'));
    expect(result.current.location).toMatchObject({ lat: 20.67, cityId: 3 });
    expect(await readRecord()).toMatchObject({ locationSource: 'device', nearbyRadiusKm: 10 });
  });

  test('only somebody who asks for the position is asked to turn Android’s location on', async () => {
    const result = start();
    await waitFor(() => expect(result.current.location.label).toBe('Guadalajara'));
    await act(() => result.current.detectDeviceLocation());
    const mayAsk = position.mock.calls.map(([options]) => options?.mayShowUserSettingsDialog);
    expect(mayAsk).toEqual([false, true]);
  });

  test('a city chosen during a detection stays', async () => {
    let answer = (_: unknown) => {};
    position.mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
    const result = start();
    await waitFor(() => expect(position).toHaveBeenCalled());
    act(() => result.current.setLocation(monterrey));
    await act(async () => answer({ coords }));
    expect(result.current.location).toEqual(monterrey);
    expect(await readRecord()).toMatchObject({ locationSource: 'manual' });
  });

  test('a store that can’t be read loses nothing', async () => {
    await AsyncStorage.setItem('brivola.location', stored({}));
    jest.mocked(AsyncStorage.getItem).mockRejectedValueOnce(new Error('busy'));
    const result = start();
    await waitFor(() => expect(result.current.isHydrated).toBe(true));
    expect(result.current.location.label).toBe('Ciudad de México');
    expect(position).not.toHaveBeenCalled();
    act(() => result.current.setNearbyRadiusKm(5));
    expect(await readRecord()).toMatchObject({ location: monterrey });
  });

  test('of two detections only the later applies, and the radius stays', async () => {
    await AsyncStorage.setItem('brivola.location', stored({}));
    const result = start();
    await waitFor(() => expect(result.current.location).toEqual(monterrey));
    expect(position).not.toHaveBeenCalled();
    const { detectDeviceLocation: detect } = result.current;
    await act(async () => expect(await Promise.all([detect(), detect()])).toEqual([false, true]));
    expect(await readRecord()).toMatchObject({ locationSource: 'device', nearbyRadiusKm: 30 });
  });

  test('without a position at the start, an earlier one gives way to the default', async () => {
    await AsyncStorage.setItem('brivola.location', stored({ locationSource: 'device' }));
    position.mockRejectedValue(new Error('off'));
    const result = start();
    await waitFor(() => expect(position).toHaveBeenCalled());
    await waitFor(() => expect(result.current.location.label).toBe('Ciudad de México'));
    expect(await readRecord()).toMatchObject({ locationSource: 'default' });
  });
});
