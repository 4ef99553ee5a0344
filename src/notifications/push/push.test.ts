import { sql, withLocalBackend } from '@/data/testing/local-backend';

import AsyncStorage from '@react-native-async-storage/async-storage';
import { waitFor } from '@testing-library/react-native';
import * as Notifications from 'expo-notifications';
import { router } from 'expo-router';

import { countSent, disturb, restoreNetwork } from '@/data/testing/network';
import { createAccount, openScreen, signInAsNewPerson } from '@/data/testing/people';

import { SUPPORTED_LANGUAGES, translatorOf } from '@/ui/i18n';

import { pushText } from '../../../supabase/functions/send-push/text';
import { notificationText } from '../presentation';
import type { NotificationType } from '../record';
import { setActiveConversation } from '../screen-context';
import { registerPushToken, switchPush, syncPushToken, unregisterPushToken } from '../push-token';
import {
  useNotificationBadgeSync,
  useNotificationResponseNavigation,
  usePushRegistration,
} from '.';
import { getPushEnabled, setPushEnabled } from './switch';

const mockPhone = { permission: 'granted', token: 'first' };

jest.mock('expo-device', () => ({ isDevice: true }));
jest.mock('expo-constants', () => ({
  ...jest.requireActual('expo-constants'),
  __esModule: true,
  default: { expoConfig: { extra: { eas: { projectId: 'project' } } } },
}));
jest.mock('expo-notifications', () => ({
  AndroidImportance: { LOW: 'low', DEFAULT: 'default', HIGH: 'high' },
  getPermissionsAsync: async () => ({ status: mockPhone.permission }),
  requestPermissionsAsync: jest.fn(async () => ({ status: mockPhone.permission })),
  getExpoPushTokenAsync: async ({ devicePushToken }: { devicePushToken?: { data: string } }) => ({
    data: `relay-${devicePushToken?.data ?? mockPhone.token}`,
  }),
  addPushTokenListener: jest.fn(() => ({ remove() {} })),
  addNotificationResponseReceivedListener: jest.fn(() => ({ remove() {} })),
  getLastNotificationResponse: jest.fn(),
  clearLastNotificationResponse: jest.fn(),
  setBadgeCountAsync: jest.fn(),
  setNotificationChannelAsync: jest.fn(),
  setNotificationHandler: jest.fn(),
}));

const service = jest.mocked(Notifications);
const backend = withLocalBackend();
let me = '';

beforeEach(async () => {
  restoreNetwork();
  await AsyncStorage.clear();
  Object.assign(mockPhone, { permission: 'granted', token: 'first' });
  me = (await signInAsNewPerson(backend.current)).id;
});

const tokens = async () =>
  (await sql('select token from push_tokens where user_id = $1', me)).map(({ token }) => token);

test("a start registers the device; a new token is exchanged for the relay's and replaces it", async () => {
  await openScreen(usePushRegistration);
  await waitFor(async () => expect(await AsyncStorage.getItem('brivola:push-token')).toBeTruthy());
  expect(await tokens()).toEqual(['relay-first']);
  expect(service.setNotificationChannelAsync).toHaveBeenCalledTimes(8);

  service.addPushTokenListener.mock.lastCall![0]({ type: 'android', data: 'second' });
  await waitFor(async () => expect(await tokens()).toEqual(['relay-second']));
  await waitFor(async () =>
    expect(await AsyncStorage.getItem('brivola:push-token')).toContain('relay-second'),
  );
});

test.each([
  ['the permission is withdrawn', async () => void (mockPhone.permission = 'denied')],
  ['the switch is turned off', () => setPushEnabled(false)],
])('a return to the app sends nothing, until %s', async (_, change) => {
  await registerPushToken(me);
  await syncPushToken(me);
  expect(countSent(/push_tokens/)).toBe(1);
  await change();
  await syncPushToken(me);
  expect(await tokens()).toEqual([]);
});

test('the return from the permission prompt leaves a switch that was just turned on alone', async () => {
  await setPushEnabled(false);
  mockPhone.permission = 'undetermined';
  let returned: Promise<void> | undefined;
  service.requestPermissionsAsync.mockImplementationOnce(async () => {
    mockPhone.permission = 'granted';
    returned = syncPushToken(me);
    return { status: 'granted' } as never;
  });

  await switchPush(me, true);
  await returned;
  expect([await tokens(), await getPushEnabled()]).toEqual([['relay-first'], true]);
  expect(countSent(/push_tokens/)).toBe(1);
});

test('the last position of the switch decides, and a failure leaves it where it was', async () => {
  disturb(/push_tokens/, { delayMs: 100 });
  await Promise.all([switchPush(me, true), switchPush(me, false)]);
  expect([await tokens(), await getPushEnabled()]).toEqual([[], false]);

  disturb(/push_tokens/, 'cut');
  await expect(switchPush(me, true)).rejects.toBeDefined();
  expect(await getPushEnabled()).toBe(false);
});

test('a removal that failed can be repeated', async () => {
  await registerPushToken(me);
  mockPhone.permission = 'denied';
  disturb(/push_tokens/, { status: 500 });
  await expect(unregisterPushToken()).rejects.toBeDefined();
  await unregisterPushToken();
  expect(await tokens()).toEqual([]);
});

test.each([
  ['wants pushes', true, ['relay-first']],
  ['wants none', false, []],
])(
  'the next person on a phone, who %s, ends those of one who left offline',
  async (_, isOn, own) => {
    const former = me;
    await registerPushToken(former);
    disturb(/push_tokens/, 'cut', 2);
    await expect(unregisterPushToken()).rejects.toBeDefined();
    me = (await signInAsNewPerson(backend.current)).id;
    await expect(registerPushToken(me)).rejects.toBeDefined();

    await setPushEnabled(isOn);
    await syncPushToken(me);
    expect(await sql('select token from push_tokens where user_id = $1', former)).toEqual([]);
    expect(await tokens()).toEqual(own);
  },
);

const tapOn = (identifier: string, data: object) =>
  ({ notification: { request: { identifier, content: { data } } } }) as never;

test('the tap that started the app is followed once, and lowers the badge', async () => {
  const { id: actorId } = await createAccount(backend.current);
  await sql('insert into user_follows (follower_id, following_id) values ($1, $2)', actorId, me);
  const [row] = await sql('select id from notifications where user_id = $1', me);
  await openScreen(useNotificationBadgeSync);
  await waitFor(() => expect(service.setBadgeCountAsync).toHaveBeenLastCalledWith(1));

  const tap = tapOn('start', { type: 'new_follower', actorId, notificationId: row!.id });
  const push = jest.spyOn(router, 'push').mockImplementation(() => {});
  service.getLastNotificationResponse.mockReturnValue(tap);
  await openScreen(useNotificationResponseNavigation);
  await waitFor(() => expect(service.clearLastNotificationResponse).toHaveBeenCalled());
  const [hear] = service.addNotificationResponseReceivedListener.mock.lastCall!;
  hear(tap);
  // The chat on show holds what is being written.
  setActiveConversation('open');
  hear(tapOn('later', { conversationId: 'open' }));

  await waitFor(() => expect(service.setBadgeCountAsync).toHaveBeenLastCalledWith(0));
  expect(push.mock.calls).toEqual([[`/user/${actorId}`]]);
});

/** The switch of the settings that silences each type; nobody silences the moderators. */
const CATEGORIES: Record<NotificationType, string> = {
  offer_received: 'offers',
  offer_accepted: 'offers',
  offer_rejected: 'offers',
  offer_countered: 'offers',
  listing_sold: 'offers',
  review_received: 'reviews',
  review_replied: 'reviews',
  review_followup: 'reviews',
  new_follower: 'follows',
  listing_published: 'follows',
  price_drop: 'wishlist',
  saved_search_match: 'wishlist',
  favorite_milestone: 'engagement',
  report_filed: 'moderation',
  listing_removed: 'moderation',
  report_resolved: 'moderation',
  account_suspended: 'moderation',
  appeal_filed: 'moderation',
  appeal_resolved: 'moderation',
};

test('the push of every type has its switch', async () => {
  const rows = await sql<{ type: string; category: string }>(
    'select type, private.push_category(type) as category from unnest($1::text[]) as type',
    Object.keys(CATEGORIES),
  );
  expect(Object.fromEntries(rows.map((row) => [row.type, row.category]))).toEqual(CATEGORIES);
});

test.each(SUPPORTED_LANGUAGES)('in %s the push of every type reads like its row', (locale) => {
  const push = { id: 1, tokens: [], category: '', kind: null, sender_name: null, body: null };
  for (const type of Object.keys(CATEGORIES)) {
    for (const more of [{ count: 1 }, { count: 2, outcome: 'granted', reason: 'scam' }]) {
      const params = { amount: 900, oldAmount: 1200, searchLabel: 'Bicis', ...more };
      const row = notificationText({ type, params, title: '', body: '' }, translatorOf(locale));
      expect([type, pushText({ ...push, type, params, locale, data: {} })]).toEqual([type, row]);
    }
  }
});
