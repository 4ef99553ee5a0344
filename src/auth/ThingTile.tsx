import { View, type ViewStyle } from 'react-native';

import { Icon, type IconName } from '@/ui/controls/Icon';
import { useAisleTone } from '@/ui/theme';
import type { AisleName } from '@/ui/tones';

export type Thing = {
  icon: IconName;
  tone: AisleName;
  size: number;
  tiltDegrees: number;
  place: Pick<ViewStyle, 'top' | 'right' | 'bottom' | 'left'>;
};

/** Something that people sell, as decoration. */
export function ThingTile({ icon, tone, size, tiltDegrees, place }: Thing) {
  const { soft, onSoft } = useAisleTone(tone);
  return (
    <View
      style={{
        position: 'absolute',
        ...place,
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: size * 0.3,
        backgroundColor: soft,
        transform: [{ rotate: `${tiltDegrees}deg` }],
      }}
    >
      <Icon name={icon} size={size > 60 ? 'xl' : 'lg'} color={onSoft} />
    </View>
  );
}
