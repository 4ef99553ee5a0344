import { useQueryClient } from '@tanstack/react-query';
import type { NotificationResponse } from 'expo-notifications';
import { useEffect, useRef } from 'react';

import { useAuth, useUserId } from '@/data/session';

import { markRead, refreshNotifications } from '../mark-read';
import { notificationHref } from '../presentation';
import { refreshSubject } from '../refresh-subject';
import { openNews } from '../screen-context';
import { readText } from '../subject';
import { loadPushService } from './service';

/** Opens what a tapped push is about, also the one that started the app. */
export function useNotificationResponseNavigation() {
  const cache = useQueryClient();
  const { isLoading } = useAuth();
  const userId = useUserId();
  const lastHandled = useRef<string>(undefined);

  useEffect(() => {
    if (isLoading) return;
    let isListening = true;
    let taps: { remove: () => void } | undefined;

    async function handle({ notification: { request } }: NotificationResponse) {
      if (request.identifier === lastHandled.current) return;
      lastHandled.current = request.identifier;
      const notificationId = readText(request.content.data, 'notificationId');
      if (notificationId && userId) {
        await markRead(userId, notificationId).catch(() => {});
        refreshNotifications(cache, userId);
        refreshSubject(cache, request.content.data);
      }
      openNews(notificationHref(request.content.data, userId));
    }

    async function listen() {
      const service = await loadPushService();
      if (!isListening) return;
      // The service offers every tap again to whoever listens next, until it is cleared.
      const follow = (tap: NotificationResponse) =>
        handle(tap).then(() => service.clearLastNotificationResponse());
      taps = service.addNotificationResponseReceivedListener(
        (tap) => void follow(tap).catch(() => {}),
      );
      const launchingTap = service.getLastNotificationResponse();
      if (launchingTap) await follow(launchingTap);
    }

    listen().catch(() => {});
    return () => {
      isListening = false;
      taps?.remove();
    };
  }, [isLoading, userId, cache]);
}
