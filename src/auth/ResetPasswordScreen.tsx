import { zodResolver } from '@hookform/resolvers/zod';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { closeAuth } from './close-auth';
import { mapAuthError, PASSWORD_RULES } from './errors';
import { FormField } from './FormField';
import { FormPage } from './FormPage';
import { isRepeated, newPassword, NOT_REPEATED } from './new-password';
import { Notice } from './Notice';

const schema = z
  .object({ password: newPassword, confirm: z.string() })
  .refine(isRepeated, NOT_REPEATED);

/** Takes a new password without the old one, so only from who came by a recovery link. */
export function ResetPasswordScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const { isRecovering, isLoading } = useAuth();
  const [isChanged, setIsChanged] = useState(false);
  const [message, setMessage] = useState<string | null>(null);
  const { control, handleSubmit, formState, setFocus } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { password: '', confirm: '' },
  });

  const changePassword = handleSubmit(async ({ password }) => {
    setMessage(null);
    const { error } = await supabase.auth.updateUser({ password });
    if (error) return setMessage(mapAuthError(error, translate, { rules: PASSWORD_RULES }));
    setIsChanged(true);
    await supabase.auth.signOut({ scope: 'others' });
    closeAuth();
  });

  // The change ends the recovery; the form stays until the screen has closed.
  const isOpen = isLoading || isRecovering || isChanged || formState.isSubmitting;
  if (!isOpen) {
    return (
      <Notice
        title={translate('auth.recoverySessionExpiredTitle')}
        text={translate('auth.errors.recoverySessionExpired')}
        action={translate('auth.forgotPassword')}
        onPress={() => router.replace('/(auth)/forgot-password')}
      />
    );
  }
  return (
    <FormPage>
      <Text color="textSecondary" leading={1.4}>
        {translate('auth.resetPasswordIntro')}
      </Text>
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
        onSubmitEditing={() => changePassword()}
      />
      <ServerError message={message} />
      <Button
        title={translate('auth.resetPassword')}
        loading={formState.isSubmitting}
        onPress={changePassword}
      />
    </FormPage>
  );
}
