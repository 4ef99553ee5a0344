import { json } from '../http';
import { announceNewPassword, claimSend, dropCodes, sendMail, sendTextCode } from './codes';
import { AuthError, emailTaken, invalidRequest, phoneTaken } from './errors';
import { checkNewPassword, hashPassword, isPassword } from './passwords';
import type { AuthRequest } from './request';
import { optionalText } from './request';
import { endOtherSessions, readCaller } from './sessions';
import type { Transaction } from '../http';
import type { User } from './users';
import { describeUser, findUser, getUser, readContact } from './users';

export async function readUser({ request, backend }: AuthRequest): Promise<Response> {
  const user = await backend.db.transaction(async (tx) => {
    const caller = await readCaller(request, backend, tx);
    return describeUser(tx, caller.user);
  });
  return json(user);
}

/** Changes password and metadata at once; a new address or number counts after its confirmation. */
export async function updateUser(call: AuthRequest): Promise<Response> {
  const { request, backend, body } = call;
  const { user, sessionId } = await backend.db.transaction((tx) =>
    readCaller(request, backend, tx),
  );
  const passwordHash = await readNewPassword(body.password, user);
  const updated = await backend.db.transaction(async (tx) => {
    if (passwordHash) {
      await dropCodes(tx, user.id);
      await tx.query(
        `update auth.users
         set encrypted_password = $2, confirmation_sent_at = null, recovery_sent_at = null, updated_at = now()
         where id = $1`,
        [user.id, passwordHash],
      );
      await endOtherSessions(tx, user.id, sessionId);
      await announceNewPassword(tx, user);
    }
    if (body.data && typeof body.data === 'object') {
      await tx.query(
        `update auth.users
         set raw_user_meta_data = jsonb_strip_nulls(coalesce(raw_user_meta_data, '{}') || $2::jsonb),
             updated_at = now()
         where id = $1`,
        [user.id, body.data],
      );
    }
    if (body.email) await requestNewEmail(tx, call, user);
    if (body.phone) await requestNewPhone(tx, call, user);
    return describeUser(tx, (await getUser(tx, user.id))!);
  });
  return json(updated);
}

async function readNewPassword(password: unknown, user: User): Promise<string | null> {
  if (password === undefined || password === null) return null;
  if (typeof password !== 'string') throw invalidRequest('The password must be a text');
  checkNewPassword(password);
  if (user.encrypted_password && (await isPassword(password, user.encrypted_password))) {
    throw new AuthError(
      422,
      'same_password',
      'New password should be different from the old password.',
    );
  }
  return hashPassword(password);
}

/** The present and the new address both have to confirm. */
async function requestNewEmail(tx: Transaction, call: AuthRequest, user: User) {
  const { backend, body, url } = call;
  const contact = readContact({ email: body.email });
  if (!('email' in contact) || contact.email === user.email) return;
  if (await findUser(tx, contact)) throw emailTaken();
  await claimSend(tx, 'email', user.id, 'email_change');
  await tx.query('update auth.users set new_email = $2, updated_at = now() where id = $1', [
    user.id,
    contact.email,
  ]);
  const options = {
    user: { ...user, new_email: contact.email },
    origin: url.origin,
    redirectTo: url.searchParams.get('redirect_to') ?? '',
    codeChallenge: optionalText(body.code_challenge),
  };
  if (user.email) {
    await sendMail(tx, backend, { ...options, purpose: 'email_change_current', to: user.email });
  }
  await sendMail(tx, backend, { ...options, purpose: 'email_change_new', to: contact.email });
}

async function requestNewPhone(tx: Transaction, { backend, body }: AuthRequest, user: User) {
  const contact = readContact({ phone: body.phone });
  if (!('phone' in contact) || contact.phone === user.phone) return;
  if (await findUser(tx, contact)) throw phoneTaken();
  await claimSend(tx, 'sms', user.id, 'phone_change');
  await tx.query('update auth.users set phone_change = $2, updated_at = now() where id = $1', [
    user.id,
    contact.phone,
  ]);
  await sendTextCode(tx, backend, user, 'phone_change', contact.phone);
}

export async function signOut({ request, url, backend }: AuthRequest): Promise<Response> {
  const scope = url.searchParams.get('scope') ?? 'global';
  if (!['global', 'others', 'local'].includes(scope)) {
    throw invalidRequest(`Unsupported logout scope "${scope}"`);
  }
  await backend.db.transaction(async (tx) => {
    const { user, sessionId } = await readCaller(request, backend, tx);
    if (scope !== 'local') await endOtherSessions(tx, user.id, sessionId);
    if (scope !== 'others') await tx.query('delete from auth.sessions where id = $1', [sessionId]);
  });
  return new Response(null, { status: 204 });
}
