import * as Location from 'expo-location';

export type Position = { lat: number; lng: number };

/**
 * The device's position, or null when the person doesn't allow it; fails when it can't be found. Where
 * Android's location is turned off, only somebody who has asked for the position is asked to turn it on.
 */
export async function readDevicePosition({ isAskedFor = true } = {}): Promise<Position | null> {
  const { status } = await Location.requestForegroundPermissionsAsync();
  if (status !== 'granted') return null;
  const { coords } = await Location.getCurrentPositionAsync({
    accuracy: Location.Accuracy.Balanced,
    mayShowUserSettingsDialog: isAskedFor,
  });
  return { lat: coords.latitude, lng: coords.longitude };
}
