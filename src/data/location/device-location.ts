import { supabase } from '@/data/backend';
import Localisation from '@/ui/i18n';

import { readDevicePosition } from './device-position';
import { DEFAULT_LOCATION, type ActiveLocation, type LocationSource } from './stored-location';

/** The device's position, named by the nearest city. */
export async function readDeviceLocation(
  how?: Parameters<typeof readDevicePosition>[0],
): Promise<ActiveLocation | null> {
  const position = await readDevicePosition(how);
  if (!position) return null;
  const { data } = await supabase.rpc('nearest_city', { p_lat: position.lat, p_lng: position.lng });
  const city = data?.[0];
  return {
    ...position,
    label: city?.name ?? Localisation.translate('location.myLocation'),
    cityId: city?.id ?? null,
  };
}

/** For a start, which nobody has asked for it. */
export async function detectLocationOrDefault(): Promise<{
  location: ActiveLocation;
  source: LocationSource;
}> {
  const location = await readDeviceLocation({ isAskedFor: false }).catch(() => null);
  if (!location) return { location: DEFAULT_LOCATION, source: 'default' };
  return { location, source: 'device' };
}
