import { Stack } from 'expo-router';

import { useUserId } from '@/data/session';
import { ListingCardGrid } from '@/listing-cards/grid/ListingCardGrid';
import { useClearViewHistory, useViewHistory } from '@/listing-cards/history';
import { useListState } from '@/listing-cards/useListState';
import { HeaderSlot } from '@/ui/controls/HeaderButtons';
import { IconButton } from '@/ui/controls/IconButton';
import { headerEnd } from '@/ui/controls/useStackOptions';
import { useTranslate } from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';
import { EmptyState } from '@/ui/states/EmptyState';
import { SignedOutView } from '@/ui/states/SignedOutView';

export function HistoryScreen() {
  const { translate } = useTranslate();
  const userId = useUserId();
  const history = useViewHistory();
  const listState = useListState(
    history,
    <EmptyState
      icon="time-outline"
      title={translate('history.empty')}
      subtitle={translate('history.emptyHint')}
    />,
  );
  const listings = history.data ?? [];
  const canClear = userId !== null && listings.length > 0;

  return (
    <>
      <Stack.Screen
        options={{
          title: translate('history.title'),
          ...headerEnd(canClear ? <ClearButton /> : undefined),
        }}
      />
      {userId === null ? (
        <SignedOutView icon="time-outline" />
      ) : (
        <ListingCardGrid items={listings} {...listState} />
      )}
    </>
  );
}

function ClearButton() {
  const { translate } = useTranslate();
  const clear = useClearViewHistory();

  async function askAndClear() {
    const isConfirmed = await confirm({
      title: translate('history.clear'),
      message: translate('history.clearConfirm'),
      confirmLabel: translate('history.clear'),
      cancelLabel: translate('common.cancel'),
      tone: 'danger',
      icon: 'trash-outline',
    });
    if (isConfirmed) clear.mutate();
  }

  return (
    <HeaderSlot>
      <IconButton
        icon="trash-outline"
        accessibilityLabel={translate('history.clear')}
        disabled={clear.isPending}
        onPress={askAndClear}
      />
    </HeaderSlot>
  );
}
