import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { useScreenTitle } from '@/ui/navigation';

import { PhoneResults } from './PhoneResults';
import { useSearch } from './useSearch';
import { WideResults } from './WideResults';

export function SearchResultsScreen() {
  const { translate } = useTranslate();
  const isDesktop = useIsDesktop();
  const search = useSearch();
  useScreenTitle(search.query || search.taxonomy.label || translate('search.area.searchResults'));
  return isDesktop ? <WideResults search={search} /> : <PhoneResults search={search} />;
}
