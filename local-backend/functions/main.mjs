/* global Deno */
// Runs in Deno and serves every function of supabase/functions from one process. Each of them
// hands its handler to Deno.serve, as on the hosted project.
const folder = new URL('../../supabase/functions/', import.meta.url);
const { serve } = Deno;
const handlers = new Map();

for await (const { name, isDirectory } of Deno.readDir(folder)) {
  if (!isDirectory || name.startsWith('_')) continue;
  Deno.serve = (handler) => void handlers.set(name, handler);
  await import(new URL(`${name}/index.ts`, folder));
}

// Ends with the backend, also when that is killed.
Deno.stdin.readable.pipeTo(new WritableStream()).finally(() => Deno.exit());

serve(
  { hostname: '127.0.0.1', port: 0, onListen: ({ port }) => console.log(`listening ${port}`) },
  (request, info) => {
    const handler = handlers.get(new URL(request.url).pathname.slice(1));
    return handler ? handler(request, info) : new Response('Function not found', { status: 404 });
  },
);
