import type { Page } from '@playwright/test';

import type { Preview } from '../../scripts/preview';

export type Person = { id: string; email: string; password: string };

export const PASSWORD = 'una-clave-segura';

let made = 0;

/** An address that nobody has used. */
export const newEmail = () => `ana.${Date.now().toString(36)}${made++}.${process.pid}@example.com`;

export const newPhone = () => `55${String(Date.now() + made++).slice(-8)}`;

async function askAsAdmin({ backend }: Preview, path: string, body: object) {
  const response = await fetch(`${backend.url}/auth/v1/${path}`, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${backend.serviceRoleKey}`,
      'content-type': 'application/json',
    },
    body: JSON.stringify(body),
  });
  if (!response.ok) throw new Error(await response.text());
  return response.json();
}

async function createAccount<Fields extends object>(
  preview: Preview,
  fields: Fields,
  isConfirmed = true,
) {
  const contact = 'phone' in fields ? 'phone_confirm' : 'email_confirm';
  const user: { id: string } = await askAsAdmin(preview, 'admin/users', {
    ...fields,
    [contact]: isConfirmed,
  });
  return { ...user, ...fields };
}

/** Somebody with a finished account. */
export const createPerson = (preview: Preview): Promise<Person> =>
  createAccount(preview, { email: newEmail(), password: PASSWORD });

/** Somebody who has never opened the confirmation mail. */
export const createUnconfirmedPerson = (preview: Preview): Promise<Person> =>
  createAccount(preview, { email: newEmail(), password: PASSWORD }, false);

/** Somebody who signed up with a phone number, given without its +52. */
export const createPhonePerson = (preview: Preview, phone: string) =>
  createAccount(preview, { phone: `+52${phone}` });

/** Sends the log-in form, whatever comes of it. */
export async function tryLogIn(page: Page, { email, password }: Omit<Person, 'id'>) {
  await page.goto('/login');
  await page.getByTestId('login-identifier').fill(email);
  await page.getByTestId('login-password').fill(password);
  await page.getByTestId('login-submit').click();
}

export async function logIn(page: Page, person: Omit<Person, 'id'>) {
  await tryLogIn(page, person);
  await page.waitForURL('**/profile');
}

/** The codes and links sent to somebody become this much older. */
export const ageMessages = (preview: Preview, to: string, seconds: number) =>
  askAsAdmin(preview, 'stand-in/age', { to, seconds });

type Message = { subject: string; code: string | null; link: string | null };

/** The newest mail or text message to somebody, waiting until there are `count` of them. */
export async function readMessage({ backend }: Preview, to: string, count = 1): Promise<Message> {
  for (let tries = 0; tries < 150; tries++) {
    const response = await fetch(`${backend.inbox}?to=${encodeURIComponent(to)}`);
    const messages = (await response.json()) as Message[];
    if (messages.length >= count) return messages[0]!;
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
  throw new Error(`No message came to ${to}`);
}
