import { useTheme } from '../theme';
import { HeaderBackButton } from './HeaderButtons';
import { AdaptiveHeaderTitle } from './Text';

/** The header and the background that every stack of screens starts from. */
export function useStackOptions() {
  const theme = useTheme();
  return {
    title: '',
    headerStyle: { backgroundColor: theme.background },
    headerShadowVisible: false,
    headerTintColor: theme.tint,
    headerTitleAlign: 'center',
    headerTitle: ({ children }: { children: string }) => (
      <AdaptiveHeaderTitle color={theme.text}>{children}</AdaptiveHeaderTitle>
    ),
    headerBackVisible: false,
    headerLeft: () => <HeaderBackButton />,
    contentStyle: { backgroundColor: theme.background },
  } as const;
}
