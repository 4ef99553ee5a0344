import type { Page } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

export type Person = { id: string; email: string; password: string };

let made = 0;

/** An address that nobody has used. */
export const newEmail = () => `ana.${Date.now().toString(36)}${made++}.${process.pid}@example.com`;

export const newPhone = () => `55${String(Date.now() + made++).slice(-8)}`;

async function createAccount<Fields extends object>({ backend }: Preview, fields: Fields) {
  const response = await fetch(`${backend.url}/auth/v1/admin/users`, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${backend.serviceRoleKey}`,
      'content-type': 'application/json',
    },
    body: JSON.stringify({ ...fields, email_confirm: true, phone_confirm: true }),
  });
  if (!response.ok) throw new Error(await response.text());
  return { ...((await response.json()) as { id: string }), ...fields };
}

/** Somebody with a finished account. */
export const createPerson = (preview: Preview): Promise<Person> =>
  createAccount(preview, { email: newEmail(), password: 'una-clave-segura' });

/** Somebody who signed up with a phone number, given without its +52. */
export const createPhonePerson = (preview: Preview, phone: string) =>
  createAccount(preview, { phone: `+52${phone}` });

export async function logIn(page: Page, { email, password }: Omit<Person, 'id'>) {
  await page.goto('/login');
  await page.getByTestId('login-identifier').fill(email);
  await page.getByTestId('login-password').fill(password);
  await page.getByTestId('login-submit').click();
  await page.waitForURL('**/profile');
}

type Message = { subject: string; code: string | null; link: string | null };

/** The newest mail or text message to somebody, waiting until there are `count` of them. */
export async function readMessage({ backend }: Preview, to: string, count = 1): Promise<Message> {
  for (let tries = 0; tries < 50; tries++) {
    const response = await fetch(`${backend.inbox}?to=${encodeURIComponent(to)}`);
    const messages = (await response.json()) as Message[];
    if (messages.length >= count) return messages[0]!;
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
  throw new Error(`No message came to ${to}`);
}
