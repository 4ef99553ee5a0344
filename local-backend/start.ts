import { mkdirSync, realpathSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pipeline, Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';

import { handleAuth } from './auth';
import { handleCaptcha } from './auth/captcha';
import { handleFunctions } from './functions';
import { json, LOCAL_JWT_SECRET, notSupported, roleToken } from './http';
import type { Backend, Handler } from './http';
import { handleInbox } from './inbox';
import { withTravel } from './late';
import { tryLock } from './lock';
import { startRealtime } from './realtime';
import { handleRest } from './rest';
import { openDataFolder, openPreparedDatabase } from './snapshot';
import { handleStorage } from './storage';
import { handleMedia } from './storage/media';

type StartOptions = {
  /** 0 takes a free one. */
  port?: number;
  /** This machine's address in the local network lets phones in. */
  host?: string;
  /** Keeps the data between runs; without it everything stays in memory. */
  folder?: string;
  /** Fills a new data folder with people, listings and chats to play with. */
  demo?: boolean;
};

export type RunningBackend = Backend & { close(): Promise<void> };

const services: Record<string, Handler> = {
  '/rest/v1/': handleRest,
  '/auth/v1/': handleAuth,
  '/storage/v1/': handleStorage,
  '/functions/v1/': handleFunctions,
  '/media/': handleMedia,
  '/inbox': handleInbox,
  '/captcha/': handleCaptcha,
};

export async function startBackend({
  port = 0,
  host = '127.0.0.1',
  folder,
  demo,
}: StartOptions = {}) {
  const lock = folder && (await lockFolder(folder));
  const db = folder ? await openDataFolder(folder, { demo }) : await openPreparedDatabase();
  // A connection that is closed for idling, just as a client reuses it, loses that request.
  const server = createServer({ keepAliveTimeout: 0 });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, host, resolve);
  });
  const closers: (() => void | Promise<void>)[] = [];
  const backend: RunningBackend = {
    db,
    folder,
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    jwtSecret: LOCAL_JWT_SECRET,
    anonKey: roleToken('anon'),
    serviceRoleKey: roleToken('service_role'),
    transaction: (claims, run) =>
      db.transaction(async (tx) => {
        if (claims) await tx.query(ACT_AS, [claims.role, JSON.stringify(claims)]);
        return run(tx);
      }),
    onClose: (run) => closers.unshift(run),
    async close() {
      server.close();
      for (const run of closers) await run();
      server.closeAllConnections();
      await db.close();
      if (lock) lock.close();
    },
  };
  server.on('request', (incoming, outgoing) => {
    void respond(incoming, outgoing, backend);
  });
  await startRealtime(server, backend);
  return backend;
}

/** Two backends at once would destroy the database of a folder. */
async function lockFolder(folder: string) {
  mkdirSync(folder, { recursive: true });
  const lock = await tryLock(realpathSync(folder));
  if (lock) return lock;
  throw new Error(`Another local backend is using the data folder ${folder}.`);
}

const ACT_AS = `
  select set_config('role', $1, true),
    set_config('request.jwt.claims', $2, true),
    set_config('search_path', 'public, extensions', true)`;

async function respond(incoming: IncomingMessage, outgoing: ServerResponse, backend: Backend) {
  const response = await answer(incoming, outgoing, backend).catch((error: unknown) => {
    if (!outgoing.destroyed) console.error(error);
    return json({ message: 'The local backend failed, its output tells why' }, 500);
  });
  outgoing.writeHead(response.status, Object.fromEntries(response.headers));
  if (!response.body) return void outgoing.end();
  // A caller who leaves early ends the answer; that is no fault.
  pipeline(Readable.fromWeb(response.body as ReadableStream), outgoing, () => {});
}

async function answer(incoming: IncomingMessage, outgoing: ServerResponse, backend: Backend) {
  const gone = new AbortController();
  outgoing.on('close', () => gone.abort());
  const hasBody = incoming.method !== 'GET' && incoming.method !== 'HEAD';
  const request = new Request(backend.url + incoming.url, {
    method: incoming.method,
    headers: Object.entries(incoming.headersDistinct).flatMap(([name, values = []]) =>
      values.map((value): [string, string] => [name, value]),
    ),
    signal: gone.signal,
    ...(hasBody && { body: Readable.toWeb(incoming) as BodyInit, duplex: 'half' }),
  });
  return withTravel(dispatch)(request, backend);
}

async function dispatch(request: Request, backend: Backend): Promise<Response> {
  const { pathname } = new URL(request.url);
  const prefix = Object.keys(services).find((each) => pathname.startsWith(each));
  const handle = prefix && services[prefix];
  if (!handle) return notSupported(`the address ${pathname}`);
  // Server functions answer preflights themselves, as on the hosted project.
  if (prefix === '/functions/v1/') return handle(request, backend);
  const response =
    request.method === 'OPTIONS'
      ? new Response(null, { status: 204 })
      : await handle(request, backend);
  const headers = new Headers(response.headers);
  headers.set('access-control-allow-origin', '*');
  headers.set('access-control-expose-headers', 'content-range, x-supabase-api-version');
  if (request.method === 'OPTIONS') {
    headers.set('access-control-allow-methods', 'GET, HEAD, POST, PUT, PATCH, DELETE');
    headers.set(
      'access-control-allow-headers',
      request.headers.get('access-control-request-headers') ?? '*',
    );
    headers.set('access-control-max-age', '3600');
  }
  return new Response(response.body, { status: response.status, headers });
}
