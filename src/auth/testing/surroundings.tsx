import type { Ref } from 'react';

import { supabase } from '@/data/backend';

// Import this module before any screen: it stands in for the navigator and the web view.

const mockRouter = {
  push: jest.fn(),
  replace: jest.fn(),
  back: jest.fn(),
  dismissTo: jest.fn(),
  dismissAll: jest.fn(),
  canGoBack: () => true,
  canDismiss: () => true,
};
const mockRoute = { params: {} };
const mockInject = jest.fn();

jest.mock('expo-router', () => ({
  get router() {
    return mockRouter;
  },
  useRouter: () => mockRouter,
  useNavigation: () => ({ isFocused: () => true, addListener: () => () => {} }),
  useLocalSearchParams: () => mockRoute.params,
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
  Link: jest.requireActual('react-native').Text,
  Stack: { Screen: () => null },
}));

jest.mock('react-native-webview', () => {
  const { useImperativeHandle } = jest.requireActual('react');
  const { View } = jest.requireActual('react-native');
  return {
    WebView({ ref, ...props }: { ref: Ref<unknown> }) {
      useImperativeHandle(ref, () => ({ injectJavaScript: mockInject }));
      return <View testID="web-view" {...props} />;
    },
  };
});

export { mockInject as injectJavaScript, mockRoute as route, mockRouter as router };

type Call = keyof typeof supabase.auth;

/** The auth service gives this answer to every such call. */
export const answer = (call: Call, error: object | null = null, data: object = {}) =>
  jest.spyOn(supabase.auth, call as 'signOut').mockResolvedValue({ data, error } as never);

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
});
afterAll(() => supabase.auth.stopAutoRefresh());
