import { View } from 'react-native';

import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { suspensionDays } from '../../data';
import { useModerateRemoveListing, useModerateSetSuspension, useResolveReport } from '../actions';
import type { ModerationReportRow } from '../cases';
import { confirmAction } from '../confirm-action';
import { isRemovable, reportedParty } from './report';
import { durationText, SuspensionForm, type SuspensionTerms } from './SuspensionForm';

const NEXT_STATUSES = {
  open: ['reviewed', 'actioned'],
  reviewed: ['actioned'],
  actioned: [],
} as const;

const MARK_TEXTS = {
  reviewed: 'moderation.admin.markReviewed',
  actioned: 'moderation.admin.markActioned',
} as const;

/** Who presses again, unsure of the first time, would tell the reporter the opposite as well. */
const REST_MS = 1000;

type DecisionButtonProps = Pick<ButtonProps, 'title' | 'variant' | 'loading'> & {
  decide: () => Promise<unknown>;
};

/** A failure shows no message on the page: the report is read again, and shows what holds. */
function DecisionButton({ decide, ...button }: DecisionButtonProps) {
  const oneAtATime = useOneAtATime(REST_MS);
  const { attempt } = useFailure();
  return <Button {...button} onPress={() => oneAtATime(() => attempt(decide))} />;
}

type ReportActionsProps = {
  report: ModerationReportRow;
  terms: SuspensionTerms;
  onTermsChange: (terms: SuspensionTerms) => void;
};

export function ReportActions({ report, terms, onTermsChange }: ReportActionsProps) {
  const { translate } = useTranslate();
  const resolve = useResolveReport();
  const removal = useModerateRemoveListing();
  const suspension = useModerateSetSuspension();
  const party = reportedParty(report);
  const removeTitle = translate('moderation.admin.removeListing');
  const suspendTitle = translate('moderation.admin.suspendUser');

  async function remove() {
    const question = translate('moderation.admin.confirmRemoveListing');
    if (await confirmAction(removeTitle, question)) await removal.mutateAsync(report.target_id);
  }

  async function suspend(userId: string) {
    const { reason, duration } = terms;
    const question = translate('moderation.admin.confirmSuspend', {
      context: duration,
      duration: durationText(duration, translate),
    });
    if (!(await confirmAction(suspendTitle, question))) return;
    const days = suspensionDays(duration);
    await suspension.mutateAsync({ userId, suspended: true, reason, days });
  }

  return (
    <>
      <View style={{ gap: Space.sm }}>
        {NEXT_STATUSES[report.status].map((status) => (
          <DecisionButton
            key={status}
            variant="secondary"
            title={translate(MARK_TEXTS[status])}
            loading={resolve.isPending && resolve.variables.status === status}
            decide={() => resolve.mutateAsync({ reportId: report.id, status })}
          />
        ))}
        {isRemovable(report) && (
          <DecisionButton
            variant="danger"
            title={removeTitle}
            loading={removal.isPending}
            decide={remove}
          />
        )}
        {party?.isSuspended && (
          <DecisionButton
            variant="secondary"
            title={translate('moderation.admin.unsuspendUser')}
            loading={suspension.isPending}
            decide={() => suspension.mutateAsync({ userId: party.id, suspended: false })}
          />
        )}
        {party?.isSuspended === false && (
          <DecisionButton
            variant="danger"
            title={suspendTitle}
            loading={suspension.isPending}
            decide={() => suspend(party.id)}
          />
        )}
      </View>
      {party?.isSuspended === false && <SuspensionForm terms={terms} onChange={onTermsChange} />}
    </>
  );
}
