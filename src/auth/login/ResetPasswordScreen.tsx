import { useState } from 'react';

import { supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';

import { useCloseAuth } from '../close-auth';
import { mapAuthError, PASSWORD_RULES } from '../errors';
import { FormField } from '../form/FormField';
import { FormPage } from '../form/FormPage';
import { FormSubmit } from '../form/FormSubmit';
import { passwordTwice, storePassword } from '../form/new-password';
import { useAuthForm } from '../form/useAuthForm';
import { InvalidLink } from '../InvalidLink';

/** Takes a new password without the old one, so only from who came by a recovery link. */
export function ResetPasswordScreen() {
  const closeAuth = useCloseAuth();
  const { translate } = useTranslate();
  const { session, isRecovering, isLoading } = useAuth();
  const [isChanged, setIsChanged] = useState(false);

  const form = useAuthForm({
    schema: passwordTwice,
    defaultValues: { password: '', confirm: '' },
    async send({ password }) {
      // With a new password the service forgets that it has mailed a link.
      const error = await storePassword(password, (user) => !user.recovery_sent_at);
      if (error) return mapAuthError(error, translate, { rules: PASSWORD_RULES });
      setIsChanged(true);
      await supabase.auth.signOut({ scope: 'others' });
      closeAuth();
    },
  });

  if (isLoading) return null;
  // The change ends the recovery; the form stays until the screen has closed.
  if (!isRecovering && !isChanged && !form.isSubmitting) return <InvalidLink />;
  return (
    <FormPage account={session?.user.email}>
      <Text color="textSecondary" leading={1.4}>
        {translate('auth.resetPasswordIntro')}
      </Text>
      <FormField
        autoFocus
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
      <FormSubmit form={form} title={translate('auth.resetPassword')} />
    </FormPage>
  );
}
