import { useRouter } from 'expo-router';
import { ScrollView } from 'react-native';

import { useIsSignedOut } from '@/data/session/useIsSignedOut';
import { SettingsSection } from '@/ui/controls/SettingsSection';
import { FormSection } from '@/ui/fields/FormSection';
import { ToggleField } from '@/ui/fields/ToggleField';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { showToast } from '@/ui/overlays/toasts';
import { SignedOutView } from '@/ui/states/SignedOutView';
import { Layout } from '@/ui/tokens';

import { AccountExportError } from './export/account-export';
import { useExportAccountData } from './export/useExportAccountData';
import {
  DEFAULT_PRIVACY,
  usePrivacyPreferences,
  useUpdatePrivacyPreferences,
} from './privacy-preferences';
import { SectionHint } from './SectionHint';

const exportErrorText = (error: unknown): TextKey =>
  error instanceof AccountExportError && error.code === 'rate_limited'
    ? 'settings.privacy.exportRateLimited'
    : 'auth.errors.generic';

export function PrivacySettingsScreen() {
  const router = useRouter();
  const { translate } = useTranslate();
  const isSignedOut = useIsSignedOut();
  const { data: privacy = DEFAULT_PRIVACY } = usePrivacyPreferences();
  const update = useUpdatePrivacyPreferences();
  const { isExporting, exportData } = useExportAccountData();
  const tell = (text: TextKey) => showToast({ tone: 'error', title: translate(text) });

  if (isSignedOut) return <SignedOutView icon="shield-outline" />;
  return (
    <ScrollView contentContainerStyle={Layout.formPage}>
      <FormSection title={translate('settings.privacy.followListsTitle')}>
        <ToggleField
          variant="bare"
          label={translate('settings.privacy.followListsLabel')}
          value={privacy.followListsPublic}
          onValueChange={(followListsPublic) =>
            update.mutateAsync({ followListsPublic }).catch(() => tell('auth.errors.generic'))
          }
        />
      </FormSection>
      <SectionHint>{translate('settings.privacy.followListsHint')}</SectionHint>
      <SettingsSection
        title={translate('settings.privacy.dataTitle')}
        footer={translate('settings.privacy.exportHint')}
        rows={[
          {
            key: 'exportData',
            icon: 'download-outline',
            label: translate('settings.privacy.exportData'),
            detail: isExporting ? translate('common.loading') : undefined,
            onPress: () => void exportData().catch((error) => tell(exportErrorText(error))),
          },
        ]}
      />
      <SettingsSection
        title={translate('settings.privacy.accountTitle')}
        footer={translate('settings.privacy.deleteAccountHint')}
        rows={[
          {
            key: 'deleteAccount',
            icon: 'trash-outline',
            tone: 'danger',
            label: translate('auth.deleteAccount'),
            onPress: () => router.push('/account/delete'),
          },
        ]}
      />
    </ScrollView>
  );
}
