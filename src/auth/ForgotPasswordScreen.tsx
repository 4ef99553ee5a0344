import { zodResolver } from '@hookform/resolvers/zod';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { authRedirectUrl, supabase } from '@/data/backend';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from './captcha';
import { TurnstileWidget } from './captcha/TurnstileWidget';
import { mapAuthError } from './errors';
import { FormField } from './FormField';
import { FormPage } from './FormPage';
import { Notice } from './Notice';

const schema = z.object({ email: z.email('auth.errors.invalidEmail') });

export function ForgotPasswordScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const captcha = useCaptcha('password_reset');
  const [message, setMessage] = useState<string | null>(null);
  const [sentTo, setSentTo] = useState<string | null>(null);
  const { control, handleSubmit, formState } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { email: '' },
  });

  const sendLink = handleSubmit(async ({ email }) => {
    setMessage(null);
    const { error } = await supabase.auth
      .resetPasswordForEmail(email, {
        captchaToken: captcha.token,
        redirectTo: authRedirectUrl(),
      })
      .finally(captcha.reset);
    if (error) setMessage(mapAuthError(error, translate));
    else setSentTo(email);
  });

  if (sentTo) {
    return (
      <Notice
        title={translate('auth.resetLinkSentTitle')}
        text={translate('auth.resetLinkSent', { email: sentTo })}
        action={translate('auth.login')}
        onPress={() => router.replace('/(auth)/login')}
      />
    );
  }
  return (
    <FormPage>
      <Text color="textSecondary" leading={1.4}>
        {translate('auth.forgotPasswordIntro')}
      </Text>
      <FormField
        control={control}
        name="email"
        label={translate('auth.email')}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        keyboardType="email-address"
        onSubmitEditing={() => !captcha.pending && sendLink()}
      />
      <TurnstileWidget {...captcha.widgetProps} />
      <ServerError message={message} />
      <Button
        title={translate('auth.sendResetLink')}
        loading={formState.isSubmitting}
        disabled={captcha.pending}
        onPress={sendLink}
      />
    </FormPage>
  );
}
