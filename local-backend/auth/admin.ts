import { hasServiceKey, json } from '../http';
import { AuthError, emailTaken, phoneTaken } from './errors';
import { hashPassword } from './passwords';
import type { AuthRequest } from './request';
import { createUser, describeUser, findUser, readContact } from './users';

function requireServiceKey({ request, backend }: AuthRequest) {
  if (!hasServiceKey(request, backend)) throw new AuthError(403, 'not_admin', 'User not allowed');
}

/** Makes an account without any message, for tests and demo data. */
export async function createUserAsAdmin(call: AuthRequest): Promise<Response> {
  requireServiceKey(call);
  const { backend, body } = call;
  const contact = readContact(body);
  const passwordHash = typeof body.password === 'string' ? await hashPassword(body.password) : null;
  const user = await backend.db.transaction(async (tx) => {
    if (await findUser(tx, contact)) throw 'email' in contact ? emailTaken() : phoneTaken();
    const isConfirmed = body.email_confirm === true || body.phone_confirm === true;
    const metadata = body.user_metadata;
    return describeUser(tx, await createUser(tx, { contact, metadata, passwordHash, isConfirmed }));
  });
  return json(user);
}

/** POST {to, seconds}: makes what was sent to an address that much older, for tests of expiry. */
export async function ageMessages(call: AuthRequest): Promise<Response> {
  requireServiceKey(call);
  const values = [String(call.body.to).replace(/^\+/, ''), Number(call.body.seconds)];
  await call.backend.db.transaction(async (tx) => {
    await tx.query(
      `update auth.one_time_codes set created_at = created_at - make_interval(secs => $2)
       where sent_to = $1`,
      values,
    );
    await tx.query(
      'update auth.last_sent set sent_at = sent_at - make_interval(secs => $2) where sent_to = $1',
      values,
    );
  });
  return json({});
}

export async function deleteUser(call: AuthRequest, id: string): Promise<Response> {
  requireServiceKey(call);
  const { affectedRows } = await call.backend.db.query('delete from auth.users where id = $1', [
    id,
  ]);
  if (!affectedRows) throw new AuthError(404, 'user_not_found', 'User not found');
  return json({});
}
