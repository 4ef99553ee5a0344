import { Stack } from 'expo-router';

import { HeaderCloseButton } from '@/ui/controls/HeaderButtons';
import { useStackOptions } from '@/ui/controls/useStackOptions';
import { useTranslate, type TextKey } from '@/ui/i18n';

const WITHOUT_HEADER = [
  '(tabs)',
  'search/index',
  'search/results',
  'listing/[id]/index',
  'chat/[id]',
  'user/[id]',
  'notifications',
];

const WITH_TITLE: [name: string, title: TextKey][] = [
  ['listing/[id]/edit', 'listing.editTitle'],
  ['review/[saleId]', 'reviews.title'],
  ['sale/[saleId]', 'reviews.detail.title'],
];

const MODALS: [name: string, title: TextKey][] = [
  ['drafts', 'drafts.title'],
  ['account/change-password', 'auth.changePassword'],
  ['account/change-email', 'auth.changeEmail'],
  ['account/delete', 'auth.deleteAccount'],
  ['settings/index', 'settings.title'],
  ['settings/notifications', 'settings.notifications.title'],
  ['settings/privacy', 'settings.privacy.title'],
  ['settings/verify-phone', 'settings.verifyPhone.title'],
  ['blocked-users', 'moderation.block.listTitle'],
  ['account-status', 'moderation.accountStatus.title'],
  ['appeal', 'moderation.appeal.title'],
];

const closable = { headerLeft: () => <HeaderCloseButton /> };

export function RootStack() {
  const screenOptions = useStackOptions();
  const { translate } = useTranslate();

  return (
    <Stack screenOptions={screenOptions}>
      {WITHOUT_HEADER.map((name) => (
        <Stack.Screen key={name} name={name} options={{ headerShown: false }} />
      ))}
      <Stack.Screen
        name="listing/new"
        options={{
          ...closable,
          title: translate('listing.newTitle'),
          // The form hides all below it, which a browser would leave within reach of the keys.
          presentation: process.env.EXPO_OS === 'web' ? 'card' : 'transparentModal',
          animation: 'none',
        }}
      />
      {WITH_TITLE.map(([name, title]) => (
        <Stack.Screen key={name} name={name} options={{ title: translate(title) }} />
      ))}
      {['(auth)', 'account/edit-profile'].map((name) => (
        <Stack.Screen
          key={name}
          name={name}
          options={{ headerShown: false, presentation: 'modal' }}
        />
      ))}
      {MODALS.map(([name, title]) => (
        <Stack.Screen
          key={name}
          name={name}
          options={{ ...closable, title: translate(title), presentation: 'modal' }}
        />
      ))}
    </Stack>
  );
}
