import { startBackend } from './start';

type Statement = { id: number; text: string; values: unknown[] };

/** A backend for tests in another process, which send it SQL to arrange rows; ends with them. */
async function serve() {
  const backend = await startBackend();
  process.on('message', ({ id, text, values }: Statement) =>
    backend.db.query(text, values).then(
      ({ rows }) => process.send?.({ id, rows }),
      (error: Error) => process.send?.({ id, error: error.message }),
    ),
  );
  const stop = () => void backend.close().finally(() => process.exit());
  if (!process.connected) return stop();
  process.once('disconnect', stop);
  const { url, anonKey, serviceRoleKey } = backend;
  process.send?.({ url, anonKey, serviceRoleKey });
}

void serve();
