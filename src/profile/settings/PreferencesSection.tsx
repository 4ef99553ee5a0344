import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { useLanguagePreference } from '@/data/language';
import { SettingsSection, type SettingsRow } from '@/ui/controls/SettingsSection';
import { SelectField } from '@/ui/fields/SelectField';
import { SUPPORTED_LANGUAGES, useTranslate } from '@/ui/i18n';
import { useThemePreference } from '@/ui/theme';

const THEMES = ['system', 'light', 'dark'] as const;
const LANGUAGES = ['system', ...SUPPORTED_LANGUAGES] as const;

export function PreferencesSection({ isSignedIn }: { isSignedIn: boolean }) {
  const router = useRouter();
  const { translate } = useTranslate();
  const theme = useThemePreference();
  const language = useLanguagePreference();
  const [themeRequest, setThemeRequest] = useState(0);
  const [languageRequest, setLanguageRequest] = useState(0);
  const themeLabel = translate('settings.appearance');
  const languageLabel = translate('settings.language.label');

  const rows: SettingsRow[] = [
    {
      key: 'appearance',
      icon: 'color-palette-outline',
      label: themeLabel,
      detail: translate(`settings.theme.${theme.preference}`),
      onPress: () => setThemeRequest(themeRequest + 1),
    },
    {
      key: 'language',
      icon: 'language-outline',
      label: languageLabel,
      detail: translate(`settings.language.${language.preference}`),
      onPress: () => setLanguageRequest(languageRequest + 1),
    },
  ];
  if (isSignedIn) {
    rows.push({
      key: 'notifications',
      icon: 'notifications-outline',
      label: translate('settings.notifications.title'),
      onPress: () => router.push('/settings/notifications'),
    });
  }

  return (
    <View>
      <SettingsSection title={translate('settings.preferences')} rows={rows} />
      <SelectField
        hideTrigger
        sheetSize="auto"
        label={themeLabel}
        placeholder={themeLabel}
        options={THEMES.map((id) => ({ id, label: translate(`settings.theme.${id}`) }))}
        value={theme.preference}
        onChange={theme.setPreference}
        openRequest={themeRequest}
      />
      <SelectField
        hideTrigger
        sheetSize="auto"
        label={languageLabel}
        placeholder={languageLabel}
        options={LANGUAGES.map((id) => ({ id, label: translate(`settings.language.${id}`) }))}
        value={language.preference}
        onChange={language.setPreference}
        openRequest={languageRequest}
      />
    </View>
  );
}
