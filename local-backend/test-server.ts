import { answerSql } from './sql-channel';
import { startBackend } from './start';

/** A backend for tests in another process, which send it SQL to arrange rows; ends with them. */
async function serve() {
  const backend = await startBackend();
  answerSql(backend);
  const stop = () => void backend.close().finally(() => process.exit());
  if (!process.connected) return stop();
  process.once('disconnect', stop);
  const { url, anonKey, serviceRoleKey } = backend;
  process.send?.({ url, anonKey, serviceRoleKey });
}

void serve();
