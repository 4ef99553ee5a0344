import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Layout, Space } from '@/ui/tokens';

type NoticeProps = { title: string; text: string; action: string; onPress: () => void };

/** Takes the place of a form that cannot be used, or is done with. */
export function Notice({ title, text, action, onPress }: NoticeProps) {
  return (
    <View style={[Layout.formPage, { flex: 1, justifyContent: 'center', gap: Space.xl }]}>
      <View style={{ gap: Space.sm }}>
        <Text accessibilityRole="header" rung="title" serif style={{ textAlign: 'center' }}>
          {title}
        </Text>
        <Text color="textSecondary" leading={1.4} style={{ textAlign: 'center' }}>
          {text}
        </Text>
      </View>
      <Button title={action} onPress={onPress} />
    </View>
  );
}
