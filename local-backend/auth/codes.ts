/*
 * Creates, sends and redeems the one-time codes and links that confirm an email address or phone
 * number. A send stores hashes of the code and link token in auth.one_time_codes, then passes the
 * readable text to sendMessage in the same transaction. Redeeming hashes what came back and
 * deletes the matching row, which yields the user and purpose. claimSend keeps its own table of
 * send times and is not called by the senders here, so a caller has to claim before sending.
 */
import { createHash, createHmac, randomBytes, randomInt } from 'node:crypto';

import type { Backend, Transaction } from '../http';
import { sendMessage } from '../inbox/send';
import { authConfig } from './config';
import { AuthError, expiredCode } from './errors';
import type { User } from './users';

export type Purpose =
  | 'signup'
  | 'magiclink'
  | 'recovery'
  | 'email_change_current'
  | 'email_change_new'
  | 'sms'
  | 'phone_change';

/**
 * Needs nothing but the token, because redeemLink has no address to go by when it searches for the
 * row.
 */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');

/**
 * The recipient is part of the hash, so the same digits sent to two addresses give different
 * hashes. Redeeming must pass sentTo exactly as it was saved: a phone number goes without the plus
 * sign that sendTextCode adds for the message.
 */
const hashCode = (backend: Backend, sentTo: string, code: string) =>
  createHmac('sha256', backend.jwtSecret).update(`${sentTo} ${code}`).digest('hex');

/**
 * The upper bound of randomInt is exclusive. With a length of 6 it draws 0 to 999999, and padding
 * turns 42 into 000042.
 */
const newCode = () =>
  String(randomInt(10 ** authConfig.codeLength)).padStart(authConfig.codeLength, '0');

/** Refuses a second message within the send interval. */
export async function claimSend(
  tx: Transaction,
  channel: 'email' | 'sms',
  to: string,
  purpose: string,
) {
  const interval =
    channel === 'email' ? authConfig.emailIntervalSeconds : authConfig.phoneIntervalSeconds;
  // With an interval of 60 and a message sent 12.3 seconds ago, this gives -12.3 + 60 = 47.7,
  // rounded up to 48. It uses clock_timestamp() because now() stands still at the start of the
  // transaction.
  const { rows } = await tx.query<{ wait: number }>(
    `select ceil(extract(epoch from sent_at - clock_timestamp()) + $3)::int as wait
     from auth.last_sent where sent_to = $1 and purpose = $2`,
    [to, purpose, interval],
  );
  // Nothing sent yet for this recipient and purpose means no row, hence no wait.
  const wait = rows[0]?.wait ?? 0;
  if (wait > 0) {
    throw new AuthError(
      429,
      `over_${channel}_send_rate_limit`,
      `For security purposes, you can only request this after ${wait} seconds.`,
    );
  }
  // The claim belongs to the caller's transaction, so a rollback also undoes it and the next
  // attempt need not wait.
  await tx.query(
    `insert into auth.last_sent (sent_to, purpose, sent_at) values ($1, $2, clock_timestamp())
     on conflict (sent_to, purpose) do update set sent_at = excluded.sent_at`,
    [to, purpose],
  );
}

type PendingCode = {
  user: User;
  purpose: Purpose;
  sentTo: string;
  code?: string;
  linkToken?: string;
  codeChallenge?: string | null;
};

/** Where the hosted service notes when it last sent a code. */
const sentAtColumns: Partial<Record<Purpose, string>> = {
  signup: 'confirmation_sent_at',
  sms: 'confirmation_sent_at',
  magiclink: 'recovery_sent_at',
  recovery: 'recovery_sent_at',
};

/**
 * A user has one row per purpose. A new send overwrites it and restarts its age, so the earlier
 * code and link stop working at once.
 */
async function saveCode(tx: Transaction, backend: Backend, pending: PendingCode) {
  const { user, purpose, sentTo, code, linkToken, codeChallenge = null } = pending;
  await tx.query(
    `insert into auth.one_time_codes (user_id, purpose, sent_to, code_hash, link_hash, code_challenge)
     values ($1, $2, $3, $4, $5, $6)
     on conflict (user_id, purpose) do update
     set sent_to = excluded.sent_to, code_hash = excluded.code_hash, link_hash = excluded.link_hash,
         code_challenge = excluded.code_challenge, created_at = now()`,
    [
      user.id,
      purpose,
      sentTo,
      code ? hashCode(backend, sentTo, code) : null,
      linkToken ? hashToken(linkToken) : null,
      codeChallenge,
    ],
  );
  // A column name can't be a query parameter, so it is put into the SQL text; it comes from the
  // fixed table above, never from a request. Purposes without an entry, such as phone_change,
  // update nothing.
  const column = sentAtColumns[purpose];
  if (column) await tx.query(`update auth.users set ${column} = now() where id = $1`, [user.id]);
}

export async function sendTextCode(
  tx: Transaction,
  backend: Backend,
  user: User,
  purpose: 'sms' | 'phone_change',
  phone: string,
) {
  const code = newCode();
  await saveCode(tx, backend, { user, purpose, sentTo: phone, code });
  const text = authConfig.textMessage.replace('{{ .Code }}', code);
  await sendMessage(tx, { to: `+${phone}`, subject: 'Mensaje de texto', text, code });
}

type MailOptions = {
  user: User;
  purpose: Exclude<Purpose, 'sms' | 'phone_change'>;
  to: string;
  /** The address that the app reaches this backend by; the link leads through it. */
  origin: string;
  redirectTo: string;
  codeChallenge: string | null;
};

// The hosted service knows many more.
const MISTYPED_DOMAIN = /@(gamil|gmial|hotmial)\.com$/;

export async function sendMail(tx: Transaction, backend: Backend, mail: MailOptions) {
  const { user, purpose, to, codeChallenge } = mail;
  if (MISTYPED_DOMAIN.test(to)) {
    throw new AuthError(400, 'email_address_invalid', `Email address "${to}" is invalid`);
  }
  // Both email change purposes share one template and one link type. The stored row keeps the
  // exact purpose, so redeeming can still tell the current address from the new one.
  const type = purpose.startsWith('email_change') ? 'email_change' : purpose;
  const template = authConfig.mails[type as keyof typeof authConfig.mails];
  // A template that shows no code gets none: code_hash stays null, and only the link can redeem
  // the row.
  const code = template.html.includes('{{ .Token }}') ? newCode() : undefined;
  const linkToken = randomBytes(24).toString('base64url');
  await saveCode(tx, backend, { user, purpose, sentTo: to, code, linkToken, codeChallenge });

  const query = new URLSearchParams({ token: linkToken, type, redirect_to: mail.redirectTo });
  const link = `${mail.origin}/auth/v1/verify?${query}`;
  const text = write(template.html, user, code);
  await sendMessage(tx, { to, subject: template.subject, text, code, link });
}

/** A template's text, as somebody reads it. */
const write = (html: string, user: User, code = '') =>
  html
    .replaceAll('{{ .Token }}', code)
    .replaceAll('{{ .Email }}', user.email ?? '')
    .replaceAll('{{ .NewEmail }}', user.new_email ?? '')
    .replace(/\s+/g, ' ')
    .replace(/<\/(?:p|h2)>/g, '\n')
    .replace(/<[^>]+>/g, '')
    .replace(/ *\n */g, '\n')
    .trim();

/**
 * An account without an email address, such as one that has only a phone number, gets no notice.
 */
export async function announceNewPassword(tx: Transaction, user: User) {
  const { subject, html } = authConfig.mails.password_changed;
  if (user.email) await sendMessage(tx, { to: user.email, subject, text: write(html, user) });
}

/** Like the hosted service: a new password, or one code that has served, ends all that are on their way. */
export const dropCodes = (tx: Transaction, userId: string) =>
  tx.query('delete from auth.one_time_codes where user_id = $1', [userId]);

export type RedeemedCode = {
  user_id: string;
  purpose: Purpose;
  code_challenge: string | null;
  created_at: Date;
};

/** Takes a typed code out of the pending ones; it serves once. */
export async function redeemCode(
  tx: Transaction,
  backend: Backend,
  purposes: Purpose[],
  sentTo: string,
  code: string,
): Promise<RedeemedCode> {
  // Matching and deleting in one statement lets just one of two simultaneous requests get the row.
  // A row past its lifetime doesn't match and stays until it is replaced or dropped. The @ in
  // sentTo decides whether the email or the phone lifetime applies.
  const { rows } = await tx.query<RedeemedCode>(
    `delete from auth.one_time_codes
     where sent_to = $1 and code_hash = $2 and purpose = any($3)
       -- Like the hosted service, this looks with one of the accounts that want the number.
       and (purpose <> 'phone_change'
            or user_id = (select id from auth.users where phone_change = $1 order by created_at limit 1))
       and created_at > now() - make_interval(secs => $4)
     returning user_id, purpose, code_challenge, created_at`,
    [
      sentTo,
      hashCode(backend, sentTo, code),
      purposes,
      sentTo.includes('@') ? authConfig.emailCodeSeconds : authConfig.phoneCodeSeconds,
    ],
  );
  // A wrong, used or expired code ends in the same error, so the answer doesn't tell which it was.
  if (!rows[0]) throw expiredCode();
  return rows[0];
}

/**
 * Searches by the token's hash alone, whatever the purpose, so the caller must act on the purpose
 * returned. The code from the same mail sits in the same row and goes with it.
 */
export async function redeemLink(tx: Transaction, token: string): Promise<RedeemedCode> {
  const { rows } = await tx.query<RedeemedCode>(
    `delete from auth.one_time_codes
     where link_hash = $1 and created_at > now() - make_interval(secs => $2)
     returning user_id, purpose, code_challenge, created_at`,
    [hashToken(token), authConfig.emailCodeSeconds],
  );
  if (!rows[0]) throw expiredCode();
  return rows[0];
}
