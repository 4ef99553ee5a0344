import { PresenceHeartbeat } from '@/data/presence/PresenceHeartbeat';
import { useGuestSignalHandoff } from '@/data/recommendations/guest-signal-handoff';
import { useMessageBanners } from '@/notifications/live/useMessageBanners';
import { useNotificationRealtime } from '@/notifications/live/useNotificationRealtime';
import {
  useNotificationBadgeSync,
  useNotificationResponseNavigation,
  usePushRegistration,
} from '@/notifications/push';

/** What runs only while somebody is signed in; loaded on the first sign-in. */
export function AuthenticatedSessionRuntime() {
  usePushRegistration();
  useNotificationRealtime();
  useMessageBanners();
  useNotificationResponseNavigation();
  useNotificationBadgeSync();
  useGuestSignalHandoff();
  return <PresenceHeartbeat />;
}
