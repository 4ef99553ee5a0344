import { useState } from 'react';
import { useWatch } from 'react-hook-form';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { requestLink } from '@/data/session/mailed-links';
import { Text } from '@/ui/controls/Text';
import { ChipGroup } from '@/ui/fields/ChipGroup';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from '../captcha/useCaptcha';
import { useCloseAuth } from '../close-auth';
import { requestCode, useEnterCode } from '../code/one-time-code';
import { ResendButton } from '../code/ResendButton';
import { useCountdown } from '../code/useCountdown';
import { isEmail, PHONE_LENGTH, PHONE_PREFIX } from '../contact';
import { mapAuthError, type AuthErrorRule } from '../errors';
import { FormField } from '../form/FormField';
import { FormPage } from '../form/FormPage';
import { FormSubmit } from '../form/FormSubmit';
import { InlineLink, OtherWay } from '../form/InlineLink';
import { MIN_PASSWORD_LENGTH } from '../form/new-password';
import { useAuthForm } from '../form/useAuthForm';

const RESEND_SECONDS = 30;
const NOT_CONFIRMED = 'Email not confirmed';

const EMAIL_RULES: AuthErrorRule[] = [
  { message: NOT_CONFIRMED, key: 'auth.errors.emailNotConfirmed' },
  { message: 'Invalid login credentials', key: 'auth.errors.invalidCredentials' },
];
const PHONE_RULES: AuthErrorRule[] = [
  { message: ['not found', 'Signups not allowed'], key: 'auth.errors.phoneNotFound' },
];

// Only the fields of the chosen method count; the others keep what was typed.
const schema = z
  .object({
    method: z.enum(['email', 'phone']),
    email: z.string().trim(),
    password: z.string(),
    phone: z.string(),
  })
  .refine(({ method, email }) => method === 'phone' || isEmail(email), {
    path: ['email'],
    error: 'auth.errors.invalidEmail',
  })
  .refine(({ method, password }) => method === 'phone' || password.length >= MIN_PASSWORD_LENGTH, {
    path: ['password'],
    error: 'auth.errors.passwordMin',
  })
  .refine(({ method, phone }) => method === 'email' || phone.length === PHONE_LENGTH, {
    path: ['phone'],
    error: 'auth.errors.phoneFormat',
  });

export function LoginScreen() {
  const closeAuth = useCloseAuth();
  const enterCode = useEnterCode();
  const { translate } = useTranslate();
  const captcha = useCaptcha('login');
  const countdown = useCountdown();
  const [unconfirmedEmail, setUnconfirmedEmail] = useState<string | null>(null);

  async function logIn(email: string, password: string) {
    const { error } = await captcha.spend((captchaToken) =>
      supabase.auth.signInWithPassword({ email, password, options: { captchaToken } }),
    );
    if (!error) return closeAuth();
    if (error.message.includes(NOT_CONFIRMED)) setUnconfirmedEmail(email);
    return mapAuthError(error, translate, { rules: EMAIL_RULES });
  }

  async function sendCode(digits: string) {
    const contact = { phone: PHONE_PREFIX + digits };
    const error = await captcha.spend((token) => requestCode(contact, 'login', token));
    if (error) return mapAuthError(error, translate, { rules: PHONE_RULES });
    enterCode(contact, 'login');
  }

  const form = useAuthForm({
    schema,
    defaultValues: { method: 'email', email: '', password: '', phone: '' },
    captcha,
    send({ method, email, password, phone }) {
      setUnconfirmedEmail(null);
      return method === 'email' ? logIn(email, password) : sendCode(phone);
    },
  });
  const method = useWatch({ control: form.control, name: 'method' });

  function chooseMethod(next: typeof method) {
    if (next === method) return;
    form.setValue('method', next);
    form.setMessage(null);
  }

  async function resendConfirmation(email: string) {
    form.setMessage(null);
    const { error } = await captcha.spend((captchaToken) =>
      requestLink('signup', (emailRedirectTo) =>
        supabase.auth.resend({ type: 'signup', email, options: { captchaToken, emailRedirectTo } }),
      ),
    );
    if (error) return form.fail(mapAuthError(error, translate));
    form.setMessage(translate('auth.confirmResent'));
    countdown.start(RESEND_SECONDS);
  }

  return (
    <FormPage>
      <ChipGroup
        label={translate('auth.loginMethod')}
        options={[
          { value: 'email', label: translate('auth.methodEmail') },
          { value: 'phone', label: translate('auth.methodPhone') },
        ]}
        value={method}
        onChange={chooseMethod}
      />
      {method === 'phone' ? (
        <FormField
          key="phone"
          form={form}
          name="phone"
          kind="phone"
          label={translate('auth.phone')}
          hint={PHONE_PREFIX}
        />
      ) : (
        <>
          <FormField
            testID="login-identifier"
            form={form}
            name="email"
            kind="account"
            label={translate('auth.email')}
            next="password"
          />
          <FormField
            testID="login-password"
            form={form}
            name="password"
            kind="password"
            label={translate('auth.password')}
          />
          <Text rung="bodySmall" style={{ textAlign: 'right' }}>
            <InlineLink href="/(auth)/forgot-password">
              {translate('auth.forgotPassword')}
            </InlineLink>
          </Text>
        </>
      )}
      <FormSubmit
        testID="login-submit"
        form={form}
        title={translate(method === 'phone' ? 'auth.sendCode' : 'auth.login')}
      >
        {unconfirmedEmail && (
          <ResendButton
            label={translate('auth.resendConfirmation')}
            wait={countdown.seconds}
            disabled={captcha.pending}
            onPress={() => resendConfirmation(unconfirmedEmail)}
          />
        )}
      </FormSubmit>
      <OtherWay
        question={translate('auth.noAccount')}
        href="/(auth)/signup"
        label={translate('auth.signup')}
      />
    </FormPage>
  );
}
