import { useRouter } from 'expo-router';

import { useTranslate } from '../i18n';
import { EmptyState } from './EmptyState';

/** For an address that names nothing, or nothing any more. */
export function NotFoundState() {
  const router = useRouter();
  const { translate } = useTranslate();
  return (
    <EmptyState
      icon="compass-outline"
      title={translate('notFound.title')}
      subtitle={translate('notFound.hint')}
      actionLabel={translate('notFound.goHome')}
      onActionPress={() => router.replace('/')}
    />
  );
}
