import { ChatCard, ChatCardActions, ChatCardBody, ChatCardHeader } from '@/chat-cards/ChatCard';
import { ChatCardRow } from '@/chat-cards/ChatCardRow';
import { ChatSystemChip } from '@/chat-cards/ChatSystemChip';
import { formatOfferExpiry, formatPrice } from '@/data/format';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { useClock } from '../useClock';
import { discountPercent, type Offer } from './offer';

const MINUTE_MS = 60_000;
const BODY = { gap: Space.xs };

type OfferCardProps = {
  /** As it stands now, whichever of its events the message tells. */
  offer: Pick<Offer, 'amount_mxn' | 'status' | 'expires_at'>;
  event?: string | null;
  mine: boolean;
  writer: string;
  listingPriceMxn?: number | null;
  timestamp?: string | null;
  /** Each of these three brings its buttons. */
  onRespond?: (accept: boolean) => void;
  onCounter?: () => void;
  onWithdraw?: () => void;
  respondPending?: boolean;
};

/** One step of a negotiation, as the thread shows it. */
export function OfferCard(props: OfferCardProps) {
  const { translate, language } = useTranslate();
  const { offer, event, mine, writer, timestamp } = props;
  const price = formatPrice(offer.amount_mxn, language);

  if (event === 'rejected' || event === 'withdrawn' || event === 'released') {
    return <ChatSystemChip label={translate(`offers.events.${event}`, { price })} />;
  }
  return (
    <ChatCardRow mine={mine} timestamp={timestamp}>
      {event === 'accepted' ? (
        <ChatCard>
          <ChatCardHeader
            tone="sage"
            icon="checkmark-circle"
            title={translate('offers.acceptedTitle')}
            writer={writer}
          />
          <ChatCardBody style={BODY}>
            <Amount price={price} stands />
            <Note>{translate('offers.reservedHint')}</Note>
          </ChatCardBody>
        </ChatCard>
      ) : (
        <Proposal {...props} price={price} />
      )}
    </ChatCardRow>
  );
}

function Proposal({
  offer,
  event,
  writer,
  price,
  listingPriceMxn,
  onRespond,
  onCounter,
  onWithdraw,
  respondPending = false,
}: OfferCardProps & { price: string }) {
  const { translate } = useTranslate();
  const isPending = offer.status === 'pending';
  const percent = discountPercent(offer.amount_mxn, listingPriceMxn);

  return (
    <ChatCard>
      <ChatCardHeader
        tone={isPending ? 'gold' : 'muted'}
        icon="pricetag"
        title={translate(event === 'countered' ? 'offers.counterCardTitle' : 'offers.cardTitle')}
        writer={writer}
        trailing={offer.status === 'expired' ? translate('offers.statuses.expired') : undefined}
      />
      <ChatCardBody style={BODY}>
        <Amount price={price} stands={isPending} />
        {percent !== null && <Note>{translate('offers.vsListingPrice', { percent })}</Note>}
        {isPending && offer.expires_at && <Expiry expiresAt={offer.expires_at} />}
      </ChatCardBody>
      {onRespond && (
        <ChatCardActions>
          <Action
            title={translate('offers.accept')}
            variant="primary"
            loading={respondPending}
            onPress={() => onRespond(true)}
          />
          <Action
            title={translate('offers.reject')}
            disabled={respondPending}
            onPress={() => onRespond(false)}
          />
        </ChatCardActions>
      )}
      {onCounter && (
        <ChatCardActions>
          <Action
            title={translate('offers.counter')}
            disabled={respondPending}
            onPress={onCounter}
          />
        </ChatCardActions>
      )}
      {onWithdraw && (
        <ChatCardActions>
          <Action
            title={translate('offers.withdraw')}
            disabled={respondPending}
            onPress={onWithdraw}
          />
        </ChatCardActions>
      )}
    </ChatCard>
  );
}

function Action(button: ButtonProps) {
  return <Button variant="secondary" size="sm" style={{ flex: 1 }} {...button} />;
}

function Amount({ price, stands }: { price: string; stands: boolean }) {
  return (
    <Text rung="display" weight="heavy" color={stands ? 'price' : 'textSecondary'} scale="chrome">
      {price}
    </Text>
  );
}

function Note({ children }: { children: string }) {
  return (
    <Text rung="label" weight="plain" color="textSecondary">
      {children}
    </Text>
  );
}

/** Nothing is sent when an offer runs out, so the line follows the clock. */
function Expiry({ expiresAt }: { expiresAt: string }) {
  const { language } = useTranslate();
  const now = useClock(expiresAt, (time) => {
    const leftMs = Date.parse(expiresAt) - time;
    return leftMs >= MINUTE_MS ? (leftMs % MINUTE_MS) + 1 : null;
  });
  return <Note>{formatOfferExpiry(expiresAt, language, now)}</Note>;
}
