import { useQuota } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import type { Body } from '../_shared/serve.ts';
import { serveForUser } from '../_shared/serve.ts';
import * as google from './google.ts';
import * as known from './known-places.ts';
import type { Point } from './place.ts';

// Without a key the well-known public places of the large cities serve.
const places = google.isAvailable ? google : known;

serveForUser(async (caller, body) => {
  await useQuota(caller, 'places');
  try {
    return await answer(body);
  } catch (error) {
    if (error instanceof Refusal) throw error;
    console.error(error);
    return { error: 'places_unavailable' };
  }
});

async function answer(body: Body) {
  const sessionToken = typeof body.sessionToken === 'string' ? body.sessionToken : undefined;
  switch (body.action) {
    case 'autocomplete': {
      const query = readText(body.query).slice(0, 200);
      const bias = body.bias ? readPoint(body.bias as Body) : undefined;
      return { suggestions: await places.search(query, bias, sessionToken) };
    }
    case 'nearby': {
      const isSafe = body.intent === 'safe_meetup';
      return { suggestions: await places.findNearby(readPoint(body), isSafe) };
    }
    case 'details': {
      const place = await places.readDetails(readText(body.placeId), sessionToken);
      return place ? { place } : { error: 'place_not_found' };
    }
    default:
      throw new Refusal(400, 'invalid_input');
  }
}

function readText(text: unknown): string {
  if (typeof text !== 'string' || !text.trim()) throw new Refusal(400, 'invalid_input');
  return text.trim();
}

function readPoint({ lat, lng }: Body): Point {
  const isValid =
    typeof lat === 'number' &&
    typeof lng === 'number' &&
    Math.abs(lat) <= 90 &&
    Math.abs(lng) <= 180;
  if (!isValid) throw new Refusal(400, 'invalid_input');
  return { lat, lng };
}
