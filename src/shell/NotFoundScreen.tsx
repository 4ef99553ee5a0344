import { Stack, useRouter } from 'expo-router';
import { View } from 'react-native';

import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { Layout, LayoutSpacing } from '@/ui/tokens';

export function NotFoundScreen() {
  const { translate } = useTranslate();
  const router = useRouter();

  return (
    <View style={[Layout.centered, { paddingHorizontal: LayoutSpacing.pageGutter }]}>
      <Stack.Screen options={{ title: translate('notFound.title') }} />
      <View style={{ width: '100%', maxWidth: 480 }}>
        <EmptyState
          icon="compass-outline"
          title={translate('notFound.title')}
          subtitle={translate('notFound.hint')}
          actionLabel={translate('notFound.goHome')}
          onActionPress={() => router.replace('/')}
        />
      </View>
    </View>
  );
}
