import { DEMO_USERS } from '../local-backend/demo/users';
import { sendSql } from '../local-backend/sql-channel';

import { startBackend } from './backend';
import { contentPolicy } from './content-policy';
import { fail } from './processes';
import { BUILD_ADDRESSES, webBuild, type BuildOptions } from './web-build';
import { serveWeb } from './web-server';

/** The production web build with a backend of its own that holds the demo data. */
export async function startPreview(
  { withPolicy = false, ...options }: BuildOptions & { withPolicy?: boolean } = {},
  backendSettings?: Record<string, string>,
) {
  const folder = await webBuild(options);
  const backend = await startBackend(['--fresh', '--demo'], backendSettings);
  const web = await serveWeb(
    folder,
    (origin) => ({ [BUILD_ADDRESSES.backend]: backend.info.url, [BUILD_ADDRESSES.web]: origin }),
    withPolicy ? (page) => contentPolicy(page, backend.info.url) : undefined,
  );
  return {
    app: web.origin,
    backend: backend.info,
    users: DEMO_USERS,
    /** To arrange what no person can, or to see what was stored. */
    sql: <Row>(text: string, ...values: unknown[]) => sendSql<Row>(backend.child, text, values),
    stop: async () => {
      web.stop();
      await backend.stop();
    },
  };
}

export type Preview = Awaited<ReturnType<typeof startPreview>>;

if (require.main === module) {
  startPreview({ withWorkbench: process.argv.includes('--workbench') }).then(
    ({ stop, ...addresses }) => {
      console.log(JSON.stringify(addresses));
      for (const signal of ['SIGTERM', 'SIGINT'] as const) {
        process.on(signal, () => void stop().then(() => process.exit(0)));
      }
    },
    fail,
  );
}
