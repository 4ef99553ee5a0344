import { Stack, type NativeStackNavigationOptions } from 'expo-router';
import { Header } from 'expo-router/react-navigation';

import { useUserId } from '@/data/session';
import { FORM_WIDTH } from '@/sell/form/column';
import { HeaderCloseButton } from '@/ui/controls/HeaderButtons';
import { headerOver, headerStart, useStackOptions } from '@/ui/controls/useStackOptions';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { ModalFrame } from '@/ui/ModalFrame';
import { loadDialogs } from '@/ui/overlays/DialogHost';
import { CoverablePage } from '@/ui/overlays/PageCover';
import { stackScreenLayout, type ScreenLayoutProps } from '@/ui/states/ScreenCode';
import { FormContentWidth } from '@/ui/tokens';

import { useFetchAhead } from './useFetchAhead';

const WITHOUT_HEADER = [
  '(tabs)',
  'search/index',
  'search/results',
  'listing/[id]/index',
  'chat/[id]',
  'user/[id]',
  'notifications',
];

/** These name themselves, and are no wider than a form. */
const NARROW = [
  'saved-searches',
  'support',
  'legal/terms',
  'legal/privacy',
  'legal/ai',
  'legal/delete-account',
  'moderation/[id]',
  'moderation/appeals/[id]',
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

/** These lay themselves out in a wide window. */
const MODAL_STACKS = ['(auth)', 'account/edit-profile'];

const PRESENTED = ['listing/new', ...MODAL_STACKS, ...MODALS.map(([name]) => name)];

/** What somebody is likely to open next: a page whose code isn't there yet stands blank for a moment. */
const FOR_EVERYBODY = [
  loadDialogs,
  'listing/[id]/index',
  'search/results',
  'search/index',
  'notifications',
  'user/[id]',
];

const { connection } = (globalThis.navigator ?? {}) as { connection?: { saveData: boolean } };
/** The form alone weighs more than all others together. */
const FORM = connection?.saveData ? [] : ['listing/new'];
const FOR_MEMBERS = [...FOR_EVERYBODY, 'chat/[id]', ...FORM];

const closable = headerStart(<HeaderCloseButton />);

const narrow = headerOver(FormContentWidth);
const overListingForm = headerOver(FORM_WIDTH);

const IS_WEB = process.env.EXPO_OS === 'web';
const IS_IOS = process.env.EXPO_OS === 'ios';

// In a browser the header of a modal page belongs inside its frame, so the stack draws none.
const modal = { presentation: 'modal', ...(IS_WEB && { header: () => null }) } as const;

type Route = { key: string; name: string };
type Placed = { route: Route; navigation: { getState: () => { routes: Route[] } } };

/**
 * Above a page that is presented, iOS presents the next one too. As a sheet it would begin lower
 * than a page without the stack's header can know, and end below the keyboard.
 */
function withoutHeader({ route, navigation }: Placed): NativeStackNavigationOptions {
  const { routes } = navigation.getState();
  const place = routes.findIndex(({ key }) => key === route.key);
  const isAbovePresented =
    IS_IOS && routes.slice(0, place).some(({ name }) => PRESENTED.includes(name));
  return { headerShown: false, ...(isAbovePresented && { presentation: 'fullScreenModal' }) };
}

function screenLayout(props: ScreenLayoutProps & { options: NativeStackNavigationOptions }) {
  const { route, options } = props;
  const screen = stackScreenLayout(props);
  if (IS_IOS) return <CoverablePage>{screen}</CoverablePage>;
  if (!IS_WEB || options.presentation !== 'modal' || MODAL_STACKS.includes(route.name))
    return screen;
  return (
    <ModalFrame>
      {options.headerShown !== false && <Header {...options} title={options.title ?? ''} />}
      {screen}
    </ModalFrame>
  );
}

export function RootStack() {
  const screenOptions = useStackOptions();
  const { translate } = useTranslate();
  const isGuest = useUserId() === null;
  useFetchAhead(isGuest ? FOR_EVERYBODY : FOR_MEMBERS);

  return (
    <Stack screenOptions={screenOptions} screenLayout={screenLayout}>
      {WITHOUT_HEADER.map((name) => (
        <Stack.Screen key={name} name={name} options={withoutHeader} />
      ))}
      <Stack.Screen
        name="listing/new"
        options={{
          ...overListingForm,
          ...closable,
          title: translate('listing.newTitle'),
          // The form hides all below it, which a browser would leave within reach of the keys.
          presentation: process.env.EXPO_OS === 'web' ? 'card' : 'transparentModal',
          animation: 'none',
        }}
      />
      <Stack.Screen
        name="listing/[id]/edit"
        options={{ ...overListingForm, title: translate('listing.editTitle') }}
      />
      <Stack.Screen
        name="review/[saleId]"
        options={{ ...narrow, title: translate('reviews.title') }}
      />
      <Stack.Screen name="sale/[saleId]" options={{ title: translate('reviews.detail.title') }} />
      {NARROW.map((name) => (
        <Stack.Screen key={name} name={name} options={narrow} />
      ))}
      {MODAL_STACKS.map((name) => (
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
          options={{
            ...(name !== 'drafts' && narrow),
            ...closable,
            ...modal,
            title: translate(title),
          }}
        />
      ))}
    </Stack>
  );
}
