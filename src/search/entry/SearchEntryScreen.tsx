import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Keyboard, ScrollView, View } from 'react-native';

import { hasLoadFailed } from '@/data/load-state';
import { useSuggestedKeywords } from '@/data/recommendations/suggested-keywords';
import { BackButton } from '@/ui/controls/HeaderButtons';
import { SearchPill } from '@/ui/controls/SearchPill';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle, useWhileShown } from '@/ui/navigation';
import { ScreenShell } from '@/ui/ScreenShell';
import { Layout, LayoutSpacing, Space } from '@/ui/tokens';

import { SEARCH_ROW } from '../search-row';
import { UnderlinedButton } from '../UnderlinedButton';
import { useImageSearchLauncher } from '../useImageSearchLauncher';
import { useRotatingPlaceholder } from '../useRotatingPlaceholder';
import { useSearchParams } from '../useSearchParams';
import { useRecentSearches } from './recent-searches';
import { TermSection } from './TermSection';

export function SearchEntryScreen() {
  const { translate } = useTranslate();
  const router = useRouter();
  const whileShown = useWhileShown();
  const isDesktop = useIsDesktop();
  const { q = '' } = useSearchParams();
  const [text, setText] = useState(q);
  const recent = useRecentSearches();
  const suggestions = useSuggestedKeywords();
  const rotatingPlaceholder = useRotatingPlaceholder({ enabled: text === '' });
  const photoSearch = useImageSearchLauncher();
  useScreenTitle(translate('search.placeholder'));

  function openResults(term: string) {
    const results = { pathname: '/search/results', params: term ? { q: term } : {} } as const;
    Keyboard.dismiss();
    // Opened with a term, this screen has taken the place of its results, and gives it back.
    whileShown(() => (q ? router.replace(results) : router.push(results)));
  }

  function submit(term: string) {
    recent.add(term);
    openResults(term.trim());
  }

  return (
    <ScreenShell>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={Layout.contentBand}>
        <View
          style={[
            SEARCH_ROW,
            isDesktop && { paddingTop: Space.xl, paddingLeft: LayoutSpacing.pageGutter },
          ]}
        >
          {!isDesktop && <BackButton />}
          <SearchPill
            autoFocus
            trailingSubmit
            query={text}
            placeholder={translate('search.placeholder')}
            displayPlaceholder={rotatingPlaceholder}
            onChangeText={setText}
            onSubmit={submit}
            onClear={text === '' ? undefined : () => setText('')}
            onCameraPress={photoSearch.start}
            cameraBusy={photoSearch.pending}
            style={{ flex: 1 }}
          />
        </View>
        <View style={{ gap: Space.xl, padding: LayoutSpacing.pageGutter }}>
          <TermSection
            title={translate('search.recent')}
            action={
              <UnderlinedButton label={translate('search.clearRecent')} onPress={recent.clear} />
            }
            terms={recent.terms}
            onPick={submit}
          />
          {!hasLoadFailed(suggestions) && (
            <TermSection
              title={translate('search.forYou')}
              terms={suggestions.data?.map(({ keyword }) => keyword)}
              onPick={openResults}
            />
          )}
        </View>
      </ScrollView>
      {photoSearch.surface}
    </ScreenShell>
  );
}
