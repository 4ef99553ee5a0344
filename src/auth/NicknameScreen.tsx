import { zodResolver } from '@hookform/resolvers/zod';
import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { invalidateProfileOverview, profileKeys } from '@/data/query-keys';
import { useAuth } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate } from '@/ui/i18n';

import { FormField } from './FormField';
import { SignupExpired } from './signup/SignupExpired';
import { SignupStep } from './signup/SignupStep';
import { StepHeading } from './StepHeading';

const MAX_LENGTH = 40;

const schema = z.object({ nickname: z.string().trim().min(1, 'auth.errors.nicknameRequired') });

/** Third step of the sign-up: the name that others see. */
export function NicknameScreen() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { translate } = useTranslate();
  const { session, isLoading } = useAuth();
  const [message, setMessage] = useState<string | null>(null);
  const { control, handleSubmit, formState } = useForm({
    resolver: zodResolver(schema),
    defaultValues: { nickname: '' },
  });

  const claimName = handleSubmit(async ({ nickname }) => {
    setMessage(null);
    const { error } = await supabase.rpc('claim_profile_name', { p_display_name: nickname });
    if (error) return setMessage(translate('auth.errors.generic'));
    await queryClient.invalidateQueries({ queryKey: profileKeys.all });
    await invalidateProfileOverview(queryClient);
    router.replace('/(auth)/set-password');
  });

  if (!session && !isLoading) return <SignupExpired />;
  return (
    <SignupStep step={3}>
      <StepHeading
        title={translate('auth.nicknameQuestion')}
        lines={[translate('auth.nicknameSubcopy')]}
      />
      <FormField
        control={control}
        name="nickname"
        label={translate('auth.nicknameLabel')}
        autoFocus
        autoComplete="name"
        maxLength={MAX_LENGTH}
        onSubmitEditing={() => claimName()}
      />
      <ServerError message={message} />
      <Button
        title={translate('auth.continue')}
        loading={formState.isSubmitting}
        onPress={claimName}
      />
    </SignupStep>
  );
}
