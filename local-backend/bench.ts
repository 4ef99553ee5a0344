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
const HERE = { p_lat: 19.43, p_lng: -99.13 };

const md5 = createHash('md5').update('person 99').digest('hex');
const viewerId = md5.replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, '$1-$2-$3-$4-$5');

function pages(backend: Backend) {
  const token = signToken({ role: 'authenticated', sub: viewerId }, backend.jwtSecret);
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
    'search for words': search({ p_query: 'bicicleta azul', p_sort: 'best' }),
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

async function medianMs(load: () => PromiseLike<{ data: unknown; error: unknown }>) {
  const times: number[] = [];
  for (let run = 0; run < WARM_UP_RUNS + RUNS; run++) {
    const start = performance.now();
    const { data, error } = await load();
    if (run >= WARM_UP_RUNS) times.push(performance.now() - start);
    if (error) throw error;
    if (!Array.isArray(data) || data.length === 0) throw new Error('A page without rows');
  }
  return times.sort((a, b) => a - b)[Math.floor(RUNS / 2)] ?? 0;
}

async function main() {
  const backend = await startBackend();
  const table: Record<string, Record<string, string>> = {};
  const first: Record<string, number> = {};
  let filled = 0;
  for (const size of SIZES) {
    await addListings(backend.db, filled, size);
    filled = size;
    for (const [name, load] of Object.entries(pages(backend))) {
      const time = await medianMs(load);
      first[name] ??= time;
      table[name] = {
        ...table[name],
        [`${size} listings`]: `${time.toFixed(1)} ms`,
        growth: `${(time / first[name]).toFixed(1)}×`,
      };
    }
  }
  console.table(table);
  await backend.close();
}

main().catch((error) => {
  console.error(error);
  process.exit(1);
});
