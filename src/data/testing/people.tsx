import { createClient } from '@supabase/supabase-js';
import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, configure, renderHook, waitFor } from '@testing-library/react-native';
import { useEffect, type ReactNode } from 'react';

import { supabase } from '@/data/backend';
import { queryClient } from '@/data/query-client';
import { AuthProvider, useAuth } from '@/data/session';

import { patience } from '../../../scripts/machine';

notifyManager.setNotifyFunction((notify) => act(notify));
configure({ asyncUtilTimeout: patience(30_000) });

type Backend = { url: string; serviceRoleKey: string };

export const PASSWORD = 'a long password';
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

/** Somebody new, signed in in the app. */
export async function signInAsNewPerson(backend: Backend) {
  const person = await createAccount(backend);
  await act(() => signIn(backend, person.email));
  return person;
}

/** Uses a hook as a screen of the app does, once it is known who is signed in. */
export async function openScreen<Result, Props>(hook: (props: Props) => Result, props?: Props) {
  const onSessionKnown = jest.fn();
  function SessionWatch() {
    const { isLoading } = useAuth();
    useEffect(() => void (isLoading || onSessionKnown()), [isLoading]);
    return null;
  }
  const AppProviders = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>
      <AuthProvider>
        {children}
        <SessionWatch />
      </AuthProvider>
    </QueryClientProvider>
  );
  const screen = renderHook(hook, { wrapper: AppProviders, initialProps: props });
  await waitFor(() => expect(onSessionKnown).toHaveBeenCalled(), { interval: 5 });
  return screen;
}

/** Runs what a press starts, and answers its result or what it failed with. */
export async function press(action: () => Promise<unknown>): Promise<unknown> {
  let outcome: unknown;
  await act(async () => {
    outcome = await action().catch((error: unknown) => error);
  });
  return outcome;
}
