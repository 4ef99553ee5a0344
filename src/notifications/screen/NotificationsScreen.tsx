import { View } from 'react-native';

import { useUserId } from '@/data/session';
import { PageTopBar } from '@/ui/controls/PageTopBar';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';
import { ScreenShell } from '@/ui/ScreenShell';
import { SignedOutView } from '@/ui/states/SignedOutView';

import { COLUMN } from './column';
import { NotificationList } from './NotificationList';

export function NotificationsScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  const title = translate('notifications.title');
  useScreenTitle(title);

  return (
    <ScreenShell>
      <View style={COLUMN}>
        <PageTopBar title={title} />
      </View>
      {userId === null ? (
        <SignedOutView icon="notifications-outline" />
      ) : (
        <NotificationList userId={userId} />
      )}
    </ScreenShell>
  );
}
