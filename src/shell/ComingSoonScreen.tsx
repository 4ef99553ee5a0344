import { HeaderShownContext } from 'expo-router/react-navigation';
import { use } from 'react';
import { View } from 'react-native';

import { PageTopBar } from '@/ui/controls/PageTopBar';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { Layout } from '@/ui/tokens';

import { ScreenShell } from '@/ui/ScreenShell';

/** Stands in for screens that are still to be built; goes with the last of them. */
export function ComingSoonScreen() {
  const { translate } = useTranslate();
  const hasHeader = use(HeaderShownContext);
  const notice = (
    <EmptyState
      icon="construct-outline"
      title={translate('comingSoon.title')}
      subtitle={translate('comingSoon.hint')}
    />
  );

  if (hasHeader) return notice;
  return (
    <ScreenShell>
      <View style={Layout.contentBand}>
        <PageTopBar />
      </View>
      {notice}
    </ScreenShell>
  );
}
