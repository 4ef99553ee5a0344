import { useRouter } from 'expo-router';
import { Linking } from 'react-native';

import { settings } from '@/settings';
import { SettingsSection } from '@/ui/controls/SettingsSection';
import { useTranslate } from '@/ui/i18n';

const DOCUMENTS = [
  { key: 'terms', icon: 'document-text-outline' },
  { key: 'privacy', icon: 'shield-checkmark-outline' },
  { key: 'ai', icon: 'sparkles-outline' },
] as const;

export function SupportSection() {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <SettingsSection
      title={translate('settings.support')}
      rows={[
        {
          key: 'contactSupport',
          icon: 'help-buoy-outline',
          label: translate('settings.contactSupport'),
          detail: settings.supportEmail,
          onPress: () => void Linking.openURL(`mailto:${settings.supportEmail}`).catch(() => {}),
        },
        ...DOCUMENTS.map(({ key, icon }) => ({
          key,
          icon,
          label: translate(`legal.${key}`),
          onPress: () => router.push(`/legal/${key}`),
        })),
      ]}
    />
  );
}
