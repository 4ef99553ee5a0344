import Animated, { FadeIn } from 'react-native-reanimated';

import { Icon } from '../controls/Icon';
import { Text } from '../controls/Text';
import { useTheme } from '../theme';
import { Motion, Space } from '../tokens';

/** The error line under a field. */
export function FieldError({ message, id }: { message?: string; id?: string }) {
  const { danger } = useTheme();
  if (!message) return null;
  return (
    <Animated.View
      id={id}
      accessibilityRole="alert"
      entering={FadeIn.duration(Motion.quick)}
      style={{
        flexDirection: 'row',
        alignItems: 'flex-start',
        gap: Space.xs,
        paddingBottom: Space.sm,
      }}
    >
      <Icon name="alert-circle" size="xs" color={danger} style={{ marginTop: Space.hair }} />
      <Text rung="caption" weight="medium" color="danger" scale="form" style={{ flex: 1 }}>
        {message}
      </Text>
    </Animated.View>
  );
}
