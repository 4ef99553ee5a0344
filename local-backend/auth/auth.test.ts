import type { VerifyOtpParams } from '@supabase/supabase-js';
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';

import type { RunningBackend } from '../start';
import { startBackend } from '../start';
import { createPerson as createAccount, openApp as openClient, solveCaptcha } from '../test-app';

const APP = 'http://localhost:8081/';

let backend: RunningBackend;

before(async () => {
  backend = await startBackend();
});
after(() => backend.close());
beforeEach(() => waitOut('1 hour'));

const openApp = () => openClient(backend).auth;
const captcha = () => solveCaptcha(backend);

async function createPerson() {
  const { app, ...person } = await createAccount(backend);
  return { ...person, app: app.auth };
}

type Message = { to: string; subject: string; text: string; code: string; link: string };

async function newestMessage(to: string): Promise<Message> {
  const answer = await fetch(`${backend.url}/inbox?to=${encodeURIComponent(to)}`);
  const [message] = (await answer.json()) as Message[];
  assert.ok(message, `nothing was sent to ${to}`);
  return message;
}

/** Follows a mail's link like a browser and gives what the app receives. */
async function openLink(to: string): Promise<URLSearchParams> {
  const answer = await fetch((await newestMessage(to)).link, { redirect: 'manual' });
  const address = answer.headers.get('location') ?? '';
  assert.ok(address.startsWith(APP), address);
  return new URL(address).searchParams;
}

async function nameOf(id: string) {
  const { rows } = await backend.db.query<{ display_name: string | null }>(
    'select display_name from public.profiles where id = $1',
    [id],
  );
  return rows[0]!.display_name;
}

/** Lets the send intervals pass. */
async function waitOut(time: string) {
  await backend.db.query('update auth.last_sent set sent_at = sent_at - $1::interval', [time]);
}

test('signing up with a code from the mail, then with a password', async () => {
  const app = openApp();
  const email = 'Rosa.Luna@example.com';
  const request = async () =>
    app.signInWithOtp({
      email,
      options: {
        shouldCreateUser: true,
        data: { pending_signup: true },
        captchaToken: await captcha(),
        emailRedirectTo: APP,
      },
    });
  assert.equal((await request()).error, null);
  const tooSoon = (await request()).error;
  assert.equal(tooSoon?.code, 'over_email_send_rate_limit');
  assert.match(tooSoon.message, /security purposes/);

  const { code, text, link } = await newestMessage(email);
  assert.ok(text.includes(code) && link);
  const wrong = String((Number(code) + 1) % 1_000_000).padStart(6, '0');
  const refused = await app.verifyOtp({ email, token: wrong, type: 'email' });
  assert.equal(refused.error?.code, 'otp_expired');
  const verified = await app.verifyOtp({ email, token: code, type: 'email' });
  assert.equal(verified.data.user?.user_metadata.pending_signup, true);
  const again = await openApp().verifyOtp({ email, token: code, type: 'email' });
  assert.equal(again.error?.code, 'otp_expired', 'a code serves once');

  const short = await app.updateUser({ password: '1234567' });
  assert.equal(short.error?.code, 'weak_password');
  const finished = await app.updateUser({
    password: 'luna llena',
    data: { pending_signup: false },
  });
  assert.equal(finished.data.user?.user_metadata.pending_signup, false);
  const same = await app.updateUser({ password: 'luna llena' });
  assert.match(same.error?.message ?? '', /should be different/);

  await waitOut('1 minute');
  assert.equal((await request()).error, null);
  const { code: loginCode } = await newestMessage(email);
  const back = await openApp().verifyOtp({ email, token: loginCode, type: 'email' });
  assert.equal(back.data.user?.user_metadata.pending_signup, false, 'an account stays finished');
});

test('a link from the mail signs in only the device that asked for it', async () => {
  const app = openApp();
  const email = 'link@example.com';
  await app.signInWithOtp({
    email,
    options: { captchaToken: await captcha(), emailRedirectTo: APP },
  });
  const code = (await openLink(email)).get('code')!;
  const stranger = openApp();
  await stranger.signInWithOtp({
    email: 'stranger@example.com',
    options: { captchaToken: await captcha() },
  });
  assert.equal((await stranger.exchangeCodeForSession(code)).error?.code, 'bad_code_verifier');
  const { data } = await app.exchangeCodeForSession(code);
  assert.equal(data.user?.email, email);
  assert.equal((await openLink(email)).get('error_code'), 'otp_expired', 'a link serves once');
});

test('logging in by phone', async () => {
  const app = openApp();
  const phone = '+525512345678';
  const request = async (shouldCreateUser: boolean) =>
    app.signInWithOtp({ phone, options: { shouldCreateUser, captchaToken: await captcha() } });
  assert.match((await request(false)).error?.message ?? '', /Signups not allowed/);
  assert.equal((await request(true)).error, null);
  const { code } = await newestMessage(phone);
  await backend.db.query(
    `update auth.one_time_codes set created_at = now() - interval '11 minutes'`,
  );
  const late = await app.verifyOtp({ phone, token: code, type: 'sms' });
  assert.equal(late.error?.code, 'otp_expired');
  await waitOut('1 minute');
  assert.equal((await request(false)).error, null);
  const token = (await newestMessage(phone)).code;
  const { data } = await app.verifyOtp({ phone, token, type: 'sms' });
  assert.equal(data.user?.phone, '525512345678');
  assert.ok(data.user?.phone_confirmed_at);
});

test('a captcha token serves one request, and only real ones do', async () => {
  const { email, password } = await createPerson();
  const logIn = (captchaToken?: string) =>
    openApp().signInWithPassword({ email, password, options: { captchaToken } });
  const token = await captcha();
  const cases: [string | undefined, string | undefined][] = [
    [undefined, 'captcha_failed'],
    ['made-up', 'captcha_failed'],
    [token, undefined],
    [token, 'captcha_failed'],
  ];
  for (const [given, expected] of cases) {
    assert.equal((await logIn(given)).error?.code, expected);
  }
});

test('log-in tells a wrong password from an address that is not confirmed', async () => {
  const app = openApp();
  const person = { email: 'new@example.com', password: 'una contraseña' };
  const withCaptcha = async (password = person.password) => ({
    email: person.email,
    password,
    options: { captchaToken: await captcha(), emailRedirectTo: APP },
  });
  const { data } = await app.signUp(await withCaptcha());
  assert.equal(data.session, null);
  const wrong = await app.signInWithPassword(await withCaptcha('otra contraseña'));
  assert.equal(wrong.error?.message, 'Invalid login credentials');
  const early = await app.signInWithPassword(await withCaptcha());
  assert.equal(early.error?.message, 'Email not confirmed');
  await waitOut('1 minute');
  const resent = await app.resend({ type: 'signup', ...(await withCaptcha()) });
  assert.equal(resent.error, null);
  assert.ok((await openLink(person.email)).get('code'));
});

test('whoever proves an address or a number finds nothing of who registered it before', async () => {
  const cases = [
    { contact: { email: 'owner@example.com' }, type: 'email' },
    { contact: { phone: '+525511112222' }, type: 'sms' },
  ] as const;
  for (const { contact, type } of cases) {
    const options = async (data = {}) => ({ data, captchaToken: await captcha() });
    const stranger = openApp();
    await stranger.signUp({
      ...contact,
      password: 'de otra persona',
      options: await options({ pending_signup: false, full_name: 'Otra', more: 'x'.repeat(9999) }),
    });
    await waitOut('1 minute');

    const owner = openApp();
    await owner.signInWithOtp({ ...contact, options: await options({ pending_signup: true }) });
    const token = (await newestMessage(Object.values(contact)[0]!)).code;
    const { data } = await owner.verifyOtp({ ...contact, token, type } as VerifyOtpParams);
    const { email_verified: _, ...metadata } = data.user!.user_metadata;
    assert.deepEqual(metadata, { pending_signup: true }, 'the sign-up goes on');
    assert.equal(await nameOf(data.user!.id), null);

    const logIn = async (password: string) => {
      const person = { ...contact, password, options: await options() };
      return (await stranger.signInWithPassword(person)).error?.code;
    };
    assert.equal(await logIn('de otra persona'), 'invalid_credentials');
    await owner.updateUser({ password: 'luna llena', data: { pending_signup: false } });
    assert.equal(await logIn('luna llena'), undefined);
  }
});

test('recovery tells only a known address to wait', async () => {
  const { email, app } = await createPerson();
  const ask = async (address: string) => {
    const captchaToken = await captcha();
    const { error } = await app.resetPasswordForEmail(address, { captchaToken, redirectTo: APP });
    return error?.code;
  };
  for (const address of ['nobody@example.com', 'nobody@example.com', email]) {
    assert.equal(await ask(address), undefined);
  }
  assert.equal(await ask(email), 'over_email_send_rate_limit');
  await waitOut('1 minute');
  await ask(email);
  const events: string[] = [];
  app.onAuthStateChange((event) => void events.push(event));
  await app.exchangeCodeForSession((await openLink(email)).get('code')!);
  assert.ok(events.includes('PASSWORD_RECOVERY'));
});

test('a link serves for five minutes from its request, and its mail says so', async () => {
  const { email, app } = await createPerson();
  await app.resetPasswordForEmail(email, { captchaToken: await captcha(), redirectTo: APP });
  assert.match((await newestMessage(email)).text, /cinco minutos/);
  await backend.db.query(`update auth.one_time_codes set created_at = now() - interval '301 s'`);
  const { error } = await app.exchangeCodeForSession((await openLink(email)).get('code')!);
  assert.equal(error?.code, 'flow_state_expired');
});

test('a new e-mail counts once both addresses have confirmed', async () => {
  const { email, app } = await createPerson();
  const other = await createPerson();
  const taken = await app.updateUser({ email: other.email });
  assert.match(taken.error?.message ?? '', /already been registered/);
  const { error } = await app.updateUser({ email: 'Next@example.com' }, { emailRedirectTo: APP });
  assert.equal(error, null);
  const first = await openLink('next@example.com');
  assert.equal(first.get('code'), null);
  assert.equal((await app.getUser()).data.user?.email, email);
  await app.exchangeCodeForSession((await openLink(email)).get('code')!);
  assert.equal((await app.getUser()).data.user?.email, 'next@example.com');
});

test('a new password ends the codes that are on their way', async () => {
  const { app } = await createPerson();
  const phone = '+525587650000';
  await app.updateUser({ phone });
  await app.updateUser({ password: 'luna nueva' });
  const { code: token } = await newestMessage(phone);
  const { error } = await app.verifyOtp({ phone, token, type: 'phone_change' });
  assert.equal(error?.code, 'otp_expired');
});

test('a new phone counts after its code, and belongs to one account', async () => {
  const { app } = await createPerson();
  const other = await createPerson();
  const phone = '+525587654321';
  assert.equal((await app.updateUser({ phone })).error, null);
  assert.equal((await other.app.updateUser({ phone })).error, null);
  const token = (await newestMessage(phone)).code;
  const confirmed = await other.app.verifyOtp({ phone, token, type: 'phone_change' });
  assert.equal(confirmed.data.user?.phone, '525587654321');
  await waitOut('1 minute');
  assert.equal((await app.updateUser({ phone })).error?.code, 'phone_exists');
});

test('a refresh token works once more for a lost answer, then ends the renewals', async () => {
  const { app } = await createPerson();
  const first = (await app.getSession()).data.session!.refresh_token;
  const refresh = async (refresh_token: string) => {
    const { data, error } = await openApp().refreshSession({ refresh_token });
    return data.session?.refresh_token ?? error?.code;
  };
  const second = (await refresh(first))!;
  assert.notEqual(second, first);
  assert.equal(await refresh(first), second, 'two tabs at once get the same token');
  const third = (await refresh(second))!;
  assert.equal(await refresh(first), third, 'within the reuse interval');
  await backend.db.query(`update auth.sessions
    set turns_used_at = array(select each - interval '11 seconds' from unnest(turns_used_at) each)`);
  assert.equal(await refresh(second), third, 'its answer may have been lost');
  assert.equal(await refresh(first), 'refresh_token_already_used');
  assert.equal(await refresh(third), 'refresh_token_already_used', 'all of them have ended');
  assert.equal((await app.getUser()).error, null, 'the access token works on');
  assert.equal(await refresh('made.1.up'), 'refresh_token_not_found');
});

test('sign-out ends this device, the others or all', async () => {
  const { email, password, app } = await createPerson();
  const device = async () => {
    const other = openApp();
    const options = { captchaToken: await captcha() };
    await other.signInWithPassword({ email, password, options });
    return other;
  };
  const isIn = async (one: typeof app) => (await one.refreshSession()).error === null;

  const second = await device();
  await second.signOut({ scope: 'local' });
  assert.equal(await isIn(app), true);
  const third = await device();
  await app.signOut({ scope: 'others' });
  assert.deepEqual([await isIn(app), await isIn(third)], [true, false]);
  const fourth = await device();
  await fourth.signOut();
  assert.equal(await isIn(app), false);
});

async function googleToken(email: string, name: string) {
  const answer = await fetch(`${backend.url}/auth/v1/stand-in/google`, {
    method: 'POST',
    body: JSON.stringify({ email, name }),
  });
  return ((await answer.json()) as { id_token: string }).id_token;
}

test('a Google identity token signs in, the same person each time', async () => {
  const { id, email } = await createPerson();
  const token = await googleToken(email, 'Eva Ríos');
  for (const app of [openApp(), openApp()]) {
    const { data } = await app.signInWithIdToken({ provider: 'google', token });
    assert.equal(data.user?.id, id);
    assert.equal(data.user?.user_metadata.full_name, 'Eva Ríos');
  }
  const forged = await openApp().signInWithIdToken({ provider: 'google', token: backend.anonKey });
  assert.ok(forged.error);
});

test('Google gives an unfinished sign-up its name, in place of what was typed', async () => {
  for (const isConfirmed of [false, true]) {
    const app = openApp();
    const email = `unfinished.${isConfirmed}@example.com`;
    const data = { pending_signup: true, full_name: 'Otra' };
    await app.signInWithOtp({ email, options: { data, captchaToken: await captcha() } });
    const token = (await newestMessage(email)).code;
    if (isConfirmed) await app.verifyOtp({ email, token, type: 'email' });
    const signedIn = await app.signInWithIdToken({
      provider: 'google',
      token: await googleToken(email, 'Eva Ríos'),
    });
    const { id, user_metadata: metadata } = signedIn.data.user!;
    assert.equal(await nameOf(id), 'Eva Ríos');
    assert.equal(metadata.pending_signup, isConfirmed || undefined);
  }
});

test('the Apple flow leads back to the app, signed in or cancelled', async () => {
  const app = openApp();
  const { data } = await app.signInWithOAuth({
    provider: 'apple',
    options: { redirectTo: APP, skipBrowserRedirect: true },
  });
  const shown = await fetch(data.url!);
  const state = new URL(shown.url).searchParams.get('state')!;
  assert.match(await shown.text(), /action="\/auth\/v1\/callback"/);
  const submit = async (fields: Record<string, string>) => {
    const answer = await fetch(`${backend.url}/auth/v1/callback`, {
      method: 'POST',
      body: new URLSearchParams({ state, ...fields }),
      redirect: 'manual',
    });
    return new URL(answer.headers.get('location')!).searchParams;
  };
  assert.equal((await submit({ cancelled: 'yes' })).get('error'), 'user_cancelled_authorize');
  const code = (await submit({ email: 'ana@icloud.com', name: 'Ana Torres' })).get('code')!;
  const session = await app.exchangeCodeForSession(code);
  assert.equal(session.data.user?.app_metadata.provider, 'apple');
});

test('links never lead to a foreign address', async () => {
  const app = openApp();
  const email = 'foreign@example.com';
  await app.signInWithOtp({
    email,
    options: { captchaToken: await captcha(), emailRedirectTo: 'https://evil.example/' },
  });
  await openLink(email);
});
