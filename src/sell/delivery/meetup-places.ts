import { MAX_MEETUP_PLACES } from '@/data/listings/form';
import type { PickedPlace } from '@/data/places/places';

const isSamePlace = (a: PickedPlace, b: PickedPlace) =>
  a.placeId && b.placeId ? a.placeId === b.placeId : a.lat === b.lat && a.lng === b.lng;

export const canAddPlace = (places: PickedPlace[], place: PickedPlace) =>
  places.length < MAX_MEETUP_PLACES && !places.some((chosen) => isSamePlace(chosen, place));
