import { z } from 'zod';

import { supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { SignedOutView } from '@/ui/states/SignedOutView';

import { useCaptcha } from '../captcha/useCaptcha';
import { mapAuthError, PASSWORD_RULES } from '../errors';
import { FormField } from '../form/FormField';
import { FormPage } from '../form/FormPage';
import { FormSubmit } from '../form/FormSubmit';
import { passwordTwice, storePassword } from '../form/new-password';
import { useAuthForm } from '../form/useAuthForm';

const schema = passwordTwice.safeExtend({ current: z.string().min(1, 'auth.errors.passwordMin') });

export function ChangePasswordScreen() {
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const goBack = useGoBack('/settings');
  const isSignedOut = useIsSignedOut();
  const email = useAuth().session?.user.email;
  const captcha = useCaptcha('password_change');

  const form = useAuthForm({
    schema,
    defaultValues: { current: '', password: '', confirm: '' },
    captcha,
    async send({ current, password }) {
      if (!email) return translate('auth.errors.generic');
      const proof = await captcha.spend((captchaToken) =>
        supabase.auth.signInWithPassword({ email, password: current, options: { captchaToken } }),
      );
      if (proof.error) {
        return mapAuthError(proof.error, translate, { fallback: 'auth.errors.wrongPassword' });
      }
      const error = await storePassword(password);
      if (error) return mapAuthError(error, translate, { rules: PASSWORD_RULES });
      await supabase.auth.signOut({ scope: 'others' });
      whileShown(goBack);
    },
  });

  if (isSignedOut) return <SignedOutView icon="lock-closed-outline" />;
  return (
    <FormPage account={email}>
      <FormField
        form={form}
        name="current"
        kind="password"
        label={translate('auth.currentPassword')}
        next="password"
      />
      <FormField
        form={form}
        name="password"
        kind="newPassword"
        label={translate('auth.newPassword')}
        next="confirm"
      />
      <FormField
        form={form}
        name="confirm"
        kind="newPassword"
        label={translate('auth.confirmPassword')}
      />
      <FormSubmit form={form} title={translate('auth.changePassword')} />
    </FormPage>
  );
}
