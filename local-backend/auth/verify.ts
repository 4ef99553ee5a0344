import type { Transaction } from '../http';
import { json, lookUp, notSupported } from '../http';
import type { Purpose, RedeemedCode } from './codes';
import { dropCodes, redeemCode, redeemLink } from './codes';
import { AuthError, emailTaken, invalidRequest, phoneTaken } from './errors';
import type { AuthRequest } from './request';
import { redirect, redirectTarget } from './request';
import { createExchangeCode, startSession } from './sessions';
import { confirmEmail, findUser, getUser, readContact, saveIdentity } from './users';

const purposesOfType: Record<string, Purpose[]> = {
  email: ['signup', 'magiclink'],
  sms: ['sms'],
  phone_change: ['phone_change'],
};

/** A typed code becomes a session. */
export async function verifyCode({ backend, body }: AuthRequest): Promise<Response> {
  const purposes = lookUp(purposesOfType, String(body.type));
  if (!purposes || body.token_hash) return notSupported(`verification of ${String(body.type)}`);
  const contact = readContact(body);
  const sentTo = 'email' in contact ? contact.email : contact.phone;
  if (typeof body.token !== 'string') throw invalidRequest('Verify requires a token');
  const code = body.token;
  const session = await backend.db.transaction(async (tx) => {
    const redeemed = await redeemCode(tx, backend, purposes, sentTo, code);
    await confirm(tx, redeemed);
    return startSession(tx, backend, redeemed.user_id, 'otp');
  });
  return json(session);
}

/** An opened link leads back to the app with a code to exchange, or with the reason why not. */
export async function openLink(call: AuthRequest): Promise<Response> {
  const { url, backend } = call;
  const target = redirectTarget(call, url.searchParams.get('redirect_to'));
  try {
    const parameters = await backend.db.transaction(async (tx): Promise<Record<string, string>> => {
      const redeemed = await redeemLink(tx, url.searchParams.get('token') ?? '');
      const isDone = await confirm(tx, redeemed);
      if (!isDone) {
        const message =
          'Confirmation link accepted. Please proceed to confirm link sent to the other email';
        return { message };
      }
      if (!redeemed.code_challenge) {
        throw new AuthError(501, 'not_supported', 'Links without PKCE are not supported');
      }
      const method = redeemed.purpose === 'recovery' ? 'recovery' : 'magiclink';
      const { user_id: userId, code_challenge: challenge, created_at: requestedAt } = redeemed;
      return { code: await createExchangeCode(tx, userId, method, challenge, requestedAt) };
    });
    return redirect(target, parameters);
  } catch (error) {
    if (!(error instanceof AuthError)) throw error;
    return redirect(target, {
      error: 'access_denied',
      error_code: error.code,
      error_description:
        error.code === 'otp_expired' ? 'Email link is invalid or has expired' : error.message,
    });
  }
}

/** Does what the code was for. False: another address still has to confirm. */
async function confirm(tx: Transaction, { user_id: id, purpose }: RedeemedCode): Promise<boolean> {
  if (purpose.startsWith('email_change')) {
    const { rows } = await tx.query(
      `select 1 from auth.one_time_codes where user_id = $1 and purpose like 'email_change_%'`,
      [id],
    );
    if (rows.length > 0) return false;
  }
  await dropCodes(tx, id);
  switch (purpose) {
    case 'signup':
    case 'magiclink':
    case 'recovery':
      await confirmEmail(tx, (await getUser(tx, id))!);
      return true;
    case 'sms':
      await tx.query(
        'update auth.users set phone_confirmed_at = coalesce(phone_confirmed_at, now()) where id = $1',
        [id],
      );
      return true;
    case 'phone_change':
      await confirmNewPhone(tx, id);
      return true;
    case 'email_change_current':
    case 'email_change_new':
      await confirmNewEmail(tx, id);
      return true;
  }
}

async function confirmNewPhone(tx: Transaction, id: string) {
  const phone = (await getUser(tx, id))?.phone_change;
  if (!phone || (await findUser(tx, { phone }))) throw phoneTaken();
  await tx.query(
    `update auth.users
     set phone = phone_change, phone_change = '', phone_confirmed_at = now(), updated_at = now()
     where id = $1`,
    [id],
  );
  await saveIdentity(tx, id, 'phone', id, { sub: id, phone });
}

async function confirmNewEmail(tx: Transaction, id: string) {
  const email = (await getUser(tx, id))?.new_email;
  if (!email || (await findUser(tx, { email }))) throw emailTaken();
  await tx.query(
    `update auth.users
     set email = new_email, new_email = null, email_confirmed_at = now(), updated_at = now()
     where id = $1`,
    [id],
  );
  await saveIdentity(tx, id, 'email', id, { sub: id, email });
}
