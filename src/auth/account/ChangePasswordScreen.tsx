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
import { prove } from './prove';

const schema = passwordTwice.safeExtend({ current: z.string().min(1, 'auth.errors.passwordMin') });

export function ChangePasswordScreen() {
  const userId = useAuth().session?.user.id;
  if (useIsSignedOut()) return <SignedOutView icon="lock-closed-outline" />;
  // What was typed goes with whoever typed it: a second tab may still be open for the next person.
  return <PasswordForm key={userId} />;
}

function PasswordForm() {
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const goBack = useGoBack('/settings');
  const email = useAuth().session?.user.email;
  const captcha = useCaptcha('password_change');

  const form = useAuthForm({
    schema,
    defaultValues: { current: '', password: '', confirm: '' },
    captcha,
    async send({ current, password }) {
      // The address may have changed on another device since.
      const { data, error: unanswered } = await supabase.auth.getUser();
      const present = data.user?.email;
      if (!present) return mapAuthError(unanswered, translate);
      const proofOf = (typed: string) => (captchaToken?: string) =>
        prove((auth) =>
          auth.signInWithPassword({ email: present, password: typed, options: { captchaToken } }),
        );
      const { error: refusal } = await captcha.spend(proofOf(current));
      // Perhaps an earlier try has stored the new one, and only its answer was lost.
      const isNewInForce =
        refusal?.code === 'invalid_credentials' &&
        (await captcha.spendNext(proofOf(password)))?.error === null;
      if (refusal && !isNewInForce) {
        return mapAuthError(refusal, translate, { fallback: 'auth.errors.wrongPassword' });
      }
      const error = await storePassword(password, () => password !== current);
      if (error) return mapAuthError(error, translate, { rules: PASSWORD_RULES });
      await supabase.auth.signOut({ scope: 'others' });
      whileShown(goBack);
    },
  });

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
