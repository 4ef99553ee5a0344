import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { z } from 'zod';

import { supabase } from '@/data/backend';
import { invalidateProfileOverview, profileKeys } from '@/data/query-keys';
import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { VISIBLE } from '@/data/visible-text';
import { useTranslate } from '@/ui/i18n';
import { useWhileShown } from '@/ui/navigation';

import { FormField } from '../form/FormField';
import { FormSubmit } from '../form/FormSubmit';
import { StepHeading } from '../form/StepHeading';
import { useAuthForm } from '../form/useAuthForm';
import { SignupExpired } from './SignupExpired';
import { SignupStep } from './SignupStep';

const MAX_LENGTH = 40;

const schema = z.object({
  nickname: z.string().trim().regex(VISIBLE, 'auth.errors.nicknameRequired'),
});

/** Third step of the sign-up: the name that others see. */
export function NicknameScreen() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { translate } = useTranslate();
  const whileShown = useWhileShown();
  const isSignedOut = useIsSignedOut();

  const form = useAuthForm({
    schema,
    defaultValues: { nickname: '' },
    async send({ nickname }) {
      const { error } = await supabase.rpc('claim_profile_name', { p_display_name: nickname });
      // A name of invisible characters is refused.
      if (error) {
        const isBlank = error.message === 'invalid_input';
        return translate(isBlank ? 'auth.errors.nicknameRequired' : 'auth.errors.generic');
      }
      await queryClient.invalidateQueries({ queryKey: profileKeys.all });
      await invalidateProfileOverview(queryClient);
      whileShown(() => router.replace('/(auth)/set-password'));
    },
  });

  if (isSignedOut) return <SignupExpired />;
  return (
    <SignupStep step={3}>
      <StepHeading
        title={translate('auth.nicknameQuestion')}
        lines={[translate('auth.nicknameSubcopy')]}
      />
      <FormField
        autoFocus
        form={form}
        name="nickname"
        kind="name"
        label={translate('auth.nicknameLabel')}
        maxLength={MAX_LENGTH}
      />
      <FormSubmit form={form} title={translate('auth.continue')} />
    </SignupStep>
  );
}
