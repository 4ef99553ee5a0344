import { Button } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { SkeletonCells } from './SkeletonCells';

type GridFooterProps = {
  isLoading: boolean;
  /** Offers another try after a page that failed. */
  onRetry?: () => void;
  columns: number;
  showLocation?: boolean;
};

export function GridFooter({ isLoading, onRetry, columns, showLocation }: GridFooterProps) {
  const { translate } = useTranslate();
  if (isLoading) return <SkeletonCells rows={2} columns={columns} showLocation={showLocation} />;
  if (!onRetry) return null;
  return (
    <Button
      title={translate('common.retry')}
      variant="secondary"
      onPress={onRetry}
      style={{ alignSelf: 'center', marginVertical: Space.lg }}
    />
  );
}
