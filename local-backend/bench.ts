// Prints what the app's heaviest pages cost as the number of active listings grows.
import { createClient } from '@supabase/supabase-js';
import { createHash } from 'node:crypto';
import WebSocket from 'ws';

import { addListings } from './bench-data';
import { signToken, type Backend } from './http';
import { handleRest } from './rest';
import { startBackend } from './start';

const SIZES = [1_000, 10_000, 100_000];
const WARM_UP_RUNS = 10;
const RUNS = 15;
const MAX_GROWTH = 5;
/** A word's exact total reads every match, and this one stands in a sixth of all listings. */
const MAX_GROWTH_OF: Record<string, number> = { 'a word in 1 of 6 listings': 8 };
const HERE = { p_lat: 19.43, p_lng: -99.13 };

/** The id that the made-up data gives to "person 99" or "listing 1". */
const idOf = (name: string) =>
  createHash('md5')
    .update(name)
    .digest('hex')
    .replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, '$1-$2-$3-$4-$5');

function pages(backend: Backend) {
  const token = signToken({ role: 'authenticated', sub: idOf('person 99') }, backend.jwtSecret);
  const app = createClient(backend.url, token, {
    // Straight to the data API: the way over the network costs the same for every size.
    global: { fetch: (input, init) => handleRest(new Request(input, init), backend) },
    realtime: { transport: WebSocket as never },
  });
  const search = (filters: object) => () => app.rpc('search_listings', { ...HERE, ...filters });
  const feed = { p_session_id: 'bench', p_request_id: 'bench', ...HERE };
  return {
    'home feed': () => app.rpc('recommend_home_listings', feed),
    'search, recent': search({ p_sort: 'recent' }),
    'search, nearest': search({ p_sort: 'distance' }),
    'search, cheapest': search({ p_sort: 'price_asc' }),
    'search, dearest': search({ p_sort: 'price_desc' }),
    'search, best': search({ p_sort: 'best' }),
    'search, 10 km around': search({ p_radius_km: 10 }),
    'search for words': search({ p_query: 'bicicletas ruta', p_sort: 'best' }),
    'a word in 1 of 24 listings': search({ p_query: 'azul', p_sort: 'best' }),
    'a word in 1 of 6 listings': search({ p_query: 'factura', p_sort: 'best' }),
    'search in a category': search({ p_category_id: 6, p_sort: 'best' }),
    'search in a state': search({ p_state_name: 'Jalisco', p_sort: 'best' }),
    'search by price': search({ p_min_price: 100, p_max_price: 1000, p_sort: 'best' }),
    'nearby, 30 km': search({ p_radius_km: 30, p_sort: 'distance' }),
    'home feed, small town': () =>
      app.rpc('recommend_home_listings', { ...feed, p_lat: 26.01, p_lng: -111.35 }),
    'similar listings': () =>
      app.rpc('recommend_similar_listings', {
        p_listing_id: idOf('listing 1'),
        p_request_id: 'bench',
        ...HERE,
      }),
    'search suggestions': () =>
      app.rpc('suggest_search_keywords', { p_session_id: 'bench', ...HERE }),
    'list of chats': () =>
      app
        .from('conversations')
        .select(
          'id, last_message_at, listings(title, status, price_mxn, listing_photos(storage_path, sort_order)), buyer:profiles!conversations_buyer_id_fkey(id, username), seller:profiles!conversations_seller_id_fkey(id, username), messages(body, kind, sender_id, created_at), listing_handoffs(status, buyer_id, seller_id)',
        )
        .order('last_message_at', { ascending: false })
        .order('created_at', { referencedTable: 'messages', ascending: false })
        .limit(1, { referencedTable: 'messages' }),
  };
}

async function timeMs(load: () => PromiseLike<{ data: unknown; error: unknown }>) {
  const start = performance.now();
  const { data, error } = await load();
  if (error) throw error;
  if (!Array.isArray(data) || data.length === 0) throw new Error('A page without rows');
  return performance.now() - start;
}

const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]!;

async function main() {
  const backends = await Promise.all(SIZES.map(() => startBackend()));
  for (const [index, { db }] of backends.entries()) await addListings(db, SIZES[index]!);
  const markets = backends.map(pages);

  const times: Record<string, number[]> = {};
  for (const name of Object.keys(markets[0]!) as (keyof ReturnType<typeof pages>)[]) {
    const runs = SIZES.map((): number[] => []);
    // The sizes take turns, so that whatever else the machine does slows them alike.
    for (let run = 0; run < WARM_UP_RUNS + RUNS; run++) {
      for (const [index, market] of markets.entries())
        runs[index]!.push(await timeMs(market[name]));
    }
    times[name] = runs.map((each) => median(each.slice(WARM_UP_RUNS)));
  }
  for (const backend of backends) await backend.close();

  const growth = (each: number[]) => each.at(-1)! / each[0]!;
  const row = (label: string, cells: string[]) =>
    console.log(label.padEnd(28) + cells.map((cell) => cell.padStart(11)).join(''));
  row('active listings', [...SIZES.map((size) => size.toLocaleString('en')), 'growth']);
  for (const [name, each] of Object.entries(times)) {
    row(name, [...each.map((time) => `${time.toFixed(1)} ms`), `${growth(each).toFixed(1)}×`]);
  }
  const steep = Object.keys(times).filter(
    (name) => growth(times[name]!) > (MAX_GROWTH_OF[name] ?? MAX_GROWTH),
  );
  console.log(`\nGrowing more than they should: ${steep.join('; ') || 'none'}.`);
  if (steep.length > 0) process.exitCode = 1;
}

main().catch((error) => {
  console.error(error);
  process.exit(1);
});
