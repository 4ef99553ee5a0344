import type { Transaction } from '../http';
import { json, notSupported } from '../http';
import { checkCaptcha } from './captcha';
import { claimSend, sendMail, sendTextCode } from './codes';
import { AuthError, invalidRequest } from './errors';
import { checkNewPassword, hashPassword } from './passwords';
import type { AuthRequest } from './request';
import { optionalText } from './request';
import type { User } from './users';
import { createUser, describeUser, findUser, readContact } from './users';

const mailOptions = ({ url, body }: AuthRequest) => ({
  origin: url.origin,
  redirectTo: url.searchParams.get('redirect_to') ?? '',
  codeChallenge: optionalText(body.code_challenge),
});

/** Sends a one-time code; the account is made now unless the caller says otherwise. */
export async function requestCode(call: AuthRequest): Promise<Response> {
  const { request, backend, body } = call;
  checkCaptcha(request, backend, body);
  const contact = readContact(body);
  await backend.db.transaction(async (tx) => {
    const known = await findUser(tx, contact);
    if (!known && body.create_user === false) {
      throw new AuthError(422, 'otp_disabled', 'Signups not allowed for otp');
    }
    await sendCode(tx, call, known ?? (await createUser(tx, { contact, metadata: body.data })));
  });
  return json({});
}

async function sendCode(tx: Transaction, call: AuthRequest, user: User) {
  const { backend, body } = call;
  const contact = readContact(body);
  if ('phone' in contact) {
    await claimSend(tx, 'sms', contact.phone, 'sms');
    await sendTextCode(tx, backend, user, 'sms', contact.phone);
  } else {
    const purpose = user.email_confirmed_at ? 'magiclink' : 'signup';
    await claimSend(tx, 'email', contact.email, purpose);
    await sendMail(tx, backend, { user, purpose, to: contact.email, ...mailOptions(call) });
  }
}

/** An account with a password, which goes when the address or number is confirmed. */
export async function signUp(call: AuthRequest): Promise<Response> {
  const { request, backend, body } = call;
  checkCaptcha(request, backend, body);
  const contact = readContact(body);
  if (typeof body.password !== 'string') throw invalidRequest('Signup requires a valid password');
  checkNewPassword(body.password);
  const passwordHash = await hashPassword(body.password);
  const user = await backend.db.transaction(async (tx) => {
    const known = await findUser(tx, contact);
    if (known?.email_confirmed_at || known?.phone_confirmed_at) {
      throw new AuthError(422, 'user_already_exists', 'User already registered');
    }
    const created = known ?? (await createUser(tx, { contact, metadata: body.data, passwordHash }));
    await sendCode(tx, call, created);
    return describeUser(tx, created);
  });
  return json(user);
}

/** Sends the confirmation again; the answer doesn't tell whether anybody waits for it. */
export async function resendConfirmation(call: AuthRequest): Promise<Response> {
  const { request, backend, body } = call;
  checkCaptcha(request, backend, body);
  if (body.type !== 'signup') return notSupported(`resend of type ${String(body.type)}`);
  const contact = readContact(body);
  if ('phone' in contact) return notSupported('resend to a phone');
  await backend.db.transaction(async (tx) => {
    const user = await findUser(tx, contact);
    if (!user || user.email_confirmed_at) return;
    await claimSend(tx, 'email', contact.email, 'signup');
    await sendMail(tx, backend, {
      user,
      purpose: 'signup',
      to: contact.email,
      ...mailOptions(call),
    });
  });
  return json({});
}

/** Sends a link for a new password; an unknown address gets the same answer. */
export async function requestRecovery(call: AuthRequest): Promise<Response> {
  const { request, backend, body } = call;
  checkCaptcha(request, backend, body);
  const contact = readContact({ email: body.email });
  if (!('email' in contact)) throw invalidRequest('Password recovery requires an email');
  await backend.db.transaction(async (tx) => {
    const user = await findUser(tx, contact);
    if (!user) return;
    await claimSend(tx, 'email', contact.email, 'recovery');
    await sendMail(tx, backend, {
      user,
      purpose: 'recovery',
      to: contact.email,
      ...mailOptions(call),
    });
  });
  return json({});
}
