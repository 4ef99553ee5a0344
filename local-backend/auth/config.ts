/*
 * Loads the auth settings and mail templates from the project's files into authConfig. All reading
 * is synchronous and happens once, when the module is first imported, so a missing setting or
 * template fails at startup and an edit needs a restart.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const projectFolder = join(__dirname, '../..');

/** Reads the plain TOML of supabase/config.toml: sections of one-line values. */
function readConfig(): Record<string, unknown> {
  const values: Record<string, unknown> = {};
  let section = '';
  for (const line of readFileSync(join(projectFolder, 'supabase/config.toml'), 'utf8').split(
    '\n',
  )) {
    // A heading applies to the pairs below it until the next one.
    const heading = line.match(/^\[([\w.-]+)\]$/)?.[1];
    if (heading) section = heading;
    // Under [auth.email], the line otp_length = 6 becomes auth.email.otp_length with the number 6.
    // Values go through JSON.parse, so one that isn't valid JSON throws; lines of another shape
    // are skipped.
    const pair = line.match(/^(\w+) = (.+)$/);
    if (pair) values[`${section}.${pair[1]}`] = JSON.parse(pair[2]!);
  }
  return values;
}

const config = readConfig();

/**
 * Only presence is checked; the type is the caller's word.
 */
function value<T extends string | number>(name: string): T {
  if (config[name] === undefined) throw new Error(`supabase/config.toml has no ${name}`);
  return config[name] as T;
}

/**
 * Takes the leading digits, so 60s gives 60; the setting must be written in whole seconds.
 */
const seconds = (name: string) => Number.parseInt(value<string>(name), 10);

const mail = (section: string) => ({
  subject: value<string>(`auth.email.${section}.subject`),
  html: readFileSync(
    join(projectFolder, value<string>(`auth.email.${section}.content_path`)),
    'utf8',
  ),
});

/** The hosted project's settings, so that this backend refuses and sends the same. */
export const authConfig = {
  siteUrl: 'http://localhost:8081/',
  sessionSeconds: value<number>('auth.jwt_expiry'),
  reuseSeconds: value<number>('auth.refresh_token_reuse_interval'),
  passwordLength: value<number>('auth.minimum_password_length'),
  codeLength: value<number>('auth.email.otp_length'),
  emailCodeSeconds: value<number>('auth.email.otp_expiry'),
  phoneCodeSeconds: value<number>('auth.sms.otp_expiry'),
  emailIntervalSeconds: seconds('auth.email.max_frequency'),
  phoneIntervalSeconds: seconds('auth.sms.max_frequency'),
  textMessage: value<string>('auth.sms.template'),
  mails: {
    signup: mail('template.confirmation'),
    magiclink: mail('template.magic_link'),
    recovery: mail('template.recovery'),
    email_change: mail('template.email_change'),
    password_changed: mail('notification.password_changed'),
  },
};
