import { useState } from 'react';

import { matchErrorCode } from '@/data/backend/error-codes';
import { otherParty, type Conversation } from '@/data/conversations/records';
import { formatPrice, profileName } from '@/data/format';
import {
  useCancelHandoff,
  useConfirmHandoffReceived,
  useConversationHandoff,
  useMarkHandoffDelivered,
} from '@/deals/handoffs/handoffs';
import { resolveChatTransactionState } from '@/deals/handoffs/transaction-state';
import { DeferredReportSheet } from '@/moderation/DeferredReportSheet';
import { useKeyboardInset } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { confirm } from '@/ui/overlays/dialogs';
import { showToast } from '@/ui/overlays/toasts';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { ChatSaleConfirmationBar } from '../bars/ChatSaleConfirmationBar';

/** `overtaken` tells what the other side did first. */
const STEPS = {
  deliver: {
    title: 'handoff.markDelivered',
    question: 'handoff.markDeliveredConfirm',
    success: 'handoff.markDeliveredSuccess',
    overtaken: 'handoff.events.cancelled',
    icon: 'checkmark-done-outline',
  },
  receive: {
    title: 'handoff.confirmReceived',
    question: 'handoff.confirmReceivedConfirm',
    success: 'handoff.completed',
    overtaken: 'handoff.actionError',
    icon: 'checkmark-done-outline',
  },
  cancel: {
    title: 'handoff.cancel',
    question: 'handoff.cancelConfirm',
    success: 'handoff.cancelled',
    overtaken: 'handoff.events.delivered',
    icon: 'close-circle-outline',
  },
} as const;

type ThreadHandoffProps = {
  conversation: Conversation;
  userId: string;
  saleId: string | null;
  onSuggestPlace: () => void;
  /** Before each step that the person takes. */
  onStep: () => void;
};

/** The hand-off's bar with its questions and calls; nothing while there is no hand-off. */
export function ThreadHandoff({
  conversation,
  userId,
  saleId,
  onSuggestPlace,
  onStep,
}: ThreadHandoffProps) {
  const { translate, language } = useTranslate();
  const { id } = conversation;
  const { data: handoff } = useConversationHandoff(id);
  const deliver = useMarkHandoffDelivered(id);
  const receive = useConfirmHandoffReceived(id);
  const cancel = useCancelHandoff(id);
  // On a small phone this bar and the keyboard together leave no room for the messages.
  const isKeyboardUp = useKeyboardInset() > 0;
  const oneAtATime = useOneAtATime();
  const [report, setReport] = useState<{ handoffId: string; isOpen: boolean } | null>(null);

  // The bar follows an answer at once, before the rows have been read again.
  const isCancelled = cancel.isSuccess && cancel.variables === handoff?.id;
  const isDelivered = deliver.isSuccess && deliver.variables === handoff?.id;
  const buyer = profileName(otherParty(conversation, userId));
  const buyerName = buyer || translate('chats.confirmSale.buyerFallback');
  const state = resolveChatTransactionState({
    saleId: saleId ?? receive.data,
    handoff:
      handoff && !isCancelled
        ? {
            id: handoff.id,
            amountMxn: handoff.offer?.amount_mxn ?? conversation.listings?.price_mxn ?? 0,
            status:
              isDelivered && handoff.status === 'arranging' ? 'awaiting_buyer' : handoff.status,
          }
        : null,
    isBuyer: conversation.buyer_id === userId,
    buyerName,
  });
  const standing = state.kind === 'handoff' ? state : null;
  const [tried, setTried] = useState(standing);
  const { message, attempt } = useFailure({ hasArrived: tried?.status !== standing?.status });

  async function take(step: keyof typeof STEPS) {
    if (state.kind !== 'handoff') return;
    const { title, question, success, overtaken, icon } = STEPS[step];
    const isConfirmed = await confirm({
      title: translate(title),
      message: translate(question, {
        buyer: buyerName,
        price: formatPrice(state.amountMxn, language),
      }),
      confirmLabel: translate(title),
      cancelLabel: translate('common.cancel'),
      icon,
    });
    if (!isConfirmed) return;
    setTried(state);
    onStep();
    const tellSuccess = () => showToast({ tone: 'success', title: translate(success) });
    // The bar goes or changes with what came first, and a message in it would go too.
    const tellOvertaken = (error: unknown) => {
      if (!matchErrorCode(error, { wrong_state: true })) throw error;
      showToast({ tone: 'error', title: translate(overtaken) });
    };
    await attempt(
      () =>
        ({ deliver, receive, cancel })[step]
          .mutateAsync(state.handoffId)
          .then(tellSuccess, tellOvertaken),
      () => 'handoff.actionError',
    );
  }

  return (
    <>
      {state.kind === 'handoff' && !isKeyboardUp && (
        <ChatSaleConfirmationBar
          amountMxn={state.amountMxn}
          status={state.status}
          role={state.role}
          onPrimary={() => oneAtATime(() => take(state.role === 'seller' ? 'deliver' : 'receive'))}
          onCancel={() => oneAtATime(() => take('cancel'))}
          onReport={() => setReport({ handoffId: state.handoffId, isOpen: true })}
          onSuggestPlace={onSuggestPlace}
          primaryPending={deliver.isPending || receive.isPending}
          cancelPending={cancel.isPending}
          error={(tried?.handoffId === state.handoffId && message) || null}
        />
      )}
      {report && (
        <DeferredReportSheet
          visible={report.isOpen}
          targetType="handoff"
          targetId={report.handoffId}
          onClose={() => setReport({ ...report, isOpen: false })}
        />
      )}
    </>
  );
}
