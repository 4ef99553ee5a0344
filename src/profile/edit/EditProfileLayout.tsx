import { Stack } from 'expo-router';
import { useWindowDimensions, View } from 'react-native';

import { HeaderBackButton, HeaderCloseButton } from '@/ui/controls/HeaderButtons';
import { headerOver, headerStart, useStackOptions } from '@/ui/controls/useStackOptions';
import { useTranslate } from '@/ui/i18n';
import { stackScreenLayout } from '@/ui/states/ScreenCode';
import { useTheme } from '@/ui/theme';
import { FormContentWidth } from '@/ui/tokens';

const FIELD_PAGES = ['display-name', 'bio', 'username', 'city', 'interests', 'background'];

/** What the title leaves free for the back button and "Save", so that it wraps before it meets them. */
const BUTTONS_ROOM = 180;

/** The overview of one's own profile, with a page for each field on top of it. */
export function EditProfileLayout() {
  const { translate } = useTranslate();
  const options = useStackOptions();
  const { width } = useWindowDimensions();
  const canvas = { backgroundColor: useTheme().canvas };

  return (
    <Stack
      screenLayout={stackScreenLayout}
      screenOptions={{
        ...options,
        headerTitle: (title) => (
          <View style={{ maxWidth: width - BUTTONS_ROOM }}>{options.headerTitle(title)}</View>
        ),
        headerStyle: canvas,
        contentStyle: canvas,
        ...headerStart(<HeaderBackButton fallback="/account/edit-profile" />),
      }}
    >
      <Stack.Screen
        name="index"
        options={{ title: translate('auth.editProfile'), ...headerStart(<HeaderCloseButton />) }}
      />
      {FIELD_PAGES.map((name) => (
        <Stack.Screen key={name} name={name} options={headerOver(FormContentWidth)} />
      ))}
    </Stack>
  );
}
