import { useIsFocused, useRouter } from 'expo-router';

import { useIsModerator } from '@/moderation/data';
import { SettingsSection } from '@/ui/controls/SettingsSection';
import { useTranslate } from '@/ui/i18n';

const HAS_MODERATION_TOOLS = process.env.EXPO_OS === 'web';

/** A moderator's way to the reports, which only the web app carries. */
export function ModerationSection() {
  const router = useRouter();
  const { translate } = useTranslate();
  const isFocused = useIsFocused();
  const { data: isModerator } = useIsModerator({ enabled: HAS_MODERATION_TOOLS && isFocused });
  if (!HAS_MODERATION_TOOLS || !isModerator) return null;

  return (
    <SettingsSection
      title={translate('profile.sections.moderation')}
      rows={[
        {
          key: 'moderation',
          icon: 'shield-checkmark-outline',
          label: translate('moderation.admin.entry'),
          onPress: () => router.push('/moderation'),
        },
      ]}
    />
  );
}
