import { askForObject, isAiAvailable, readPhoto } from '../_shared/ai.ts';
import { callProcedure, useQuota } from '../_shared/backend.ts';
import { Refusal } from '../_shared/refusal.ts';
import { serveForUser } from '../_shared/serve.ts';
import { findPlace, listTaxonomy, readTaxonomy } from '../_shared/taxonomy.ts';

const MAX_WORDS = 12;

const instructions = (
  choices: string,
) => `You help to find second-hand items like the one in a photo.
Each line below is a subcategory: its id, its name and, in brackets, its item types with their ids.
Answer with one JSON object and nothing else:
{"words": ["word", …], "subcategory": id or null, "type": id or null}
"words" are up to ${MAX_WORDS} single Spanish words that a seller would use in the title: the thing, its brand, model, colour and material, the most telling first.

${choices}`;

/** As the database stores searchable text: small letters without accents. */
const normalize = (word: string) =>
  word
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

serveForUser(async (caller, body, request) => {
  const photo = readPhoto(body);
  if (!isAiAvailable) throw new Refusal(503, 'search_by_image_unavailable');
  await useQuota(caller, 'image_search');
  const taxonomy = await readTaxonomy(caller);
  const answer = await askForObject({
    instructions: instructions(listTaxonomy(taxonomy)),
    photo,
    signal: request.signal,
  });
  const given = Array.isArray(answer.words) ? answer.words : [];
  const words = new Set(
    given.flatMap((word) => (typeof word === 'string' ? normalize(word).split(' ') : [])),
  );
  words.delete('');
  const place = findPlace(taxonomy, answer.subcategory, answer.type);
  if (words.size === 0 && !place) throw new Refusal(422, 'nothing_recognised');
  const searchId = await callProcedure<string>('svc_create_image_search', {
    p_user_id: caller.id,
    p_words: [...words].slice(0, MAX_WORDS),
    p_category_id: place?.category_id ?? null,
    p_subcategory_id: place?.subcategory_id ?? null,
    p_item_type_id: place?.item_type_id ?? null,
  });
  return { search_id: searchId };
});
