import { useTranslate } from '../i18n';
import { EmptyState } from './EmptyState';

type LoadErrorStateProps = { onRetry?: () => void; retrying?: boolean };

export function LoadErrorState({ onRetry, retrying }: LoadErrorStateProps) {
  const { translate } = useTranslate();
  return (
    <EmptyState
      icon="alert-circle-outline"
      title={translate('common.loadErrorTitle')}
      subtitle={translate('common.loadErrorHint')}
      actionLabel={translate('common.retry')}
      onActionPress={onRetry}
      actionLoading={retrying}
    />
  );
}
