import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

/** What a page asks for, and why. */
export function Prompt({ title, hint }: { title: TextKey; hint: TextKey }) {
  const { translate } = useTranslate();
  return (
    <View style={{ flexShrink: 1, gap: Space.xs }}>
      <Text accessibilityRole="header" rung="bodyLarge" weight="heavy">
        {translate(title)}
      </Text>
      <Text rung="label" weight="medium" color="textSecondary" leading={1.46}>
        {translate(hint)}
      </Text>
    </View>
  );
}
