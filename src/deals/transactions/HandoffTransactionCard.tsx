import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { profileName } from '@/data/format';
import { HorizontalProductCard } from '@/listing-cards/rows/HorizontalProductCard';
import { useTranslate } from '@/ui/i18n';

import type { TradeRole } from '../handoffs/transaction-state';
import {
  ActionCell,
  ActionLabel,
  COUNTERPART,
  PersonLine,
  StatusLine,
  tradedItem,
} from './card-parts';
import type { HandoffEntry } from './transactions';

const STAGES = {
  arranging: {
    icon: 'calendar-outline',
    waitsOn: 'seller',
    action: 'transactions.handoff.deliverAction',
    seller: 'transactions.handoff.needsDelivery',
    buyer: 'transactions.handoff.arranging',
  },
  delivered: {
    icon: 'cube-outline',
    waitsOn: 'buyer',
    action: 'transactions.handoff.confirmAction',
    seller: 'transactions.handoff.awaitingBuyer',
    buyer: 'transactions.handoff.needsConfirmation',
  },
} as const;

type HandoffTransactionCardProps = { transaction: HandoffEntry; role: TradeRole };

/** A running hand-off, and whose turn it is. Its steps are taken in the chat. */
export function HandoffTransactionCard({ transaction, role }: HandoffTransactionCardProps) {
  const router = useRouter();
  const { translate } = useTranslate();
  const item = tradedItem(transaction, translate);
  const person = transaction[COUNTERPART[role]];
  const stage = STAGES[transaction.status === 'arranging' ? 'arranging' : 'delivered'];
  const isMyTurn = stage.waitsOn === role;
  const status = translate(stage[role]);
  const openChat = () => router.navigate(`/chat/${transaction.conversation_id}`);

  return (
    <HorizontalProductCard
      {...item}
      accessibilityLabel={[item.title, profileName(person), status].join(' · ')}
      onPress={openChat}
      footer={
        <View style={{ flexDirection: 'row' }}>
          <ActionCell onPress={openChat}>
            {isMyTurn ? (
              <ActionLabel icon="alert-circle-outline" color="tint">
                {translate(stage.action)}
              </ActionLabel>
            ) : (
              <ActionLabel icon="chatbubble-ellipses-outline" color="text">
                {translate('transactions.openChat')}
              </ActionLabel>
            )}
          </ActionCell>
        </View>
      }
    >
      <PersonLine person={person} />
      <StatusLine icon={stage.icon} color={isMyTurn ? 'tint' : 'textSecondary'}>
        {status}
      </StatusLine>
    </HorizontalProductCard>
  );
}
