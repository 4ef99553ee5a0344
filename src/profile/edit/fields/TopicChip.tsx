import { View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';

import type { InterestTopic } from '@/data/profile-data';
import { useTaxonomyName } from '@/data/taxonomy';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Radius, rung, Space } from '@/ui/tokens';

const disc = (size: number, backgroundColor: string) =>
  ({
    minWidth: size,
    minHeight: size,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.pill,
    backgroundColor,
  }) as const;

type SplitBallIconProps = { size?: number; color: string; backgroundColor: string };

function SplitBallIcon({ size = 25, color, backgroundColor }: SplitBallIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Circle cx={12} cy={12} r={9} stroke={color} strokeWidth={1.8} />
      <Path d="M3 12h5m8 0h5" stroke={color} strokeWidth={1.8} />
      <Circle cx={12} cy={12} r={3} fill={color} />
      <Circle cx={12} cy={12} r={1.3} fill={backgroundColor} />
    </Svg>
  );
}

type TopicChipProps = {
  topic: InterestTopic;
  /** Its place among the chosen ones, from 1; 0 while it isn't chosen. */
  place: number;
  onPress: () => void;
};

export function TopicChip({ topic, place, onPress }: TopicChipProps) {
  const theme = useTheme();
  const name = useTaxonomyName()(topic);
  const isChosen = place > 0;
  const well = isChosen ? theme.tint : theme.backgroundElement;
  const ink = isChosen ? theme.onTint : theme.textSecondary;

  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      aria-checked={isChosen}
      hitSlop={{ top: Space.xs, bottom: Space.xs }}
      onPress={onPress}
      style={{
        ...Layout.row2,
        maxWidth: '100%',
        minHeight: Control.sm,
        paddingLeft: 6,
        paddingRight: isChosen ? Space.sm : Space.md,
        borderWidth: 1,
        borderRadius: Radius.pill,
        borderColor: isChosen ? theme.tint : theme.border,
        backgroundColor: isChosen ? theme.tintSoft : theme.background,
      }}
    >
      <View style={disc(22, well)}>
        {topic.slug === 'anime' ? (
          <SplitBallIcon size={18} color={ink} backgroundColor={well} />
        ) : (
          <Icon name={topic.icon as IconName} size="sm" color={ink} />
        )}
      </View>
      <Text
        rung="labelStrong"
        color={isChosen ? 'onTintSoft' : 'text'}
        scale="chrome"
        style={{ flexShrink: 1 }}
      >
        {name}
      </Text>
      {isChosen && (
        <View style={disc(18, theme.tintSolid)}>
          <Text color="onTint" scale="chrome" style={rung('nano', 'heavy')}>
            {place}
          </Text>
        </View>
      )}
    </Pressable>
  );
}
