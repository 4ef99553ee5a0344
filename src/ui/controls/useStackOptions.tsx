import type { ReactElement } from 'react';

import { useTheme } from '../theme';
import { MaxContentWidth, Space } from '../tokens';
import { HeaderBackButton } from './HeaderButtons';
import { AdaptiveHeaderTitle } from './Text';

/**
 * A browser's header spans the window. This brings its buttons to the edges of the page's column,
 * and lets a long title give way to them.
 */
export function headerOver(columnWidth: number): object {
  if (process.env.EXPO_OS !== 'web') return {};
  const margin = `max(0px, 50% - ${columnWidth / 2 - Space.xs}px)`;
  return {
    headerLeftContainerStyle: { minWidth: 'auto', marginStart: margin },
    headerRightContainerStyle: { minWidth: 'auto', marginEnd: margin },
    headerTitleContainerStyle: { flexShrink: 1, marginHorizontal: 0 },
  };
}

/** iOS 26 puts each button of a header on glass, unless it comes as an item that hides it. */
const itemOf = (element: ReactElement) => () => [
  { type: 'custom', element, hidesSharedBackground: true } as const,
];

export const headerStart = (button: ReactElement) => ({
  headerLeft: () => button,
  unstable_headerLeftItems: itemOf(button),
});

export const headerEnd = (button?: ReactElement) => ({
  headerRight: button && (() => button),
  unstable_headerRightItems: button && itemOf(button),
});

/** The header and the background that every stack of screens starts from. */
export function useStackOptions() {
  const theme = useTheme();
  return {
    ...headerOver(MaxContentWidth),
    title: '',
    headerStyle: { backgroundColor: theme.background },
    headerShadowVisible: false,
    headerTintColor: theme.tint,
    headerTitleAlign: 'center',
    headerTitle: ({ children }: { children: string }) =>
      !!children && <AdaptiveHeaderTitle color={theme.text}>{children}</AdaptiveHeaderTitle>,
    headerBackVisible: false,
    ...headerStart(<HeaderBackButton />),
    contentStyle: { backgroundColor: theme.background },
  } as const;
}
