import type { User } from '@supabase/supabase-js';
import { useRouter } from 'expo-router';

import { SettingsSection, type SettingsRow } from '@/ui/controls/SettingsSection';
import { useTranslate } from '@/ui/i18n';

const PROVIDER_NAMES: Record<string, string | undefined> = { google: 'Google', apple: 'Apple' };

export function AccountSection({ user }: { user: User }) {
  const router = useRouter();
  const { translate } = useTranslate();
  const { provider = '' } = user.app_metadata;
  const rows: SettingsRow[] = [];

  if (provider === 'email') {
    rows.push(
      {
        key: 'email',
        icon: 'mail-outline',
        label: translate('settings.email'),
        detail: user.email,
        onPress: () => router.push('/account/change-email'),
      },
      {
        key: 'password',
        icon: 'lock-closed-outline',
        label: translate('settings.password'),
        onPress: () => router.push('/account/change-password'),
      },
    );
  } else if (PROVIDER_NAMES[provider]) {
    rows.push({
      key: 'connectedWith',
      icon: 'link-outline',
      label: translate('settings.connectedWith'),
      detail: PROVIDER_NAMES[provider],
    });
  }
  rows.push(
    {
      key: 'verifyPhone',
      icon: 'call-outline',
      label: translate('settings.verifyPhone.title'),
      detail: translate(
        user.phone_confirmed_at
          ? 'settings.verifyPhone.verifiedDetail'
          : 'settings.verifyPhone.unverifiedDetail',
      ),
      onPress: () => router.push('/settings/verify-phone'),
    },
    {
      key: 'blockedUsers',
      icon: 'ban-outline',
      label: translate('settings.blockedUsers'),
      onPress: () => router.push('/blocked-users'),
    },
    {
      key: 'accountStatus',
      icon: 'shield-checkmark-outline',
      label: translate('settings.accountStatus'),
      onPress: () => router.push('/account-status'),
    },
    {
      key: 'privacy',
      icon: 'shield-outline',
      label: translate('settings.privacy.title'),
      onPress: () => router.push('/settings/privacy'),
    },
  );

  return <SettingsSection title={translate('settings.account')} rows={rows} />;
}
