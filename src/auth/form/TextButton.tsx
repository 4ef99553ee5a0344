import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import type { TypeWeightKey, ColorKey } from '@/ui/tokens';

type TextButtonProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  color?: ColorKey;
  weight?: TypeWeightKey;
};

/** A quiet action below a form's button. */
export function TextButton({
  label,
  onPress,
  disabled = false,
  color = 'accentOnChrome',
  weight = 'semibold',
}: TextButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      hitSlop={12}
      onPress={onPress}
      style={{ alignSelf: 'center' }}
    >
      <Text
        color={color}
        weight={weight}
        style={{ textAlign: 'center', fontVariant: ['tabular-nums'] }}
      >
        {label}
      </Text>
    </Pressable>
  );
}
