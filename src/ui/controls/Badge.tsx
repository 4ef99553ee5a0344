import { Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { oneElement } from '../one-element';
import { useTone, type ToneName } from '../theme';
import { MaxFontScale, Radius, rung, Space } from '../tokens';
import { Icon, type IconName } from './Icon';

const SMALL_LABEL = { ...rung('micro', 'heavy'), letterSpacing: 0.2 };

const SIZES = {
  sm: {
    box: { paddingHorizontal: Space.sm, paddingVertical: Space.hair, gap: Space.hair },
    label: { ...rung('micro', 'plain'), letterSpacing: 0 },
  },
  md: {
    box: { paddingHorizontal: Space.md, paddingVertical: Space.xs, gap: Space.xs },
    label: SMALL_LABEL,
  },
  mdSoft: {
    box: { paddingHorizontal: Space.sm, paddingVertical: Space.hair, gap: Space.xs },
    label: SMALL_LABEL,
  },
  lg: {
    box: { paddingHorizontal: Space.md, paddingVertical: Space.sm, gap: Space.xs },
    label: { ...rung('bodySmall', 'plain'), letterSpacing: 0.2 },
  },
} as const;

export type BadgeProps = {
  label: string;
  tone?: ToneName;
  emphasis?: 'solid' | 'soft';
  size?: 'sm' | 'md' | 'lg';
  icon?: IconName;
  /** Spoken in place of the visible text. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

export function Badge({
  label,
  tone = 'brand',
  emphasis = 'solid',
  size = 'md',
  icon,
  accessibilityLabel,
  style,
}: BadgeProps) {
  const swatch = useTone(tone);
  const isSoft = emphasis === 'soft';
  const { box, label: labelStyle } = SIZES[size === 'md' && isSoft ? 'mdSoft' : size];
  const color = isSoft ? swatch.onSoft : swatch.on;

  return (
    <View
      {...oneElement(accessibilityLabel)}
      style={[
        {
          flexDirection: 'row',
          alignItems: 'center',
          alignSelf: 'flex-start',
          maxWidth: '100%',
          borderRadius: Radius.pill,
          backgroundColor: isSoft ? swatch.soft : swatch.solid,
        },
        box,
        style,
      ]}
    >
      {icon && <Icon name={icon} size="xs" color={color} />}
      <Text
        maxFontSizeMultiplier={MaxFontScale.chrome}
        style={[labelStyle, { color, flexShrink: 1 }]}
      >
        {label}
      </Text>
    </View>
  );
}
