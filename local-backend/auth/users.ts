import type { Transaction } from '../http';
import { invalidRequest } from './errors';

export type User = {
  id: string;
  email: string | null;
  phone: string | null;
  encrypted_password: string | null;
  email_confirmed_at: Date | null;
  phone_confirmed_at: Date | null;
  new_email: string | null;
  phone_change: string | null;
  recovery_sent_at: Date | null;
  last_sign_in_at: Date | null;
  raw_user_meta_data: Record<string, unknown> | null;
  raw_app_meta_data: { provider?: string; providers?: string[] } | null;
  created_at: Date;
  updated_at: Date;
};

type Contact = { email: string } | { phone: string };

/** Addresses in small letters and numbers as bare digits, as the hosted service keeps them. */
export function readContact(body: { email?: unknown; phone?: unknown }): Contact {
  if (typeof body.email === 'string' && body.email) {
    const email = body.email.trim().toLowerCase();
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
      throw invalidRequest('Unable to validate email address: invalid format');
    }
    return { email };
  }
  if (typeof body.phone === 'string' && body.phone) {
    const phone = body.phone.replace(/[+\s]/g, '');
    if (!/^[1-9]\d{7,14}$/.test(phone)) {
      throw invalidRequest('Invalid phone number format (E.164 required)');
    }
    return { phone };
  }
  throw invalidRequest('One of email or phone must be set');
}

export async function findUser(tx: Transaction, contact: Contact): Promise<User | undefined> {
  const { rows } =
    'email' in contact
      ? await tx.query<User>('select * from auth.users where email = $1', [contact.email])
      : await tx.query<User>('select * from auth.users where phone = $1', [contact.phone]);
  return rows[0];
}

export async function getUser(tx: Transaction, id: string): Promise<User | undefined> {
  const { rows } = await tx.query<User>('select * from auth.users where id = $1', [id]);
  return rows[0];
}

type NewUser = {
  contact: Contact;
  metadata?: unknown;
  passwordHash?: string | null;
  isConfirmed?: boolean;
  provider?: string;
};

export async function createUser(
  tx: Transaction,
  { contact, metadata, passwordHash = null, isConfirmed = false, provider }: NewUser,
): Promise<User> {
  const kind = 'email' in contact ? 'email' : 'phone';
  const confirmedAt = isConfirmed ? new Date() : null;
  const firstProvider = provider ?? kind;
  const { rows } = await tx.query<User>(
    `insert into auth.users
       (email, phone, encrypted_password, email_confirmed_at, phone_confirmed_at, raw_user_meta_data, raw_app_meta_data)
     values ($1, $2, $3, $4, $5, $6, $7)
     returning *`,
    [
      'email' in contact ? contact.email : null,
      'phone' in contact ? contact.phone : null,
      passwordHash,
      kind === 'email' ? confirmedAt : null,
      kind === 'phone' ? confirmedAt : null,
      metadata && typeof metadata === 'object' ? metadata : {},
      { provider: firstProvider, providers: [firstProvider] },
    ],
  );
  const user = rows[0]!;
  if (!provider) await saveIdentity(tx, user.id, kind, user.id, { sub: user.id, ...contact });
  return user;
}

/** Writes back the metadata that was read before, as the hosted service does. */
export async function confirmEmail(tx: Transaction, user: User) {
  if (user.email_confirmed_at) return;
  await tx.query('update auth.users set email_confirmed_at = now() where id = $1', [user.id]);
  await tx.query('update auth.users set raw_user_meta_data = $2 where id = $1', [
    user.id,
    { ...user.raw_user_meta_data, email_verified: true },
  ]);
}

export async function saveIdentity(
  tx: Transaction,
  userId: string,
  provider: string,
  providerId: string,
  data: Record<string, unknown>,
) {
  await tx.query(
    `insert into auth.identities (user_id, provider, provider_id, identity_data, last_sign_in_at)
     values ($1, $2, $3, $4, now())
     on conflict (provider, provider_id) do update
     set identity_data = excluded.identity_data, last_sign_in_at = now(), updated_at = now()`,
    [userId, provider, providerId, data],
  );
}

/** The user as the clients see it, without anything secret. */
export async function describeUser(tx: Transaction, user: User) {
  const { rows: identities } = await tx.query<{ id: string; provider_id: string }>(
    'select * from auth.identities where user_id = $1 order by created_at',
    [user.id],
  );
  return {
    id: user.id,
    aud: 'authenticated',
    role: 'authenticated',
    email: user.email ?? '',
    email_confirmed_at: user.email_confirmed_at ?? undefined,
    phone: user.phone ?? '',
    phone_confirmed_at: user.phone_confirmed_at ?? undefined,
    confirmed_at: user.email_confirmed_at ?? user.phone_confirmed_at ?? undefined,
    new_email: user.new_email ?? undefined,
    new_phone: user.phone_change || undefined,
    recovery_sent_at: user.recovery_sent_at ?? undefined,
    last_sign_in_at: user.last_sign_in_at ?? undefined,
    app_metadata: user.raw_app_meta_data ?? {},
    user_metadata: user.raw_user_meta_data ?? {},
    identities: identities.map(({ id, provider_id, ...identity }) => ({
      ...identity,
      identity_id: id,
      id: provider_id,
    })),
    created_at: user.created_at,
    updated_at: user.updated_at,
    is_anonymous: false,
  };
}
