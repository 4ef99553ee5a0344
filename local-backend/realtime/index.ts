import type { Server } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import { WebSocketServer, type RawData, type WebSocket } from 'ws';
import { z } from 'zod';

import { callerToken, readToken, type Backend, type Claims } from '../http';
import { watchChanges, type Change } from './changes';
import { changeFor, isTooWide, requestedChanges, type Subscription } from './subscriptions';

/** The hosted service takes up to three seconds from its answer to a join until it listens. */
const LISTENING_DELAY_MS = 150;

/** How long it takes to refuse a join with a token that has ended. All else on the socket waits. */
const REFUSAL_MS = 5000;

type Channel = {
  socket: WebSocket;
  topic: string;
  joinRef: string | null;
  claims: Claims;
  subscriptions: Subscription[];
};

const incomingMessage = z.tuple([
  z.string().nullable(),
  z.string().nullable(),
  z.string(),
  z.string(),
  z.record(z.string(), z.unknown()),
]);

const joinPayload = z.object({
  access_token: z.string().optional(),
  config: z.object({
    postgres_changes: requestedChanges.default([]),
    private: z.literal(false).optional(),
    presence: z.object({ enabled: z.literal(false).optional() }).optional(),
  }),
});

/** Postgres changes over the websocket protocol of the official client. */
export async function startRealtime(server: Server, backend: Backend) {
  const channels = new Set<Channel>();
  const sockets = new WebSocketServer({ noServer: true });
  let lastId = 0;

  server.on('upgrade', (request, connection, head) => {
    connection.on('error', () => connection.destroy());
    const [path, query] = request.url?.split('?') ?? [];
    const search = new URLSearchParams(query);
    const key = search.get('apikey') ?? '';
    const isKnown = typeof readToken(callerToken(key), backend.jwtSecret) === 'object';
    if (path !== '/realtime/v1/websocket' || search.get('vsn') !== '2.0.0' || !isKnown) {
      connection.end(`HTTP/1.1 ${isKnown ? '501 Not Implemented' : '401 Unauthorized'}\r\n\r\n`);
      return;
    }
    sockets.handleUpgrade(request, connection, head, (socket) => serve(socket, key));
  });

  function serve(socket: WebSocket, key: string) {
    // After a broken frame the socket closes by itself.
    socket.on('error', () => {});
    let last = Promise.resolve();
    socket.on('message', (data, isBinary) => {
      last = last.then(() => handle(data, isBinary)).catch(console.error);
    });
    async function handle(data: RawData, isBinary: boolean) {
      // Broadcasts come as binary messages.
      if (isBinary) return socket.close(1003, 'The local backend does not support broadcasts');
      const message = readMessage(String(data));
      if (!message) return socket.close(1003, 'Unreadable message');
      const [joinRef, ref, topic, event, payload] = message;
      const reply = (status: 'ok' | 'error', response: object) =>
        send(socket, [joinRef, ref, topic, 'phx_reply', { status, response }]);
      const channel = [...channels].find((each) => each.socket === socket && each.topic === topic);

      if (topic === 'phoenix' && event === 'heartbeat') reply('ok', {});
      else if (event === 'phx_join') {
        if (channel) channels.delete(channel);
        const join = joinPayload.safeParse(payload);
        if (!join.success) {
          const reason = `The local backend does not support this channel: ${z.prettifyError(join.error)}`;
          return reply('error', { reason });
        }
        const claims = readToken(
          callerToken(key, join.data.access_token ?? key),
          backend.jwtSecret,
        );
        if (claims === 'expired') await wait(REFUSAL_MS);
        if (typeof claims === 'string') return reply('error', { reason: `Token ${claims}` });
        const subscriptions = join.data.config.postgres_changes.map((requested) => ({
          ...requested,
          id: ++lastId,
        }));
        const joined: Channel = { socket, topic, joinRef, claims, subscriptions: [] };
        channels.add(joined);
        reply('ok', { postgres_changes: subscriptions });
        setTimeout(() => startListening(joined, subscriptions), LISTENING_DELAY_MS);
      } else if (event === 'phx_leave') {
        if (channel) channels.delete(channel);
        reply('ok', {});
        send(socket, [joinRef, ref, topic, 'phx_close', {}]);
      } else if (event === 'access_token' && channel) {
        const claims = readToken(callerToken(key, String(payload.access_token)), backend.jwtSecret);
        if (typeof claims === 'string') closeChannel(channel, `Token ${claims}`);
        else channel.claims = claims;
      } else reply('error', { reason: `The local backend does not support "${event}"` });
    }
    socket.on('close', () => {
      for (const channel of channels) if (channel.socket === socket) channels.delete(channel);
    });
  }

  function startListening(channel: Channel, subscriptions: Subscription[]) {
    if (!channels.has(channel) || subscriptions.length === 0) return;
    const isRefused = subscriptions.some(isTooWide);
    if (!isRefused) channel.subscriptions = subscriptions;
    const outcome = isRefused
      ? { status: 'error', message: 'Unable to subscribe to changes with given parameters' }
      : { status: 'ok', message: 'Subscribed to PostgreSQL' };
    const { socket, topic, joinRef } = channel;
    send(socket, [joinRef, null, topic, 'system', { extension: 'postgres_changes', ...outcome }]);
  }

  function closeChannel(channel: Channel, message: string) {
    const { socket, topic, joinRef } = channel;
    channels.delete(channel);
    send(socket, [
      joinRef,
      null,
      topic,
      'system',
      { status: 'error', extension: 'system', message },
    ]);
    send(socket, [joinRef, joinRef, topic, 'phx_close', {}]);
  }

  async function deliver(change: Change) {
    for (const channel of [...channels]) {
      // A filter that fits no column ends its own channel, not what the others hear.
      await tell(channel, change).catch((error: Error) => closeChannel(channel, error.message));
    }
  }

  async function tell({ socket, topic, claims, subscriptions }: Channel, change: Change) {
    for (const subscription of subscriptions) {
      const data = await changeFor(change, subscription, claims, backend);
      const payload = { ids: [subscription.id], data };
      if (data) send(socket, [null, null, topic, 'postgres_changes', payload]);
    }
  }

  function endExpired() {
    for (const channel of [...channels]) {
      if ((channel.claims.exp ?? Infinity) <= Date.now() / 1000) {
        closeChannel(channel, 'Token expired');
      }
    }
  }

  await watchChanges(backend, deliver);
  const expiry = setInterval(endExpired, 1000);
  backend.onClose(() => {
    clearInterval(expiry);
    for (const socket of sockets.clients) socket.terminate();
  });
}

function readMessage(text: string) {
  try {
    return incomingMessage.parse(JSON.parse(text));
  } catch {
    return null;
  }
}

function send(socket: WebSocket, message: [string | null, string | null, string, string, object]) {
  socket.send(JSON.stringify(message));
}
