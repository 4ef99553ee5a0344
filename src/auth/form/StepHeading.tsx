import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { DISPLAY_LEADING, Space } from '@/ui/tokens';

/** The question of a step, and the lines that explain it. */
export function StepHeading({ title, lines }: { title: string; lines: string[] }) {
  return (
    <View style={{ gap: Space.xs, paddingTop: Space.sm }}>
      <Text accessibilityRole="header" rung="display" serif leading={DISPLAY_LEADING}>
        {title}
      </Text>
      {lines.map((line) => (
        <Text key={line} color="textSecondary" leading={1.4}>
          {line}
        </Text>
      ))}
    </View>
  );
}
