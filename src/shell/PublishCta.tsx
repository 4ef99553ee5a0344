import { PlainPressable } from '@/ui/controls/PlainPressable';
import { Text } from '@/ui/controls/Text';
import { useHover } from '@/ui/device';
import { useTheme } from '@/ui/theme';
import { Radius, Shadows, Space } from '@/ui/tokens';

export function PublishCta({ label, onPress }: { label: string; onPress: () => void }) {
  const theme = useTheme();
  const { isHovered, hoverProps } = useHover();
  return (
    <PlainPressable
      {...hoverProps}
      accessibilityRole="button"
      onPress={onPress}
      style={[
        {
          paddingVertical: Space.md,
          paddingHorizontal: Space.xl,
          borderRadius: Radius.pill,
          backgroundColor: isHovered ? theme.tintPressed : theme.tintSolid,
          transform: [{ translateY: isHovered ? -1 : 0 }],
        },
        Shadows.accent,
      ]}
    >
      <Text weight="bold" color="onTint">
        {label}
      </Text>
    </PlainPressable>
  );
}
