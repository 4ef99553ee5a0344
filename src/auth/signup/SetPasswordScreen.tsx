import { useState } from 'react';
import { z } from 'zod';

import { useAuth } from '@/data/session';
import { useTranslate } from '@/ui/i18n';

import { useCloseAuth } from '../close-auth';
import { mapAuthError, PASSWORD_RULES } from '../errors';
import { FormField } from '../form/FormField';
import { FormSubmit } from '../form/FormSubmit';
import { newPassword, storePassword } from '../form/new-password';
import { StepHeading } from '../form/StepHeading';
import { useAuthForm } from '../form/useAuthForm';
import { SignupExpired } from './SignupExpired';
import { SignupStep } from './SignupStep';

const schema = z.object({ password: newPassword });

/** Last step of the sign-up: the password that completes the account. */
export function SetPasswordScreen() {
  const closeAuth = useCloseAuth();
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const [isSet, setIsSet] = useState(false);

  const form = useAuthForm({
    schema,
    defaultValues: { password: '' },
    async send({ password }) {
      // The account had no password before.
      const error = await storePassword(password, () => true, { pending_signup: false });
      if (error) return mapAuthError(error, translate, { rules: PASSWORD_RULES });
      setIsSet(true);
      closeAuth();
    },
  });

  if (isLoading) return null;
  if (!session) return <SignupExpired />;
  // A finished account changes its password only with the old one, and the auth screens close.
  const isFinished = session.user.user_metadata.pending_signup !== true;
  if (isFinished && !form.isSubmitting && !isSet) return null;
  return (
    <SignupStep step={4} account={session.user.email}>
      <StepHeading
        title={translate('auth.passwordTitle')}
        lines={[translate('auth.passwordSubcopy')]}
      />
      <FormField
        autoFocus
        form={form}
        name="password"
        kind="newPassword"
        label={translate('auth.password')}
        hint={translate('auth.passwordHint')}
      />
      <FormSubmit form={form} title={translate('auth.finishSignup')} />
    </SignupStep>
  );
}
