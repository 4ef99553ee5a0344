import { zodResolver } from '@hookform/resolvers/zod';
import { useState } from 'react';
import { useForm, useWatch } from 'react-hook-form';
import { View } from 'react-native';
import { z } from 'zod';

import { authRedirectUrl, supabase } from '@/data/backend';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { ChipGroup } from '@/ui/fields/ChipGroup';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from './captcha';
import { TurnstileWidget } from './captcha/TurnstileWidget';
import { closeAuth } from './close-auth';
import { isEmail, nationalDigits, PHONE_LENGTH, PHONE_PREFIX } from './contact';
import { mapAuthError, type AuthErrorRule } from './errors';
import { FormField } from './FormField';
import { FormPage } from './FormPage';
import { InlineLink } from './InlineLink';
import { MIN_PASSWORD_LENGTH } from './new-password';
import { enterCode, requestCode } from './one-time-code';
import { ResendButton } from './ResendButton';
import { useCountdown } from './useCountdown';

const RESEND_WAIT = 30;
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
    email: z.string(),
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
  const { translate } = useTranslate();
  const captcha = useCaptcha('login');
  const countdown = useCountdown();
  const [message, setMessage] = useState<string | null>(null);
  const [unconfirmedEmail, setUnconfirmedEmail] = useState<string | null>(null);
  const { control, handleSubmit, formState, setValue, setFocus } = useForm<z.input<typeof schema>>({
    resolver: zodResolver(schema),
    defaultValues: { method: 'email', email: '', password: '', phone: '' },
  });
  const method = useWatch({ control, name: 'method' });

  async function logInByEmail(email: string, password: string) {
    const { error } = await supabase.auth
      .signInWithPassword({ email, password, options: { captchaToken: captcha.token } })
      .finally(captcha.reset);
    if (!error) return closeAuth();
    if (error.message.includes(NOT_CONFIRMED)) setUnconfirmedEmail(email);
    setMessage(mapAuthError(error, translate, { rules: EMAIL_RULES }));
  }

  async function sendCode(phone: string) {
    const contact = { phone: PHONE_PREFIX + phone };
    const { error } = await requestCode({
      contact,
      mode: 'login',
      captchaToken: captcha.token,
    }).finally(captcha.reset);
    if (error) setMessage(mapAuthError(error, translate, { rules: PHONE_RULES }));
    else enterCode(contact, 'login');
  }

  const submit = handleSubmit(async ({ email, password, phone }) => {
    setMessage(null);
    setUnconfirmedEmail(null);
    if (method === 'email') await logInByEmail(email, password);
    else await sendCode(phone);
  });

  async function resendConfirmation(email: string) {
    setMessage(null);
    const { error } = await supabase.auth
      .resend({
        type: 'signup',
        email,
        options: { captchaToken: captcha.token, emailRedirectTo: authRedirectUrl() },
      })
      .finally(captcha.reset);
    if (error) return setMessage(mapAuthError(error, translate));
    setMessage(translate('auth.confirmResent'));
    countdown.start(RESEND_WAIT);
  }

  const submitFromKeyboard = () => void (!captcha.pending && submit());

  return (
    <FormPage>
      <ChipGroup
        label={translate('auth.loginMethod')}
        options={[
          { value: 'email', label: translate('auth.methodEmail') },
          { value: 'phone', label: translate('auth.methodPhone') },
        ]}
        value={method}
        onChange={(next) => setValue('method', next)}
      />
      {method === 'phone' ? (
        <FormField
          key="phone"
          control={control}
          name="phone"
          label={translate('auth.phone')}
          hint={PHONE_PREFIX}
          clean={nationalDigits}
          keyboardType="number-pad"
          autoComplete="tel"
          onSubmitEditing={submitFromKeyboard}
        />
      ) : (
        <>
          <FormField
            key="email"
            testID="login-identifier"
            control={control}
            name="email"
            label={translate('auth.email')}
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="email"
            keyboardType="email-address"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => setFocus('password')}
          />
          <FormField
            testID="login-password"
            control={control}
            name="password"
            label={translate('auth.password')}
            secureTextEntry
            autoComplete="current-password"
            onSubmitEditing={submitFromKeyboard}
          />
          <Text style={{ textAlign: 'right' }}>
            <InlineLink href="/(auth)/forgot-password">
              {translate('auth.forgotPassword')}
            </InlineLink>
          </Text>
        </>
      )}
      <TurnstileWidget {...captcha.widgetProps} />
      <ServerError message={message} />
      {unconfirmedEmail && (
        <ResendButton
          label={translate('auth.resendConfirmation')}
          wait={countdown.seconds}
          disabled={captcha.pending}
          onPress={() => resendConfirmation(unconfirmedEmail)}
        />
      )}
      <Button
        testID="login-submit"
        title={translate(method === 'phone' ? 'auth.sendCode' : 'auth.login')}
        loading={formState.isSubmitting}
        disabled={captcha.pending}
        onPress={submit}
      />
      <View style={{ alignItems: 'center' }}>
        <Text color="textSecondary">
          {translate('auth.noAccount')}{' '}
          <InlineLink replace href="/(auth)/signup">
            {translate('auth.signup')}
          </InlineLink>
        </Text>
      </View>
    </FormPage>
  );
}
