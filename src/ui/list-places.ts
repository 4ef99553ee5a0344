type Place = { question: string; offset: number };

const MAX_PLACES = 100;

/** How far down each screen left its lists, the latest last, and what they showed there. */
const places = new Map<string, Place>();

export const placeOf = (list: string) => places.get(list);

export function keepPlace(list: string, place: Place) {
  places.delete(list);
  places.set(list, place);
  if (places.size > MAX_PLACES) places.delete(places.keys().next().value!);
}

/** For whoever signs in next: their lists begin at the top. */
export const forgetPlaces = () => places.clear();
