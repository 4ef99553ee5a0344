import { presentForegroundPush } from './foreground';

let service: Promise<typeof import('expo-notifications')> | undefined;

/** The phone's notification service, started on first use. */
export function loadPushService() {
  service ??= import('expo-notifications').then((loaded) => {
    loaded.setNotificationHandler({
      handleNotification: async ({ request }) => presentForegroundPush(request.content),
    });
    return loaded;
  });
  return service;
}
