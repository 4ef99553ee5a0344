import { useRouter } from 'expo-router';
import { View } from 'react-native';

import type { ListingDetail } from '@/data/listings/listing';
import { useUpdateListing } from '@/data/listings/save';
import { useAcceptedOffersForListing } from '@/deals/offers/offer-reads';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/controls/Icon';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { useTranslate, type TextKey } from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';
import { useTheme } from '@/ui/theme';
import { Control, Layout, Space, type ColorKey } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

function Notice({ text, color = 'textSecondary' }: { text: TextKey; color?: ColorKey }) {
  const { translate } = useTranslate();
  return (
    <Text rung="bodySmall" color={color} scale="form" leading={1.4} style={{ textAlign: 'center' }}>
      {translate(text)}
    </Text>
  );
}

function OpenChatButton({ listingId }: { listingId: string }) {
  const { translate } = useTranslate();
  const router = useRouter();
  const conversationId = useAcceptedOffersForListing(listingId).data?.[0]?.conversation_id;
  return (
    <Button
      variant="secondary"
      icon="chatbubble-ellipses-outline"
      title={translate('handoff.openChat')}
      disabled={!conversationId}
      onPress={() => router.push(`/chat/${conversationId}`)}
    />
  );
}

function DeleteRow({ listingId, onDeleted }: { listingId: string; onDeleted: () => void }) {
  const { danger } = useTheme();
  const { translate } = useTranslate();
  const { mutateAsync: updateListing, isPending } = useUpdateListing();
  const { message, attempt } = useFailure();
  const oneAtATime = useOneAtATime();

  async function askAndDelete() {
    const isConfirmed = await confirm({
      title: translate('listing.delete'),
      message: translate('listing.deleteConfirm'),
      confirmLabel: translate('listing.delete'),
      cancelLabel: translate('common.cancel'),
      tone: 'danger',
      icon: 'trash-outline',
    });
    if (!isConfirmed) return;
    const remove = () => updateListing({ id: listingId, patch: { status: 'deleted' } });
    if (await attempt(remove, () => 'auth.errors.generic')) onDeleted();
  }

  return (
    <View>
      <ServerError message={message} />
      <Pressable
        accessibilityRole="button"
        disabled={isPending}
        onPress={() => oneAtATime(askAndDelete)}
        style={[Layout.row2, { justifyContent: 'center', minHeight: Control.md }]}
      >
        {isPending ? (
          <Loader size={20} color={danger} />
        ) : (
          <Icon name="trash-outline" color={danger} />
        )}
        <Text rung="bodyStrong" color="danger" scale="form">
          {translate('listing.delete')}
        </Text>
      </Pressable>
    </View>
  );
}

type ListingManagementProps = { listing: ListingDetail; onDeleted: () => void };

/** What else the seller can do with a listing, by its status. */
export function ListingManagement({ listing: { id, status }, onDeleted }: ListingManagementProps) {
  const { border } = useTheme();
  const { translate } = useTranslate();
  const router = useRouter();

  return (
    <View style={{ gap: Space.md, paddingTop: Space.lg, borderTopWidth: 1, borderColor: border }}>
      {status === 'removed' && (
        <>
          <Notice text="listing.removedNotice" color="danger" />
          <Button
            variant="secondary"
            title={translate('moderation.appeal.action')}
            onPress={() => router.push(`/appeal?subjectType=listing&subjectId=${id}`)}
          />
        </>
      )}
      {status === 'draft' && <Notice text="listing.draftNotice" />}
      {status === 'sold' && (
        <Button
          variant="secondary"
          icon="copy-outline"
          title={translate('listing.reuse')}
          onPress={() => router.push(`/listing/new?copyFrom=${id}`)}
        />
      )}
      {status === 'reserved' && (
        <>
          <OpenChatButton listingId={id} />
          <Notice text="handoff.reservedNotice" />
        </>
      )}
      <DeleteRow listingId={id} onDeleted={onDeleted} />
    </View>
  );
}
