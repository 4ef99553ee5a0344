import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { formatDate, formatShortDate, profileName } from '@/data/format';
import { HorizontalProductCard } from '@/listing-cards/rows/HorizontalProductCard';
import { useOpenListing } from '@/listing-cards/useOpenListing';
import { RatingStars } from '@/ui/controls/RatingStars';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';

import type { TradeRole } from '../handoffs/transaction-state';
import { useMySaleReview } from '../reviews/data/sales';
import { useReviewClock } from '../reviews/useReviewClock';
import {
  ActionCell,
  ActionLabel,
  COUNTERPART,
  PersonLine,
  StatusLine,
  tradedItem,
} from './card-parts';
import { reviewCell } from './review-cell';
import type { SaleEntry } from './transactions';

type TransactionCardProps = { transaction: SaleEntry; role: TradeRole };

/** A completed sale, with the ways to its rating and its chat. */
export function TransactionCard({ transaction: sale, role }: TransactionCardProps) {
  const openListing = useOpenListing();
  const { translate, language } = useTranslate();
  const item = tradedItem(sale, translate);
  const person = sale[COUNTERPART[role]];
  const name = profileName(person);
  const own = useMySaleReview(sale.listing_reviews);
  const theirs = sale.listing_reviews.find((review) => review !== own);

  return (
    <HorizontalProductCard
      {...item}
      accessibilityLabel={[
        item.title,
        translate(`transactions.${COUNTERPART[role]}`, { name }),
        translate('transactions.completedOn', { date: formatDate(sale.sold_at, language) }),
      ].join(' · ')}
      onPress={() => openListing(sale.listing_id)}
      footer={<Footer sale={sale} own={own} />}
    >
      <PersonLine person={person} date={formatShortDate(sale.sold_at, language)} />
      {theirs && (
        <StatusLine icon="star" iconColor="gold" color="textSecondary" lines={1}>
          {`${theirs.rating} · ${translate('transactions.ratedYou', { name })}`}
        </StatusLine>
      )}
    </HorizontalProductCard>
  );
}

type FooterProps = { sale: SaleEntry; own: SaleEntry['listing_reviews'][number] | null };

function Footer({ sale, own }: FooterProps) {
  const theme = useTheme();
  const router = useRouter();
  const { translate } = useTranslate();
  const now = useReviewClock({
    soldAt: sale.sold_at,
    reviewWindowStartedAt: sale.review_window_started_at,
    reviewCreatedAt: own?.created_at,
  });
  const { label, icon, state } = reviewCell(sale, own, now);

  return (
    <View style={{ flexDirection: 'row' }}>
      <ActionCell
        accessibilityLabel={translate(label)}
        disabled={state === 'closed'}
        // With stars beside it, the invitation takes more than half of a small phone.
        share={own && state === 'invited' ? 1.4 : 1}
        onPress={() => router.navigate(`/review/${sale.id}`)}
      >
        {own && <RatingStars rating={own.rating} size="xs" />}
        <ActionLabel icon={icon} color={state === 'invited' ? 'tint' : 'textSecondary'}>
          {translate(label)}
        </ActionLabel>
      </ActionCell>
      <View style={{ width: 1, backgroundColor: theme.border }} />
      <ActionCell
        accessibilityLabel={translate('transactions.openChat')}
        onPress={() => router.navigate(`/chat/${sale.conversation_id}`)}
      >
        <ActionLabel icon="chatbubble-ellipses-outline" color="text">
          {translate('transactions.openChat')}
        </ActionLabel>
      </ActionCell>
    </View>
  );
}
