import { ScrollView, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import type { IconName } from '@/ui/controls/Icon';
import { Reveal } from '@/ui/controls/Reveal';
import { Text } from '@/ui/controls/Text';
import { IconTile } from '@/ui/states/EmptyState';
import { Layout, Space } from '@/ui/tokens';

type NoticeProps = {
  icon: IconName;
  title: string;
  text: string;
  action: string;
  onPress: () => void;
};

/** Takes the place of a form that cannot be used, or is done with. */
export function Notice({ icon, title, text, action, onPress }: NoticeProps) {
  return (
    <ScrollView
      alwaysBounceVertical={false}
      contentContainerStyle={[
        Layout.formPageGrow,
        { justifyContent: 'center', paddingBottom: Space.max },
      ]}
    >
      <Reveal style={{ gap: Space.xl }}>
        <View accessibilityRole="alert" style={{ alignItems: 'center', gap: Space.sm }}>
          <IconTile icon={icon} size={72} />
          <Text accessibilityRole="header" rung="title" serif style={{ textAlign: 'center' }}>
            {title}
          </Text>
          <Text
            color="textSecondary"
            leading={1.4}
            style={{ maxWidth: '100%', textAlign: 'center' }}
          >
            {text}
          </Text>
        </View>
        <Button title={action} onPress={onPress} />
      </Reveal>
    </ScrollView>
  );
}
