import * as Location from 'expo-location';

export type Position = { lat: number; lng: number };

/** The device's position, or null when the person doesn't allow it; fails when it can't be found. */
export async function readDevicePosition(): Promise<Position | null> {
  const { status } = await Location.requestForegroundPermissionsAsync();
  if (status !== 'granted') return null;
  const { coords } = await Location.getCurrentPositionAsync({
    accuracy: Location.Accuracy.Balanced,
  });
  return { lat: coords.latitude, lng: coords.longitude };
}
