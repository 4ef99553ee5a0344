import { Card } from '@/ui/controls/Card';
import { ChipGroup } from '@/ui/fields/ChipGroup';
import { useTranslate, type Translate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import {
  SUSPENSION_DURATIONS,
  SUSPENSION_REASONS,
  suspensionDays,
  type SuspensionDuration,
  type SuspensionReason,
} from '../../data';

export type SuspensionTerms = { reason?: SuspensionReason; duration: SuspensionDuration };

export function durationText(duration: SuspensionDuration, translate: Translate) {
  const count = suspensionDays(duration);
  return count === undefined
    ? translate('moderation.admin.suspensionDuration.indefinite')
    : translate('moderation.admin.suspensionDuration.days', { count });
}

type SuspensionFormProps = { terms: SuspensionTerms; onChange: (terms: SuspensionTerms) => void };

export function SuspensionForm({ terms, onChange }: SuspensionFormProps) {
  const { translate } = useTranslate();
  return (
    <Card style={{ gap: Space.lg, padding: Space.lg }}>
      <ChipGroup
        label={translate('moderation.admin.suspensionReasonLabel')}
        options={SUSPENSION_REASONS.map((value) => ({
          value,
          label: translate(`moderation.report.reasons.${value}`),
        }))}
        value={terms.reason}
        onChange={(reason) => onChange({ ...terms, reason })}
      />
      <ChipGroup
        label={translate('moderation.admin.suspensionDurationLabel')}
        options={SUSPENSION_DURATIONS.map((value) => ({
          value,
          label: durationText(value, translate),
        }))}
        value={terms.duration}
        onChange={(duration) => onChange({ ...terms, duration })}
      />
    </Card>
  );
}
