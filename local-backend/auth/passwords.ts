import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';

import { authConfig } from './config';
import { AuthError } from './errors';

const derive = (password: string, salt: Buffer) =>
  new Promise<Buffer>((resolve, reject) =>
    scrypt(password, salt, 32, (error, key) => (error ? reject(error) : resolve(key))),
  );

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('base64')}:${(await derive(password, salt)).toString('base64')}`;
}

export async function isPassword(password: string, stored: string | null): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? '').split(':');
  const expected = Buffer.from(hash, 'base64');
  const actual = await derive(password, Buffer.from(salt, 'base64'));
  return expected.length === actual.length && timingSafeEqual(expected, actual);
}

export function checkNewPassword(password: string) {
  if (password.length >= authConfig.passwordLength) return;
  throw new AuthError(
    422,
    'weak_password',
    `Password should be at least ${authConfig.passwordLength} characters.`,
    { weak_password: { reasons: ['length'] } },
  );
}
