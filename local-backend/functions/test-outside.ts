import { once } from 'node:events';
import { createServer, type IncomingHttpHeaders, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

import { FunctionsHttpError } from '@supabase/supabase-js';

import type { openApp } from '../test-app';
import type { Row } from '../test-deal';

type Asked = { path: string; headers: IncomingHttpHeaders; body: Row };

/** Stands in for the AI provider, the place service or the push relay; answers as the test says. */
export async function startOutside() {
  const server = createServer({ keepAliveTimeout: 0 }, async (request, response) => {
    let text = '';
    for await (const chunk of request) text += chunk;
    const asked = { path: request.url!, headers: request.headers, body: text && JSON.parse(text) };
    outside.asked.push(asked);
    outside.answer(response, asked);
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  const outside = {
    url: `http://127.0.0.1:${port}`,
    asked: [] as Asked[],
    answer: (response: ServerResponse, _: Asked): unknown => response.writeHead(500).end(),
    answerWith(body: string | object) {
      const text = typeof body === 'string' ? body : JSON.stringify(body);
      outside.answer = (response) => response.end(text);
    },
    close: () => server.close().closeAllConnections(),
    reopen: () => once(server.listen(port, '127.0.0.1'), 'listening'),
  };
  return outside;
}

/** A server function's answer, or the status of its refusal. */
export async function call(
  app: ReturnType<typeof openApp>,
  name: string,
  body?: object,
): Promise<Row> {
  const { data, error } = await app.functions.invoke(name, { body });
  if (error instanceof FunctionsHttpError) return error.context.status;
  if (error) throw error;
  return data;
}
