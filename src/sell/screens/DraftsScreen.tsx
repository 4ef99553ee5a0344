import { useRouter } from 'expo-router';

import { useMyDrafts } from '@/data/listings/detail';
import { useUserId } from '@/data/session';
import { ListingRowList } from '@/listing-cards/rows/ListingRowList';
import { useListState } from '@/listing-cards/useListState';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { SignedOutView } from '@/ui/states/SignedOutView';

export function DraftsScreen() {
  const { translate } = useTranslate();
  const router = useRouter();
  const userId = useUserId();
  const drafts = useMyDrafts();
  const listState = useListState(
    drafts,
    <EmptyState
      icon="document-text-outline"
      title={translate('drafts.empty')}
      subtitle={translate('drafts.emptyHint')}
    />,
  );

  if (!userId) return <SignedOutView icon="document-text-outline" />;
  return (
    <ListingRowList
      {...listState}
      variant="owned"
      items={drafts.data ?? []}
      onPressItem={(row) => () => router.push(`/listing/${row.id}/edit`)}
    />
  );
}
