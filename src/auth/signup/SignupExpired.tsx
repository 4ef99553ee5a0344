import { useRouter } from 'expo-router';

import { useTranslate } from '@/ui/i18n';

import { Notice } from '../form/Notice';

/** What the later steps show to somebody who is not signed in. */
export function SignupExpired() {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <Notice
      icon="time-outline"
      title={translate('auth.wizardSessionExpiredTitle')}
      text={translate('auth.errors.wizardSessionExpired')}
      action={translate('auth.startOver')}
      onPress={() => router.replace('/(auth)/signup')}
    />
  );
}
