import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { useUserId } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { Space } from '@/ui/tokens';

import type { HomeTab } from './useHomeFeeds';

const MAX_BUTTON_WIDTH = 420;

export function HomeEmptyState({ tab }: { tab: HomeTab }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const isGuest = useUserId() === null;

  if (tab !== 'following') {
    return (
      <EmptyState
        icon="storefront-outline"
        title={translate('home.empty')}
        subtitle={translate('home.emptyHint')}
      />
    );
  }
  if (!isGuest) {
    return (
      <EmptyState
        icon="people-outline"
        title={translate('home.following.empty')}
        subtitle={translate('home.following.emptyHint')}
      />
    );
  }
  return (
    <View style={{ paddingHorizontal: Space.md }}>
      <EmptyState icon="people-outline" title={translate('home.following.signedOut')} />
      <Button
        title={translate('auth.login')}
        onPress={() => router.push('/(auth)/welcome')}
        style={{ width: '100%', maxWidth: MAX_BUTTON_WIDTH, alignSelf: 'center' }}
      />
    </View>
  );
}
