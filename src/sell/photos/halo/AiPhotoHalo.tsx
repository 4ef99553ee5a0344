import { useState } from 'react';
import { View } from 'react-native';

import { useModuleOnDemand } from '@/ui/overlays/useModuleOnDemand';
import { useTheme } from '@/ui/theme';
import { Radius, Shadows } from '@/ui/tokens';

import { AI_PHOTO_HALO_PAD, around } from './halo';

const loadSurface = () => import('./AiPhotoHaloSurface');

/** The ring around the cover while the AI looks at it. An outline stands in until its code is there. */
export function AiPhotoHalo({ active, size }: { active: boolean; size: number }) {
  const { tint } = useTheme();
  const [isShown, setIsShown] = useState(active);
  if (active && !isShown) setIsShown(true);
  const surface = useModuleOnDemand(isShown, loadSurface, () => {});

  if (!isShown) return null;
  if (surface) {
    return (
      <surface.AiPhotoHaloSurface active={active} size={size} onExited={() => setIsShown(false)} />
    );
  }
  if (!active) return null;
  return (
    <View
      aria-hidden
      style={{
        ...around(size, AI_PHOTO_HALO_PAD),
        ...Shadows.glow,
        shadowColor: tint,
        borderWidth: 2,
        borderColor: tint,
        borderRadius: Radius.md + AI_PHOTO_HALO_PAD,
        opacity: 0.65,
      }}
    />
  );
}
