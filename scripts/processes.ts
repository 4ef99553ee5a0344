import type { ChildProcess } from 'node:child_process';

/** Started by `node` itself, so that a signal reaches it and not a shell around it. */
export const EXPO = require.resolve('expo/bin/cli');
export const SUPABASE = require.resolve('supabase/dist/supabase.js');

export async function stop(child: ChildProcess) {
  if (child.exitCode !== null || child.signalCode !== null) return;
  const ended = new Promise((resolve) => child.once('exit', resolve));
  child.kill('SIGTERM');
  const timer = setTimeout(() => child.kill('SIGKILL'), 5000);
  await ended;
  clearTimeout(timer);
}

/** Ends a script with one plain sentence. */
export function fail(error: Error): never {
  console.error(error.message);
  process.exit(1);
}
