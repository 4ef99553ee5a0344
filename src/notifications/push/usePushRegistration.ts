import { useEffect } from 'react';
import { AppState } from 'react-native';

import { useUserId } from '@/data/session';
import { whenIdle } from '@/data/when-idle';
import { useTranslate } from '@/ui/i18n';

import {
  registerPushTokenIfWanted,
  subscribeToPushTokenRotation,
  syncPushToken,
} from '../push-token';
import { loadPushService } from './service';

const CHANNELS = [
  ['default', 'DEFAULT'],
  ['messages', 'HIGH'],
  ['offers', 'HIGH'],
  ['reviews', 'DEFAULT'],
  ['follows', 'DEFAULT'],
  ['wishlist', 'DEFAULT'],
  ['engagement', 'LOW'],
  ['moderation', 'HIGH'],
] as const;

type ChannelId = (typeof CHANNELS)[number][0];

async function ensureAndroidNotificationChannels(nameFor: (id: ChannelId) => string) {
  const { setNotificationChannelAsync, AndroidImportance } = await loadPushService();
  await Promise.all(
    CHANNELS.map(([id, importance]) =>
      setNotificationChannelAsync(id, {
        name: nameFor(id),
        importance: AndroidImportance[importance],
      }),
    ),
  );
}

/** Keeps this device registered for pushes. What fails is tried again at the next occasion. */
export function usePushRegistration() {
  const userId = useUserId();
  const { translate } = useTranslate();

  useEffect(() => {
    ensureAndroidNotificationChannels((id) =>
      translate(`settings.notifications.categories.${id}`),
    ).catch(() => {});
  }, [translate]);

  useEffect(() => {
    if (!userId) return;
    const cancelRegistration = whenIdle(
      () => void registerPushTokenIfWanted(userId).catch(() => {}),
    );
    const returns = AppState.addEventListener('change', (state) => {
      if (state === 'active') syncPushToken(userId).catch(() => {});
    });
    const stopRotation = subscribeToPushTokenRotation(userId);
    return () => {
      cancelRegistration();
      returns.remove();
      stopRotation();
    };
  }, [userId]);
}
