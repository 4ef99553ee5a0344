import { Text } from '@/ui/controls/Text';
import { Space } from '@/ui/tokens';

/** Explains the switches above it. */
export function SectionHint({ children }: { children: string }) {
  return (
    <Text
      rung="label"
      weight="medium"
      color="textSecondary"
      leading={1.45}
      style={{ marginHorizontal: Space.hair }}
    >
      {children}
    </Text>
  );
}
