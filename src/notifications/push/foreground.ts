import type { NotificationBehavior, NotificationContent } from 'expo-notifications';

import { hasDelivered, PUSH_FALLBACK_MS, showBanner } from '../banners/queue';
import {
  decideBannerPresentation,
  MESSAGE_VISUAL,
  notificationHref,
  notificationVisual,
} from '../presentation';
import { currentScreenContext } from '../screen-context';
import { readText } from '../subject';

type Push = Pick<NotificationContent, 'title' | 'body' | 'data'>;

/** Shows the push as a banner unless the live feed has told of the same event by then. */
function pushFallbackBanner({ title, body, data }: Push) {
  const notificationId = readText(data, 'notificationId');
  const messageId = readText(data, 'messageId');
  if (!notificationId && !messageId) return;
  const dedupeKey = notificationId ? `notification:${notificationId}` : `message:${messageId}`;
  const type = readText(data, 'type');
  const { icon, tone } = type ? notificationVisual(type) : MESSAGE_VISUAL;

  setTimeout(() => {
    if (hasDelivered(dedupeKey)) return;
    showBanner({
      dedupeKey,
      notificationId,
      title: title ?? '',
      body: body ?? undefined,
      icon,
      tone,
      thumbnailUrl: readText(data, 'imageUrl'),
      href: notificationHref(data, null),
    });
  }, PUSH_FALLBACK_MS);
}

/** While the app is open its own banner takes the place of the system's. */
export function presentForegroundPush(push: Push): NotificationBehavior {
  const isNews = decideBannerPresentation(push.data ?? {}, currentScreenContext(null)) === 'banner';
  if (isNews) pushFallbackBanner(push);
  return {
    shouldShowBanner: false,
    shouldShowList: isNews,
    shouldPlaySound: isNews,
    shouldSetBadge: true,
  };
}
