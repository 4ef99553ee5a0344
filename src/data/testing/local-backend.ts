import { execFileSync, spawn } from 'node:child_process';
import { createInterface } from 'node:readline';

const PRINT_FREE_PORT = `
  const server = require('node:net').createServer();
  server.listen(0, '127.0.0.1', () => { console.log(server.address().port); server.close(); });`;

const port = execFileSync(process.execPath, ['-e', PRINT_FREE_PORT], { encoding: 'utf8' }).trim();

// The app's client takes its address when it is first imported: import this module before it.
process.env.EXPO_PUBLIC_BACKEND_URL = `http://127.0.0.1:${port}`;

type Address = { url: string; anonKey: string; serviceRoleKey: string };

/** Starts a backend of its own for this test file; its data is gone when the file ends. */
export function useLocalBackend(): { current: Address } {
  const address = { current: { url: '', anonKey: '', serviceRoleKey: '' } };
  let server: ReturnType<typeof spawn>;

  beforeAll(async () => {
    const command = ['--import', 'tsx', 'local-backend/server.ts', '--fresh', '--port', port];
    server = spawn(process.execPath, command, { stdio: ['ignore', 'pipe', 'inherit'] });
    for await (const line of createInterface({ input: server.stdout! })) {
      if (!line.startsWith('{')) continue;
      address.current = JSON.parse(line);
      return;
    }
    throw new Error('The local backend did not start');
  }, 120_000);

  afterAll(async () => {
    const { supabase } = await import('@/data/backend');
    const { queryClient } = await import('@/data/query-client');
    queryClient.clear();
    await supabase.auth.stopAutoRefresh();
    await supabase.removeAllChannels();
    await new Promise((resolve) => {
      server.once('exit', resolve);
      server.kill('SIGTERM');
    });
  });
  return address;
}
