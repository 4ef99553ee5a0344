import { fork, type ChildProcess } from 'node:child_process';

import { sendSql } from '../../../local-backend/sql-channel';
import { connectTo } from './network';

jest.mock('@/data/media/render-photo', () => jest.requireActual('./phone'));
jest.mock('@/data/backend/session-storage', () => ({ sessionStorage: undefined }));

type Address = { url: string; anonKey: string; serviceRoleKey: string };

let server: ChildProcess;

/** Runs SQL past all row rules, to arrange what a test needs or to see what was stored. */
export function sql<Row = Record<string, unknown>>(text: string, ...values: unknown[]) {
  return sendSql<Row>(server, text, values);
}

/**
 * Starts a backend of its own for this test file; its data is gone when the file ends. Import this
 * module before anything of the app.
 */
export function withLocalBackend(environment = (): object => ({})): { current: Address } {
  const address = { current: { url: '', anonKey: '', serviceRoleKey: '' } };

  beforeAll(async () => {
    server = fork('local-backend/test-server.ts', {
      execArgv: ['--import', 'tsx'],
      env: { ...process.env, ...environment() },
    });
    address.current = await new Promise<Address>((resolve, reject) => {
      server.once('message', resolve);
      server.once('exit', () => reject(new Error('The local backend did not start')));
    });
    connectTo(address.current.url);

    const { queryClient } = await import('@/data/query-client');
    const { queries, mutations } = queryClient.getDefaultOptions();
    // No timers that outlive the tests, and no second of waiting before a retry.
    queryClient.setDefaultOptions({
      queries: { ...queries, gcTime: Infinity, retryDelay: 0 },
      mutations: { ...mutations, gcTime: Infinity },
    });
  });

  afterAll(async () => {
    const { supabase } = await import('@/data/backend');
    const { queryClient } = await import('@/data/query-client');
    queryClient.clear();
    await supabase.auth.stopAutoRefresh();
    await supabase.removeAllChannels();
    if (!server.connected) return;
    await new Promise((resolve) => {
      server.once('exit', resolve);
      server.disconnect();
    });
  });
  return address;
}
