import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { useBottomSafeInset } from '@/ui/device';
import { FormScreen } from '@/ui/fields/FormScreen';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';

import { useMyReviewDraft, useSaleDetail, type SaleDetail } from '../data/rating';
import { useMySaleReview } from '../data/sales';
import { ReportSaleLink } from '../ReportSaleLink';
import { isAutomatic } from '../review';
import { canEditReview, canSubmitNewReview } from '../windows';
import { ReviewForm, ReviewFormSkeleton } from './ReviewForm';

/** Where one party of a sale rates the other, or edits that rating. */
export function ReviewScreen() {
  const { saleId } = useLocalSearchParams<{ saleId: string }>();
  const { translate } = useTranslate();
  const userId = useUserId();
  const paddingBottom = useBottomSafeInset();
  const sale = useSaleDetail(userId ? saleId : undefined);
  const draft = useMyReviewDraft(saleId);

  const isParty = userId === sale.data?.buyer_id || userId === sale.data?.seller_id;
  const isLoading = userId !== null && sale.isPending && !hasLoadFailed(sale);

  if (!isParty && !isLoading) {
    return <EmptyState icon="star-outline" title={translate('reviews.notAvailable')} />;
  }
  return (
    <FormScreen scroll style={{ paddingBottom }}>
      {sale.data ? (
        <>
          <Rating key={saleId} sale={sale.data} draft={draft} />
          <ReportSaleLink saleId={saleId} />
        </>
      ) : (
        <ReviewFormSkeleton />
      )}
    </FormScreen>
  );
}

type RatingProps = { sale: SaleDetail; draft: ReturnType<typeof useMyReviewDraft> };

function Rating({ sale, draft }: RatingProps) {
  const { translate } = useTranslate();
  const isBuyer = useUserId() === sale.buyer_id;
  const myReview = useMySaleReview(sale.listing_reviews);
  const goBack = useGoBack('/transactions');
  const whileShown = useWhileShown();
  // A window that closes meanwhile doesn't take away what was typed; the save is refused instead.
  const [openedAt] = useState(Date.now);
  // Nor does a later read: five automatic stars, or a save whose answer was lost.
  const [begunForm, setBegunForm] = useState<string>();

  if (!begunForm && myReview && !canEditReview(myReview, openedAt)) {
    return <EmptyState icon="time-outline" title={translate('reviews.editExpired')} />;
  }
  if (!begunForm && !myReview && !canSubmitNewReview(sale, openedAt)) {
    return (
      <EmptyState
        icon="time-outline"
        title={translate('reviews.initialWindowExpired')}
        subtitle={translate('reviews.initialWindowExpiredHint')}
      />
    );
  }

  // A save replaces photos and tags as well: without the stored ones there is no editing.
  const isEditing = myReview !== null && !isAutomatic(myReview);
  if (!begunForm && isEditing && draft.data?.id !== myReview.id) {
    return draft.isFetching ? (
      <ReviewFormSkeleton />
    ) : (
      <LoadErrorState onRetry={() => void draft.refetch()} />
    );
  }

  const form = begunForm ?? (isEditing ? myReview.id : 'new');
  return (
    <ReviewForm
      key={form}
      sale={sale}
      myReview={myReview}
      draft={(isEditing && draft.data) || null}
      onBegin={() => setBegunForm(form)}
      reviewedRole={isBuyer ? 'seller' : 'buyer'}
      reviewTarget={isBuyer ? sale.seller : sale.buyer}
      onSaved={() => whileShown(goBack)}
    />
  );
}
