import type { ReactNode } from 'react';
import { Platform, useWindowDimensions, View, type ViewStyle } from 'react-native';

import { BrandWordmark } from './controls/BrandWordmark';
import { useIsDesktop } from './device';
import { useTheme } from './theme';
import { Layout, Radius, Shadows, Space } from './tokens';

const SIZES = {
  narrow: { width: 480, maxHeight: 650 },
  wide: { width: 600, maxHeight: 720 },
} as const;

const WORDMARK_FROM_HEIGHT = 760;

type ModalFrameProps = {
  size?: keyof typeof SIZES;
  /** Fills the window around the card. */
  scenery?: ReactNode;
  children: ReactNode;
};

/** In a wide browser window modal pages stand in a card; a tablet gives them a sheet of its own. */
export function ModalFrame({ size = 'wide', scenery, children }: ModalFrameProps) {
  const theme = useTheme();
  const { height } = useWindowDimensions();
  const isCard = useIsDesktop() && Platform.OS === 'web';

  const backdrop: ViewStyle = {
    alignItems: 'center',
    justifyContent: 'center',
    gap: Space.xl,
    padding: Space.xl,
    backgroundColor: theme.canvas,
  };
  const card: ViewStyle = {
    ...SIZES[size],
    ...Shadows.card,
    padding: Space.md,
    // What scrolls leaves at the card's edge.
    paddingBottom: 0,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: theme.border,
    borderRadius: Radius.xl,
    backgroundColor: theme.background,
  };

  // The same views in both layouts, so that resizing the window keeps what was typed.
  return (
    <View style={[{ flex: 1, backgroundColor: theme.background }, isCard && backdrop]}>
      {isCard && (
        <View aria-hidden style={Layout.fill}>
          {scenery}
        </View>
      )}
      {isCard && height >= WORDMARK_FROM_HEIGHT && <BrandWordmark />}
      <View style={[{ flex: 1 }, isCard && card]}>{children}</View>
    </View>
  );
}
