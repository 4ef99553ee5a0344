import { zodResolver } from '@hookform/resolvers/zod';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { closeAuth } from './close-auth';
import { mapAuthError, PASSWORD_RULES } from './errors';
import { FormField } from './FormField';
import { newPassword } from './new-password';
import { SignupExpired } from './signup/SignupExpired';
import { SignupStep } from './signup/SignupStep';
import { StepHeading } from './StepHeading';

const schema = z.object({ password: newPassword });

/** Last step of the sign-up: the password that completes the account. */
export function SetPasswordScreen() {
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const [message, setMessage] = useState<string | null>(null);
  const { control, handleSubmit, formState } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { password: '' },
  });

  const finish = handleSubmit(async ({ password }) => {
    setMessage(null);
    const { error } = await supabase.auth.updateUser({ password, data: { pending_signup: false } });
    if (error) setMessage(mapAuthError(error, translate, { rules: PASSWORD_RULES }));
    else closeAuth();
  });

  if (!session && !isLoading) return <SignupExpired />;
  return (
    <SignupStep step={4}>
      <StepHeading
        title={translate('auth.passwordTitle')}
        lines={[translate('auth.passwordSubcopy')]}
      />
      <FormField
        control={control}
        name="password"
        label={translate('auth.password')}
        hint={translate('auth.passwordHint')}
        autoFocus
        secureTextEntry
        autoComplete="new-password"
        onSubmitEditing={() => finish()}
      />
      <ServerError message={message} />
      <Button
        title={translate('auth.finishSignup')}
        loading={formState.isSubmitting}
        onPress={finish}
      />
    </SignupStep>
  );
}
