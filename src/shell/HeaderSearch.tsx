import { useRouter } from 'expo-router';
import { useState } from 'react';

import { useImageSearchLauncher } from '@/search/useImageSearchLauncher';
import { useRotatingPlaceholder } from '@/search/useRotatingPlaceholder';
import { SearchPill } from '@/ui/controls/SearchPill';
import { useTranslate } from '@/ui/i18n';

const RESULTS = '/search/results';

export function HeaderSearch({ query = '', pathname }: { query?: string; pathname: string }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const [text, setText] = useState(query);
  const rotatingPlaceholder = useRotatingPlaceholder({ enabled: text === '' });
  const photoSearch = useImageSearchLauncher();

  function submit(wanted: string) {
    const results = { pathname: RESULTS, params: { q: wanted.trim() } } as const;
    if (pathname === RESULTS) router.replace(results);
    else router.push(results);
  }

  function clear() {
    setText('');
    if (pathname === RESULTS) submit('');
  }

  return (
    <>
      <SearchPill
        query={text}
        placeholder={translate('search.placeholder')}
        displayPlaceholder={rotatingPlaceholder}
        onChangeText={setText}
        onSubmit={submit}
        onClear={text === '' ? undefined : clear}
        onCameraPress={photoSearch.start}
        cameraBusy={photoSearch.pending}
        height={44}
        style={{ flex: 1, minWidth: 250, maxWidth: 520, marginRight: 'auto' }}
      />
      {photoSearch.surface}
    </>
  );
}
