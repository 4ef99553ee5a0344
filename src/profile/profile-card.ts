import type { ViewStyle } from 'react-native';

import { useIsDesktop } from '@/ui/device';
import { Layout, Radius, Space } from '@/ui/tokens';

/** The tiles of the own profile's listings. */
export const RAIL_TILE_SIZE = 108;

/** How wide the own profile and the lists of people grow. */
export const PROFILE_COLUMN_WIDTH = 560;

const PROFILE_COVER_HEIGHT = 128;
const PROFILE_COVER_HEIGHT_DESKTOP = 168;

export const useCoverHeight = () =>
  useIsDesktop() ? PROFILE_COVER_HEIGHT_DESKTOP : PROFILE_COVER_HEIGHT;

/** How far the avatar reaches up into the cover. */
const PROFILE_COVER_OVERLAP = Space.xxl;

const lifted = { alignSelf: 'flex-start', marginTop: -PROFILE_COVER_OVERLAP } as const;

/** How a profile's page and the card at its top are laid out. */
export const ProfileCard = {
  stack: { gap: Space.lg },
  body: { padding: Space.lg, gap: Space.md },
  row: Layout.row3,
  /** The caller colours the border like what lies under the avatar. */
  coverAvatar: { ...lifted, borderWidth: 3, borderRadius: Radius.pill },
  coverLift: lifted,
  info: { flex: 1, minWidth: 0, gap: Space.hair },
  section: { gap: Space.sm },
  railRow: { flexDirection: 'row', gap: Space.md },
} as const satisfies Record<string, ViewStyle>;
