import { Stack } from 'expo-router';

import { useTranslate, type TextKey } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';

/** The moderators' tools exist only on the web; a phone that follows a link to them says so. */
function WebOnlyScreen({ titleKey }: { titleKey: TextKey }) {
  const { translate } = useTranslate();
  return (
    <>
      <Stack.Screen options={{ title: translate(titleKey) }} />
      <EmptyState icon="shield-checkmark-outline" title={translate('moderation.admin.webOnly')} />
    </>
  );
}

export const ModerationQueueScreen = () => <WebOnlyScreen titleKey="moderation.admin.title" />;

export const ModerationReportScreen = () => (
  <WebOnlyScreen titleKey="moderation.admin.detailTitle" />
);

export const ModerationAppealsScreen = () => (
  <WebOnlyScreen titleKey="moderation.admin.appeals.title" />
);

export const ModerationAppealScreen = () => (
  <WebOnlyScreen titleKey="moderation.admin.appeals.detailTitle" />
);
