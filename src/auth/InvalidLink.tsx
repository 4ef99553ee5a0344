import { useLocalSearchParams, useRouter, type Href } from 'expo-router';

import type { LinkPurpose } from '@/data/session/mailed-links';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';

import { Notice } from './form/Notice';

const WAYS_TO_A_NEW_LINK: Record<LinkPurpose, { action: TextKey; screen: Href }> = {
  recovery: { action: 'auth.forgotPassword', screen: '/(auth)/forgot-password' },
  signup: { action: 'auth.startOver', screen: '/(auth)/signup' },
  'email-change': { action: 'auth.changeEmail', screen: '/account/change-email' },
};

const isPurpose = (text: unknown): text is LinkPurpose =>
  Object.hasOwn(WAYS_TO_A_NEW_LINK, String(text));

/** For a mailed link that has expired, was used, or was asked for in another browser. */
export function InvalidLink() {
  const router = useRouter();
  const { translate } = useTranslate();
  useScreenTitle(translate('auth.recoverySessionExpiredTitle'));
  const { purpose } = useLocalSearchParams();
  const { action, screen } = WAYS_TO_A_NEW_LINK[isPurpose(purpose) ? purpose : 'recovery'];
  return (
    <Notice
      icon="time-outline"
      title={translate('auth.recoverySessionExpiredTitle')}
      text={translate('auth.errors.recoverySessionExpired')}
      action={translate(action)}
      onPress={() => router.replace(screen)}
    />
  );
}
