import { createClient } from '@supabase/supabase-js';
import WebSocket from 'ws';

import type { Backend } from './http';

/** The official client as one device of a person, with its own stored session. */
export function openApp(backend: Backend, key = backend.anonKey) {
  const stored = new Map<string, string>();
  return createClient(backend.url, key, {
    auth: {
      flowType: 'pkce',
      autoRefreshToken: false,
      detectSessionInUrl: false,
      storage: {
        getItem: (name) => stored.get(name) ?? null,
        setItem: (name, value) => void stored.set(name, value),
        removeItem: (name) => void stored.delete(name),
      },
    },
    realtime: { transport: WebSocket as never },
  });
}

/** What the captcha widget would give the app. */
export async function solveCaptcha(backend: Backend): Promise<string> {
  const answer = await fetch(`${backend.url}/captcha/token`, { method: 'POST' });
  return ((await answer.json()) as { token: string }).token;
}

let people = 0;

/** A new person with a finished account, signed in on one device. */
export async function createPerson(backend: Backend) {
  const email = `person${++people}@example.com`;
  const password = 'first password';
  const { auth } = openApp(backend, backend.serviceRoleKey);
  const created = await auth.admin.createUser({ email, password, email_confirm: true });
  if (created.error) throw created.error;
  const app = openApp(backend);
  const options = { captchaToken: await solveCaptcha(backend) };
  const { error } = await app.auth.signInWithPassword({ email, password, options });
  if (error) throw error;
  return { id: created.data.user.id, email, password, app };
}
