import { useIsFocused, useRouter } from 'expo-router';

import { useRotatingPlaceholder } from '@/search/useRotatingPlaceholder';
import { SearchPill } from '@/ui/controls/SearchPill';
import { useTranslate } from '@/ui/i18n';

type HomeSearchProps = { onCameraPress: () => void; isCameraBusy: boolean };

export function HomeSearch({ onCameraPress, isCameraBusy }: HomeSearchProps) {
  const { translate } = useTranslate();
  const router = useRouter();
  const rotatingPlaceholder = useRotatingPlaceholder({ enabled: useIsFocused() });

  return (
    <SearchPill
      placeholder={translate('search.placeholder')}
      displayPlaceholder={rotatingPlaceholder}
      onPress={() => router.push('/search')}
      onCameraPress={onCameraPress}
      cameraBusy={isCameraBusy}
    />
  );
}
