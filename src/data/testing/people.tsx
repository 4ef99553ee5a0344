import { createClient } from '@supabase/supabase-js';
import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { supabase } from '@/data/backend';
import { queryClient } from '@/data/query-client';
import { AuthProvider } from '@/data/session';

notifyManager.setNotifyFunction((notify) => act(notify));

type Backend = { url: string; serviceRoleKey: string };

const PASSWORD = 'a long password';
let people = 0;

export async function createAccount({ url, serviceRoleKey }: Backend) {
  const email = `person${++people}@example.com`;
  const { auth } = createClient(url, serviceRoleKey, { auth: { persistSession: false } });
  const { data, error } = await auth.admin.createUser({
    email,
    password: PASSWORD,
    email_confirm: true,
  });
  if (error) throw error;
  return { id: data.user.id, email };
}

/** Signs in on a device: the app itself, unless another client is given. */
export async function signIn({ url }: Backend, email: string, device = supabase) {
  const solved = await fetch(`${url}/captcha/token`, { method: 'POST' });
  const { token } = (await solved.json()) as { token: string };
  const { error } = await device.auth.signInWithPassword({
    email,
    password: PASSWORD,
    options: { captchaToken: token },
  });
  if (error) throw error;
}

const AppProviders = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <AuthProvider>{children}</AuthProvider>
  </QueryClientProvider>
);

/** Uses a hook as a screen of the app does, once it is known who is signed in. */
export async function openScreen<Result>(hook: () => Result) {
  const screen = renderHook(hook, { wrapper: AppProviders });
  await act(() => new Promise<void>((resolve) => setTimeout(resolve, 20)));
  return screen;
}
