import { useRouter } from 'expo-router';
import { useState } from 'react';

import { supabase } from '@/data/backend';
import { requestLink } from '@/data/session/mailed-links';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from '../captcha/useCaptcha';
import { emailForm } from '../contact';
import { isTooSoon, mapAuthError } from '../errors';
import { FormField } from '../form/FormField';
import { FormPage } from '../form/FormPage';
import { FormSubmit } from '../form/FormSubmit';
import { Notice } from '../form/Notice';
import { useAuthForm } from '../form/useAuthForm';

export function ForgotPasswordScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const captcha = useCaptcha('password_reset');
  const [sentTo, setSentTo] = useState<string | null>(null);

  const form = useAuthForm({
    schema: emailForm,
    defaultValues: { email: '' },
    captcha,
    async send({ email }) {
      const { error } = await captcha.spend((captchaToken) =>
        requestLink('recovery', (redirectTo) =>
          supabase.auth.resetPasswordForEmail(email, { captchaToken, redirectTo }),
        ),
      );
      // Only an address with an account is told to wait, and its last link is on its way.
      if (error && !isTooSoon(error)) return mapAuthError(error, translate);
      setSentTo(email);
    },
  });

  if (sentTo) {
    return (
      <Notice
        icon="mail-unread-outline"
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
      <FormField autoFocus form={form} name="email" kind="email" label={translate('auth.email')} />
      <FormSubmit form={form} title={translate('auth.sendResetLink')} />
    </FormPage>
  );
}
