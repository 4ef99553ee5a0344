import { Stack } from 'expo-router';

import { HeaderBackButton, HeaderCloseButton } from '@/ui/controls/HeaderButtons';
import { useStackOptions } from '@/ui/controls/useStackOptions';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';

const FIELD_PAGES = ['display-name', 'bio', 'username', 'city', 'interests', 'background'];

/** The overview of one's own profile, with a page for each field on top of it. */
export function EditProfileLayout() {
  const { translate } = useTranslate();
  const canvas = { backgroundColor: useTheme().canvas };

  return (
    <Stack
      screenOptions={{
        ...useStackOptions(),
        headerStyle: canvas,
        contentStyle: canvas,
        headerLeft: () => <HeaderBackButton fallback="/account/edit-profile" />,
      }}
    >
      <Stack.Screen
        name="index"
        options={{ title: translate('auth.editProfile'), headerLeft: () => <HeaderCloseButton /> }}
      />
      {FIELD_PAGES.map((name) => (
        <Stack.Screen key={name} name={name} />
      ))}
    </Stack>
  );
}
