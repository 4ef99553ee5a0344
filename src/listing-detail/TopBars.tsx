import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { IconButton } from '@/ui/controls/IconButton';
import { PageTopBar } from '@/ui/controls/PageTopBar';
import { SearchPill } from '@/ui/controls/SearchPill';
import { useTranslate } from '@/ui/i18n';
import { useGoBack } from '@/ui/navigation';
import { DesktopHeader } from '@/ui/ScreenShell';
import { useTheme } from '@/ui/theme';
import { IconKey, Layout } from '@/ui/tokens';

import { PageLayout } from './page-layout';
import { QuietAction } from './QuietAction';

type TopBarProps = { onShare: () => void };

export function MobileTopBar({ onShare }: TopBarProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <PageTopBar
      title={
        <SearchPill
          flat
          height={IconKey.disc}
          placeholder={translate('search.placeholder')}
          onPress={() => router.push('/search')}
        />
      }
      right={
        <IconButton
          icon="share-outline"
          accessibilityLabel={translate('listing.detail.share')}
          onPress={onShare}
        />
      }
    />
  );
}

export function DesktopPageHeader({ onShare }: TopBarProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const goBack = useGoBack();
  return (
    <>
      <DesktopHeader />
      <View style={PageLayout.band}>
        <View style={[Layout.rowBetween, { borderBottomWidth: 1, borderColor: theme.border }]}>
          <QuietAction
            role="link"
            icon="chevron-back"
            label={translate('listing.detail.backToResults')}
            onPress={goBack}
          />
          <QuietAction
            icon="share-outline"
            label={translate('listing.detail.share')}
            onPress={onShare}
          />
        </View>
      </View>
    </>
  );
}
