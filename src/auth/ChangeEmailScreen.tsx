import { zodResolver } from '@hookform/resolvers/zod';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { authRedirectUrl, supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useGoBack } from '@/ui/device';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';

import { mapAuthError, type AuthErrorRule } from './errors';
import { FormField } from './FormField';
import { FormPage } from './FormPage';

const schema = z.object({ email: z.email('auth.errors.invalidEmail') });

const RULES: AuthErrorRule[] = [
  { message: ['already', 'registered'], key: 'auth.errors.emailTaken' },
];

export function ChangeEmailScreen() {
  const { translate } = useTranslate();
  const goBack = useGoBack('/settings');
  const currentEmail = useAuth().session?.user.email;
  const [message, setMessage] = useState<string | null>(null);
  const [isSent, setIsSent] = useState(false);
  const { control, handleSubmit, formState } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { email: '' },
  });

  const changeEmail = handleSubmit(async ({ email }) => {
    setMessage(null);
    if (email.toLowerCase() === currentEmail?.toLowerCase()) {
      return setMessage(translate('auth.errors.sameEmail'));
    }
    const { error } = await supabase.auth.updateUser(
      { email },
      { emailRedirectTo: authRedirectUrl() },
    );
    if (error) setMessage(mapAuthError(error, translate, { rules: RULES }));
    else setIsSent(true);
  });

  if (isSent) {
    return (
      <EmptyState
        icon="mail-unread-outline"
        title={translate('auth.emailChangeSentTitle')}
        subtitle={translate('auth.emailChangeSent')}
        actionLabel={translate('common.back')}
        onActionPress={goBack}
      />
    );
  }
  return (
    <FormPage>
      {currentEmail && (
        <Text color="textSecondary">{translate('auth.currentEmail', { email: currentEmail })}</Text>
      )}
      <FormField
        control={control}
        name="email"
        label={translate('auth.newEmail')}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        keyboardType="email-address"
        onSubmitEditing={() => changeEmail()}
      />
      <ServerError message={message} />
      <Button
        title={translate('auth.changeEmail')}
        loading={formState.isSubmitting}
        onPress={changeEmail}
      />
    </FormPage>
  );
}
