import { View } from 'react-native';

import { formatPrice } from '@/data/format';
import type { ChatTransactionState } from '@/deals/handoffs/transaction-state';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useIsDesktop } from '@/ui/device';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import { Bar } from './Bar';
import { HandoffSteps } from './HandoffSteps';

const STAGES = {
  arranging: {
    step: 1,
    title: 'handoff.arrangingTitle',
    hint: { seller: 'handoff.arrangingSellerHint', buyer: 'handoff.arrangingBuyerHint' },
    primary: { role: 'seller', label: 'handoff.markDelivered', icon: 'cube-outline' },
  },
  awaiting_buyer: {
    step: 2,
    title: 'handoff.awaitingBuyerTitle',
    hint: { seller: 'handoff.awaitingBuyerSellerHint', buyer: 'handoff.awaitingBuyerBuyerHint' },
    primary: { role: 'buyer', label: 'handoff.confirmReceived', icon: 'checkmark-done-outline' },
  },
} as const;

// Two of them stand side by side on a phone, with long titles.
const EQUAL = { flex: 1, paddingHorizontal: Space.sm };

type OpenHandoff = Extract<ChatTransactionState, { kind: 'handoff' }>;

type ChatSaleConfirmationBarProps = Pick<OpenHandoff, 'amountMxn' | 'status' | 'role'> & {
  onPrimary: () => void;
  onCancel: () => void;
  onReport: () => void;
  onSuggestPlace: () => void;
  primaryPending: boolean;
  cancelPending: boolean;
  error: string | null;
};

/** The running hand-off of an accepted offer, with the step that is this side's to take. */
export function ChatSaleConfirmationBar({
  amountMxn,
  status,
  role,
  onPrimary,
  onCancel,
  onReport,
  onSuggestPlace,
  primaryPending,
  cancelPending,
  error,
}: ChatSaleConfirmationBarProps) {
  const { translate, language } = useTranslate();
  const { step, title, hint, primary } = STAGES[status];
  const isArranging = status === 'arranging';
  const isBusy = primaryPending || cancelPending;
  // One row of buttons leaves more of a low, wide window to the messages.
  const isOneRow = useIsDesktop() && role !== primary.role;

  const suggestPlace = isArranging && (
    <Button
      title={translate('guidance.handoff.suggestPlace')}
      icon="location-outline"
      size="sm"
      variant="tonal"
      disabled={isBusy}
      onPress={onSuggestPlace}
      style={isOneRow && EQUAL}
    />
  );

  return (
    <Bar style={{ gap: Space.sm, paddingVertical: Space.md }}>
      <HandoffSteps current={step} />
      <View style={{ gap: Space.hair }}>
        <Text rung="bodySmallStrong">
          {translate(title, { price: formatPrice(amountMxn, language) })}
        </Text>
        <Text rung="caption" weight="plain" color="textSecondary" leading={1.35}>
          {translate(hint[role])}
        </Text>
      </View>
      {error ? (
        <Text rung="caption" color="danger" aria-live="polite">
          {error}
        </Text>
      ) : null}
      {!isOneRow && suggestPlace}
      <View style={{ flexDirection: 'row', gap: Space.sm }}>
        {isOneRow && suggestPlace}
        {role === primary.role && (
          <Button
            title={translate(primary.label)}
            icon={primary.icon}
            size="sm"
            loading={primaryPending}
            disabled={cancelPending}
            onPress={onPrimary}
            style={EQUAL}
          />
        )}
        <Button
          title={translate(isArranging ? 'handoff.cancel' : 'handoff.reportProblem')}
          icon={isArranging ? 'close-circle-outline' : 'flag-outline'}
          size="sm"
          variant="secondary"
          loading={isArranging && cancelPending}
          disabled={isBusy}
          onPress={isArranging ? onCancel : onReport}
          style={EQUAL}
        />
      </View>
    </Bar>
  );
}
