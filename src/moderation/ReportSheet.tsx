import { useRef, useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { ChipGroup } from '@/ui/fields/ChipGroup';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { showToast } from '@/ui/overlays/toasts';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import {
  isTradeTarget,
  reportReasons,
  useReport,
  type ReportReason,
  type ReportTarget,
} from './data';

const MAX_DETAILS_LENGTH = 1000;

const TEXTS = {
  default: {
    title: 'moderation.report.title',
    placeholder: 'moderation.report.detailsPlaceholder',
    submit: 'moderation.report.submit',
    success: 'moderation.report.success',
  },
  trade: {
    title: 'moderation.report.saleTitle',
    placeholder: 'moderation.report.saleDetailsPlaceholder',
    submit: 'moderation.report.saleSubmit',
    success: 'moderation.report.saleSuccess',
  },
} as const;

export type ReportSheetProps = {
  visible: boolean;
  onClose: () => void;
  targetType: ReportTarget;
  targetId: string;
};

/** Reports a listing, a user or a trade to the moderators. */
export function ReportSheet({
  visible,
  onClose,
  onDismiss,
  targetType,
  targetId,
}: ReportSheetProps & { onDismiss?: () => void }) {
  const { translate } = useTranslate();
  const texts = TEXTS[isTradeTarget(targetType) ? 'trade' : 'default'];
  const report = useReport();
  const oneAtATime = useOneAtATime();
  const { message, setFailure, attempt } = useFailure({ isHidden: !visible });
  const [reason, setReason] = useState<ReportReason | null>(null);
  const [details, setDetails] = useState('');
  const timesClosed = useRef(0);

  function close() {
    timesClosed.current += 1;
    setReason(null);
    setDetails('');
    setFailure();
    onClose();
  }

  async function submit() {
    if (!reason) return;
    const timesClosedBefore = timesClosed.current;
    const isSent = await attempt(
      () => report.mutateAsync({ targetType, targetId, reason, details }),
      () => 'auth.errors.generic',
    );
    if (!isSent) return;
    if (timesClosed.current === timesClosedBefore) close();
    showToast({ tone: 'success', title: translate(texts.success) });
  }

  return (
    <Sheet
      visible={visible}
      onClose={close}
      onDismiss={onDismiss}
      title={translate(texts.title)}
      avoidKeyboard
      scrollable
      testID="report-sheet-runtime"
    >
      <View style={{ gap: Space.lg }}>
        <ChipGroup
          label={translate('moderation.report.reasonLabel')}
          options={reportReasons(targetType).map((value) => ({
            value,
            label: translate(`moderation.report.reasons.${value}`),
          }))}
          value={reason}
          onChange={setReason}
        />
        <TextField
          label={translate('moderation.report.detailsLabel')}
          placeholder={translate(texts.placeholder)}
          multiline
          numberOfLines={3}
          maxLength={MAX_DETAILS_LENGTH}
          value={details}
          onChangeText={setDetails}
        />
        {message && (
          <Text accessibilityRole="alert" rung="label" color="danger">
            {message}
          </Text>
        )}
        <Button
          title={translate(texts.submit)}
          disabled={!reason}
          loading={report.isPending}
          onPress={() => oneAtATime(submit)}
        />
      </View>
    </Sheet>
  );
}
