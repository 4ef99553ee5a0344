import type { Position } from './device-position';

/** A browser asks for the permission by itself, as part of finding the position. */
export const readDevicePosition = () =>
  new Promise<Position | null>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      (error) => (error.code === error.PERMISSION_DENIED ? resolve(null) : reject(error)),
    ),
  );
