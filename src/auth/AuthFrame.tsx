import type { ReactNode } from 'react';
import { Platform, useWindowDimensions, View, type ViewStyle } from 'react-native';

import { BrandWordmark } from '@/ui/controls/BrandWordmark';
import { useIsDesktop } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Layout, Radius, Shadows, Space } from '@/ui/tokens';

import { ThingTile, type Thing } from './ThingTile';

const CARD = { width: 480, maxHeight: 650 };
const WORDMARK_FROM_HEIGHT = 760;

const THINGS: Thing[] = [
  {
    icon: 'bicycle-outline',
    tone: 'jade',
    size: 84,
    tiltDegrees: -10,
    place: { top: '16%', left: '13%' },
  },
  {
    icon: 'book-outline',
    tone: 'indigo',
    size: 56,
    tiltDegrees: 8,
    place: { top: '46%', left: '5%' },
  },
  {
    icon: 'bed-outline',
    tone: 'ambar',
    size: 72,
    tiltDegrees: -6,
    place: { top: '72%', left: '14%' },
  },
  {
    icon: 'shirt-outline',
    tone: 'ciruela',
    size: 72,
    tiltDegrees: 9,
    place: { top: '20%', right: '9%' },
  },
  {
    icon: 'game-controller-outline',
    tone: 'pizarra',
    size: 84,
    tiltDegrees: -7,
    place: { top: '50%', right: '13%' },
  },
  {
    icon: 'football-outline',
    tone: 'salvia',
    size: 56,
    tiltDegrees: 12,
    place: { top: '79%', right: '6%' },
  },
];

/** In a wide browser window the screens stand in a card; a tablet gives them a sheet of its own. */
export function AuthFrame({ children }: { children: ReactNode }) {
  const theme = useTheme();
  const { height } = useWindowDimensions();
  const isCard = useIsDesktop() && Platform.OS === 'web';

  const backdrop: ViewStyle = {
    alignItems: 'center',
    justifyContent: 'center',
    gap: Space.xl,
    padding: Space.lg,
  };
  const card: ViewStyle = {
    ...CARD,
    ...Shadows.card,
    padding: Space.md,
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
          {THINGS.map((thing) => (
            <ThingTile key={thing.icon} {...thing} />
          ))}
        </View>
      )}
      {isCard && height >= WORDMARK_FROM_HEIGHT && <BrandWordmark />}
      <View style={[{ flex: 1 }, isCard && card]}>{children}</View>
    </View>
  );
}
