import { Stack } from 'expo-router';
import { View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { NotFoundState } from '@/ui/states/NotFoundState';
import { Layout, LayoutSpacing } from '@/ui/tokens';

export function NotFoundScreen() {
  const { translate } = useTranslate();

  return (
    <View style={[Layout.centered, { paddingHorizontal: LayoutSpacing.pageGutter }]}>
      <Stack.Screen options={{ title: translate('notFound.title') }} />
      <View style={{ width: '100%', maxWidth: 480 }}>
        <NotFoundState />
      </View>
    </View>
  );
}
