import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';

/** A quiet way to clear what stands beside it. */
export function UnderlinedButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable accessibilityRole="button" hitSlop={6} onPress={onPress}>
      <Text rung="label" color="textSecondary" style={{ textDecorationLine: 'underline' }}>
        {label}
      </Text>
    </Pressable>
  );
}
