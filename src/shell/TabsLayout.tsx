import { Tabs, useRouter } from 'expo-router';
import type { ComponentProps } from 'react';
import { Text, View, type ColorValue } from 'react-native';

import { totalUnread, useConversationUnreadCounts } from '@/data/conversations/unread-counts';
import { useAuth } from '@/data/session';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { AdaptiveHeaderTitle } from '@/ui/controls/Text';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { useBottomSafeInset, useIsDesktop, useTabBarHeight } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { spoken } from '@/ui/spoken';
import { tabScreenLayout } from '@/ui/states/ScreenCode';
import { useTheme } from '@/ui/theme';
import { MaxFontScale, Space, TabBarBasePad, Type } from '@/ui/tokens';

import { SellButton, SellTabButton } from './SellButton';
import { TabBarBackground } from './TabBarBackground';
import { useFetchAhead } from './useFetchAhead';

type TabIconProps = { color: ColorValue; focused: boolean };

function ChatsTabIcon({ color, focused }: TabIconProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const count = totalUnread(useConversationUnreadCounts().data);
  return (
    // In a column, phones would squeeze the badge to the width of the icon.
    <View style={{ flexDirection: 'row' }}>
      <Icon name={focused ? 'chatbubbles' : 'chatbubbles-outline'} size="lg" color={color} />
      <UnreadBadge
        count={count}
        collar={theme.chrome}
        accessibilityLabel={translate('notifications.unread', { count })}
        style={{ top: -6, right: -10 }}
      />
    </View>
  );
}

function TabLabel({ color, label }: { color: ColorValue; label: string }) {
  return (
    <Text
      accessibilityLabel={label}
      numberOfLines={1}
      adjustsFontSizeToFit
      maxFontSizeMultiplier={MaxFontScale.chrome}
      style={[
        Type.micro,
        {
          color,
          lineHeight: 14,
          marginTop: Space.hair,
          // Into the tab's inner space, which large text needs.
          marginHorizontal: -Space.xs,
          maxWidth: '120%',
          flexShrink: 0,
          alignSelf: 'stretch',
          textAlign: 'center',
        },
      ]}
    >
      {label}
    </Text>
  );
}

const tabIcon = (focusedName: IconName, name: IconName) =>
  function TabIcon({ color, focused }: TabIconProps) {
    return <Icon name={focused ? focusedName : name} size="lg" color={color} />;
  };

const TABS = [
  { name: 'index', label: 'tabs.home', icon: tabIcon('home', 'home-outline') },
  { name: 'nearby', label: 'tabs.nearby', icon: tabIcon('location', 'location-outline') },
  { name: 'sell', label: 'tabs.sell', icon: SellButton },
  { name: 'chats', label: 'tabs.chats', icon: ChatsTabIcon },
  { name: 'profile', label: 'tabs.profile', icon: tabIcon('person', 'person-outline') },
] as const;

type TabListeners = ComponentProps<typeof Tabs.Screen>['listeners'];

export function TabsLayout() {
  const theme = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();
  const { session, isLoading } = useAuth();
  const isDesktop = useIsDesktop();
  const height = useTabBarHeight();
  const paddingBottom = useBottomSafeInset() || TabBarBasePad;
  useFetchAhead(session ? ['nearby', 'chats', 'profile'] : ['nearby']);

  const unread = totalUnread(useConversationUnreadCounts().data);
  // The navigator draws every icon twice, so a screen reader would read the badge twice.
  const chatsLabel = spoken(
    translate('tabs.chats'),
    unread > 0 && translate('notifications.unread', { count: unread }),
  );

  const forMembers: TabListeners = {
    tabPress: (event) => {
      if (isLoading || session) return;
      event.preventDefault();
      router.push('/(auth)/welcome');
    },
  };
  const listeners: Partial<Record<(typeof TABS)[number]['name'], TabListeners>> = {
    chats: forMembers,
    profile: forMembers,
    sell: {
      tabPress: (event) => {
        event.preventDefault();
        router.navigate('/listing/new');
      },
    },
  };

  return (
    <Tabs
      detachInactiveScreens
      // A browser's back retraces every step; a phone's leads home.
      backBehavior={process.env.EXPO_OS === 'web' ? 'fullHistory' : 'firstRoute'}
      screenLayout={tabScreenLayout}
      screenOptions={{
        animation: 'none',
        lazy: true,
        freezeOnBlur: true,
        headerShown: false,
        headerStyle: { backgroundColor: theme.chrome },
        headerTintColor: theme.chromeText,
        headerShadowVisible: false,
        headerTitle: ({ children }) => (
          <AdaptiveHeaderTitle color={theme.chromeText}>{children}</AdaptiveHeaderTitle>
        ),
        tabBarActiveTintColor: theme.accentOnChrome,
        tabBarInactiveTintColor: theme.chromeMuted,
        tabBarLabelPosition: 'below-icon',
        tabBarHideOnKeyboard: true,
        // A browser's keys follow the page's order, and would never get past a feed without end.
        tabBarPosition: process.env.EXPO_OS === 'web' ? 'top' : 'bottom',
        tabBarBackground: () => (isDesktop ? null : <TabBarBackground />),
        tabBarStyle: isDesktop
          ? { display: 'none' }
          : {
              position: 'absolute',
              zIndex: 1,
              height,
              paddingTop: Space.sm,
              paddingBottom,
              paddingHorizontal: Space.sm,
              borderTopWidth: 0,
              borderBottomWidth: 0,
              backgroundColor: 'transparent',
              elevation: 0,
            },
      }}
    >
      {TABS.map(({ name, label, icon: TabIcon }) => (
        <Tabs.Screen
          key={name}
          name={name}
          listeners={listeners[name]}
          options={{
            title: translate(label),
            headerShown: name === 'sell',
            tabBarIcon: ({ color, focused }) => <TabIcon color={color} focused={focused} />,
            tabBarLabel: ({ color }) => <TabLabel color={color} label={translate(label)} />,
            ...(name === 'chats' && { tabBarAccessibilityLabel: chatsLabel }),
            ...(name === 'sell' && { tabBarButton: (props) => <SellTabButton {...props} /> }),
          }}
        />
      ))}
    </Tabs>
  );
}
