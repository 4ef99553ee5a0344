import { zodResolver } from '@hookform/resolvers/zod';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { useGoBack } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { useCaptcha } from './captcha';
import { TurnstileWidget } from './captcha/TurnstileWidget';
import { mapAuthError, PASSWORD_RULES } from './errors';
import { FormField } from './FormField';
import { FormPage } from './FormPage';
import { isRepeated, newPassword, NOT_REPEATED } from './new-password';

const schema = z
  .object({
    current: z.string().min(1, 'auth.errors.passwordMin'),
    password: newPassword,
    confirm: z.string(),
  })
  .refine(isRepeated, NOT_REPEATED);

export function ChangePasswordScreen() {
  const { translate } = useTranslate();
  const goBack = useGoBack('/settings');
  const email = useAuth().session?.user.email;
  const captcha = useCaptcha('password_change');
  const [message, setMessage] = useState<string | null>(null);
  const { control, handleSubmit, formState, setFocus } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { current: '', password: '', confirm: '' },
  });

  const changePassword = handleSubmit(async ({ current, password }) => {
    setMessage(null);
    if (!email) return setMessage(translate('auth.errors.generic'));
    const proof = await supabase.auth
      .signInWithPassword({
        email,
        password: current,
        options: { captchaToken: captcha.token },
      })
      .finally(captcha.reset);
    if (proof.error) {
      const fallback = 'auth.errors.wrongPassword';
      return setMessage(mapAuthError(proof.error, translate, { fallback }));
    }
    const { error } = await supabase.auth.updateUser({ password });
    if (error) return setMessage(mapAuthError(error, translate, { rules: PASSWORD_RULES }));
    await supabase.auth.signOut({ scope: 'others' });
    goBack();
  });

  return (
    <FormPage>
      <FormField
        control={control}
        name="current"
        label={translate('auth.currentPassword')}
        secureTextEntry
        autoComplete="current-password"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => setFocus('password')}
      />
      <FormField
        control={control}
        name="password"
        label={translate('auth.newPassword')}
        secureTextEntry
        autoComplete="new-password"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => setFocus('confirm')}
      />
      <FormField
        control={control}
        name="confirm"
        label={translate('auth.confirmPassword')}
        secureTextEntry
        autoComplete="new-password"
        onSubmitEditing={() => !captcha.pending && changePassword()}
      />
      <TurnstileWidget {...captcha.widgetProps} />
      <ServerError message={message} />
      <Button
        title={translate('auth.changePassword')}
        loading={formState.isSubmitting}
        disabled={captcha.pending}
        onPress={changePassword}
      />
    </FormPage>
  );
}
