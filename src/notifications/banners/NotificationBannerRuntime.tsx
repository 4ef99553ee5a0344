import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { DesktopHeaderHeight } from '@/ui/ScreenShell';
import { Space } from '@/ui/tokens';

import { useMarkNotificationRead } from '../mark-read';
import { openNews } from '../screen-context';
import { NotificationBanner } from './NotificationBanner';
import { dismissBanner, dismissOverflow, type BannerSnapshot, type QueuedBanner } from './queue';

/** The first banner of the queue, or one that counts those which came too fast. */
export function NotificationBannerRuntime({ state }: { state: BannerSnapshot }) {
  const { translate } = useTranslate();
  const markRead = useMarkNotificationRead();
  const isDesktop = useIsDesktop();
  const insets = useSafeAreaInsets();
  const [head] = state.queue;
  if (!head && state.overflow === 0) return null;

  function open({ id, notificationId, href }: QueuedBanner) {
    dismissBanner(id);
    if (notificationId) markRead.mutate(notificationId);
    openNews(href);
  }

  function openAll() {
    dismissOverflow();
    openNews('/notifications');
  }

  const top = (isDesktop ? DesktopHeaderHeight : insets.top) + Space.sm;
  const card = {
    topInset: top,
    visibleUntil: state.visibleUntil,
    accessibilityHint: translate('notifications.toast.openHint'),
  };

  return (
    // On iOS the banner lies in a window of its own, outside the app's gesture root.
    <GestureHandlerRootView
      testID="notification-banner-runtime"
      style={[
        { position: 'absolute', top, right: Space.lg, zIndex: 100, pointerEvents: 'box-none' },
        isDesktop ? { width: 400 } : { left: Space.lg },
      ]}
    >
      {head ? (
        <NotificationBanner
          key={head.id}
          {...card}
          words={head}
          onPress={() => open(head)}
          onDismiss={() => dismissBanner(head.id)}
        />
      ) : (
        <NotificationBanner
          key="overflow"
          {...card}
          words={{
            title: translate('notifications.banner.overflow', { count: state.overflow }),
            icon: 'notifications-outline',
            tone: 'brand',
          }}
          onPress={openAll}
          onDismiss={dismissOverflow}
        />
      )}
    </GestureHandlerRootView>
  );
}
