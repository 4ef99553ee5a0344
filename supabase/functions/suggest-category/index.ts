import { askForObject, isAiAvailable, readPhoto } from '../_shared/ai.ts';
import { useQuota } from '../_shared/backend.ts';
import { serveForUser } from '../_shared/serve.ts';
import { findPlace, listTaxonomy, readTaxonomy } from '../_shared/taxonomy.ts';

const MAX_SUGGESTIONS = 3;

const instructions = (choices: string) => `You sort photos of second-hand items for sale in Mexico.
Each line below is a subcategory: its id, its name and, in brackets, its item types with their ids.
Answer with one JSON object and nothing else:
{"places": [{"subcategory": id, "type": id or null}], "confident": true or false}
List up to ${MAX_SUGGESTIONS} places, the best first. "confident" means that the first one is clearly right.

${choices}`;

serveForUser(async (caller, body, request) => {
  const photo = readPhoto(body);
  if (!isAiAvailable) return { suggestions: [], confident: false };
  await useQuota(caller, 'ai');
  const taxonomy = await readTaxonomy(caller);
  const answer = await askForObject({
    instructions: instructions(listTaxonomy(taxonomy)),
    photo,
    signal: request.signal,
  });
  const places = Array.isArray(answer.places) ? answer.places : [];
  const found = places.map((place) => findPlace(taxonomy, place?.subcategory, place?.type));
  return {
    suggestions: found.filter((place) => place !== null).slice(0, MAX_SUGGESTIONS),
    confident: answer.confident === true && Boolean(found[0]),
  };
});
