import AsyncStorage from '@react-native-async-storage/async-storage';
import { createContext, use, useEffect, useState, type ReactNode } from 'react';
import { Platform } from 'react-native';

import { detectLocationOrDefault, readDeviceLocation } from './device-location';
import {
  DEFAULT_LOCATION,
  DEFAULT_NEARBY_RADIUS_KM,
  resolveStoredLocation,
  type ActiveLocation,
  type LocationSource,
  type StoredLocation,
} from './stored-location';

export { DEFAULT_LOCATION } from './stored-location';
export type { ActiveLocation } from './stored-location';

export const RADIUS_OPTIONS_KM = [5, 10, 30, 100] as const;

const STORAGE_KEY = 'brivola.location';

type Published = { location: ActiveLocation; nearbyRadiusKm: number; isHydrated: boolean };

type Operations = {
  /** Browses from a chosen place; without one, from the default place. */
  setLocation: (location?: ActiveLocation | null) => void;
  setNearbyRadiusKm: (km: number) => void;
  /** True when the device's position was applied; fails when it can't be found. */
  detectDeviceLocation: () => Promise<boolean>;
};

type ActiveLocationState = Published & Operations;

const START: Published = {
  location: DEFAULT_LOCATION,
  nearbyRadiusKm: DEFAULT_NEARBY_RADIUS_KM,
  isHydrated: false,
};

const LocationContext = createContext<ActiveLocationState>({
  ...START,
  setLocation: () => {},
  setNearbyRadiusKm: () => {},
  detectDeviceLocation: async () => false,
});

export const useActiveLocation = () => use(LocationContext);

/** A city chosen by hand is never replaced on its own. */
const shouldAutoDetectLocation = (platform: string, source: LocationSource) =>
  (platform === 'ios' || platform === 'android') && source !== 'manual';

/** A detection counts only when nobody chose another place since it started. */
const canApplyDetectedLocation = (generationAtStart: number, generation: number) =>
  generationAtStart === generation;

function followLocation(publish: (published: Published) => void) {
  let latest = resolveStoredLocation(null);
  let isHydrated = false;
  // Until the record is read it may hold a chosen city, which only another place may replace.
  let isPlaceKnown = false;
  // Counts the changes that the person asked for: whatever was started before the newest is void.
  let generation = 0;

  const show = () =>
    publish({ location: latest.location, nearbyRadiusKm: latest.nearbyRadiusKm, isHydrated });

  function change(next: Partial<StoredLocation>) {
    latest = { ...latest, ...next };
    show();
    isPlaceKnown ||= next.location !== undefined;
    if (!isPlaceKnown) return;
    const { location, nearbyRadiusKm, locationSource } = latest;
    const { lat, lng, label, cityId } = location;
    const record = { location: { lat, lng, label, cityId }, nearbyRadiusKm, locationSource };
    AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(record)).catch(() => {});
  }

  async function start(isStopped: () => boolean) {
    const stored = await AsyncStorage.getItem(STORAGE_KEY).then(
      (text) => resolveStoredLocation(text),
      () => null,
    );
    if (isStopped()) return;
    if (stored && generation === 0) latest = stored;
    isPlaceKnown ||= stored !== null;
    isHydrated = true;
    show();
    if (!stored || !shouldAutoDetectLocation(Platform.OS, latest.locationSource)) return;

    const startedAt = generation;
    const { location, source } = await detectLocationOrDefault();
    if (isStopped() || !canApplyDetectedLocation(startedAt, generation)) return;
    change({ location, locationSource: source });
  }

  const operations: Operations = {
    setLocation(location) {
      generation += 1;
      change(
        location
          ? { location, locationSource: 'manual' }
          : { location: DEFAULT_LOCATION, locationSource: 'default' },
      );
    },
    setNearbyRadiusKm: (nearbyRadiusKm) => change({ nearbyRadiusKm }),
    async detectDeviceLocation() {
      const startedAt = ++generation;
      const location = await readDeviceLocation();
      if (!location || !canApplyDetectedLocation(startedAt, generation)) return false;
      change({ location, locationSource: 'device' });
      return true;
    },
  };
  return { start, operations };
}

export function LocationProvider({ children }: { children: ReactNode }) {
  const [published, publish] = useState(START);
  const [{ start, operations }] = useState(() => followLocation(publish));

  useEffect(() => {
    let isStopped = false;
    void start(() => isStopped);
    return () => {
      isStopped = true;
    };
  }, [start]);

  return <LocationContext value={{ ...published, ...operations }}>{children}</LocationContext>;
}
