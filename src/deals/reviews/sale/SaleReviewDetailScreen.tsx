import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { hasLoadFailed } from '@/data/load-state';
import { useUserId } from '@/data/session';
import { Button } from '@/ui/controls/Button';
import { useIsDesktop, useTabBarInset } from '@/ui/device';
import { BottomBar } from '@/ui/fields/BottomBar';
import { FormScreen } from '@/ui/fields/FormScreen';
import { useTranslate } from '@/ui/i18n';
import { EmptyState } from '@/ui/states/EmptyState';
import { LoadErrorState } from '@/ui/states/LoadErrorState';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout, MaxContentWidth, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { ReviewCard, useReviewContentWidth } from '../card/ReviewCard';
import { useSaleReviewDetail } from '../data/sales';
import { ReportSaleLink } from '../ReportSaleLink';
import type { SaleReviewDetail } from '../review';
import { canAddFollowup } from '../windows';
import { FollowupSheet } from './FollowupSheet';
import { SoldListingBar } from './SoldListingBar';

/** Both reviews of a sale, with what their two authors may still add to them. */
export function SaleReviewDetailScreen() {
  const { saleId } = useLocalSearchParams<{ saleId: string }>();
  const { translate } = useTranslate();
  const detail = useSaleReviewDetail(saleId);

  if (detail.data) return <SaleReviews key={saleId} sale={detail.data} />;
  if (detail.data === null) {
    return <EmptyState icon="star-outline" title={translate('reviews.notAvailable')} />;
  }
  if (hasLoadFailed(detail)) {
    return <LoadErrorState onRetry={() => void detail.refetch()} retrying={detail.isFetching} />;
  }
  return (
    <SkeletonGroup style={Layout.contentPageGrow}>
      {[72, 160, 140].map((height) => (
        <Skeleton key={height} height={height} />
      ))}
    </SkeletonGroup>
  );
}

function SaleReviews({ sale }: { sale: SaleReviewDetail }) {
  const { translate } = useTranslate();
  const userId = useUserId();
  const isDesktop = useIsDesktop();
  const barInset = useTabBarInset();
  const contentWidth = useReviewContentWidth();
  const [isFollowingUp, setIsFollowingUp] = useState(false);
  const isParty = userId === sale.buyer_id || userId === sale.seller_id;
  // A window that closes meanwhile doesn't take away what is being typed.
  const own = useAsOfNow(() =>
    sale.reviews.find(
      (review) => review.reviewer_id === userId && (isFollowingUp || canAddFollowup(review)),
    ),
  );

  const bar = own && (
    <BottomBar>
      <Button
        title={translate(own.followup_body ? 'reviews.followup.edit' : 'reviews.followup.action')}
        onPress={() => setIsFollowingUp(true)}
        style={{ flex: 1 }}
      />
    </BottomBar>
  );

  return (
    <>
      {/* A reply is typed in its card, which has to stay above the keyboard. */}
      <FormScreen
        scroll
        style={{
          maxWidth: MaxContentWidth,
          paddingBottom: Math.max(Space.max, bar ? barInset + Space.lg : 0),
        }}
      >
        {sale.listing && <SoldListingBar listing={sale.listing} soldAt={sale.sold_at} />}
        {sale.reviews.map((review) => (
          <ReviewCard
            key={review.review_id}
            review={review}
            variant="detail"
            contentWidth={contentWidth}
          />
        ))}
        {sale.reviews.length === 0 && (
          <EmptyState icon="star-outline" title={translate('reviews.detail.noReviews')} />
        )}
        {isParty && <ReportSaleLink saleId={sale.sale_id} />}
        {isDesktop && bar}
      </FormScreen>
      {!isDesktop && bar}
      {own && (
        <FollowupSheet
          visible={isFollowingUp}
          review={own}
          onClose={() => setIsFollowingUp(false)}
        />
      )}
    </>
  );
}
