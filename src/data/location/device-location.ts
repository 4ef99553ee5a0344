import * as Location from 'expo-location';
import { Platform } from 'react-native';

import { supabase } from '@/data/backend';
import Localisation from '@/ui/i18n';

import { DEFAULT_LOCATION, type ActiveLocation, type LocationSource } from './stored-location';

export type Position = { lat: number; lng: number };

/** The device's position, or null when the person doesn't allow it; fails when it can't be found. */
export async function readDevicePosition(): Promise<Position | null> {
  const { status } = await Location.requestForegroundPermissionsAsync();
  if (status !== 'granted') return null;
  const { coords } = await Location.getCurrentPositionAsync({
    accuracy: Location.Accuracy.Balanced,
    // Else a browser answers with the first position it ever found on this page.
    ...(Platform.OS === 'web' && { maximumAge: 0 }),
  });
  return { lat: coords.latitude, lng: coords.longitude };
}

/** The device's position, named by the nearest city. */
export async function readDeviceLocation(): Promise<ActiveLocation | null> {
  const position = await readDevicePosition();
  if (!position) return null;
  const { data } = await supabase.rpc('nearest_city', { p_lat: position.lat, p_lng: position.lng });
  const city = data?.[0];
  return {
    ...position,
    label: city?.name ?? Localisation.translate('location.myLocation'),
    cityId: city?.id ?? null,
  };
}

export async function detectLocationOrDefault(): Promise<{
  location: ActiveLocation;
  source: LocationSource;
}> {
  const location = await readDeviceLocation().catch(() => null);
  if (!location) return { location: DEFAULT_LOCATION, source: 'default' };
  return { location, source: 'device' };
}
