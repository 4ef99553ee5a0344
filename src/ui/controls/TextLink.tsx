import { Text, View } from 'react-native';

import { useHover } from '../device';
import { useTheme } from '../theme';
import { rung, Space } from '../tokens';
import { Icon } from './Icon';
import { PlainPressable } from './PlainPressable';

const SIZES = {
  sm: { label: rung('label', 'bold'), chevron: 'xs' },
  md: { label: rung('bodySmall', 'bold'), chevron: 'sm' },
} as const;

const ROW = { flexDirection: 'row', alignItems: 'center', gap: 1, maxWidth: '100%' } as const;

type TextLinkProps = {
  label: string;
  onPress?: () => void;
  /** The hover state of the tappable surface around a link without its own `onPress`. */
  hovered?: boolean;
  size?: keyof typeof SIZES;
};

export function TextLink({ label, onPress, hovered = false, size = 'md' }: TextLinkProps) {
  const { isHovered, hoverProps } = useHover();
  if (!onPress) {
    return (
      <View style={ROW}>
        <LinkContent label={label} size={size} hovered={hovered} />
      </View>
    );
  }
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="link"
      onPress={onPress}
      style={({ pressed }) => [ROW, { flexShrink: 1, opacity: pressed ? 0.6 : 1 }]}
    >
      <LinkContent label={label} size={size} hovered={isHovered} />
    </PlainPressable>
  );
}

function LinkContent({ label, size, hovered }: Required<Omit<TextLinkProps, 'onPress'>>) {
  const theme = useTheme();
  const color = hovered ? theme.tintPressed : theme.tint;
  return (
    <>
      <Text style={[SIZES[size].label, { color, flexShrink: 1 }]}>{label}</Text>
      <Icon
        name="chevron-forward"
        size={SIZES[size].chevron}
        color={color}
        style={{ transform: [{ translateX: hovered ? Space.hair : 0 }] }}
      />
    </>
  );
}
