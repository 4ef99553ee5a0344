import type { ComponentProps } from 'react';
import { View } from 'react-native';

import { Avatar } from '@/ui/controls/Avatar';
import { useTheme } from '@/ui/theme';

import { ProfileCard } from './profile-card';

type CoverAvatarProps = ComponentProps<typeof Avatar> & {
  /** What lies under the avatar, and so rings it. */
  ground?: 'surface' | 'background';
};

/** The avatar that reaches up into a profile's cover. */
export function CoverAvatar({ ground = 'surface', ...avatar }: CoverAvatarProps) {
  const color = useTheme()[ground];
  return (
    <View style={[ProfileCard.coverAvatar, { borderColor: color, backgroundColor: color }]}>
      <Avatar serif badgeBorderColor={color} {...avatar} />
    </View>
  );
}
