import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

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

type ReportActionsProps = {
  report: ModerationReportRow;
  terms: SuspensionTerms;
  onTermsChange: (terms: SuspensionTerms) => void;
};

/** A failure shows no message: the report is read again, and shows what holds. */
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
    if (await confirmAction(removeTitle, question)) removal.mutate(report.target_id);
  }

  async function suspend(userId: string) {
    const { reason, duration } = terms;
    const question = translate('moderation.admin.confirmSuspend', {
      duration: durationText(duration, translate),
    });
    if (!(await confirmAction(suspendTitle, question))) return;
    suspension.mutate({ userId, suspended: true, reason, days: suspensionDays(duration) });
  }

  return (
    <>
      <View style={{ gap: Space.sm }}>
        {NEXT_STATUSES[report.status].map((status) => (
          <Button
            key={status}
            variant="secondary"
            title={translate(MARK_TEXTS[status])}
            loading={resolve.isPending && resolve.variables.status === status}
            onPress={() => resolve.mutate({ reportId: report.id, status })}
          />
        ))}
        {isRemovable(report) && (
          <Button
            variant="danger"
            title={removeTitle}
            loading={removal.isPending}
            onPress={() => void remove()}
          />
        )}
        {party?.isSuspended && (
          <Button
            variant="secondary"
            title={translate('moderation.admin.unsuspendUser')}
            loading={suspension.isPending}
            onPress={() => suspension.mutate({ userId: party.id, suspended: false })}
          />
        )}
        {party?.isSuspended === false && (
          <Button
            variant="danger"
            title={suspendTitle}
            loading={suspension.isPending}
            onPress={() => void suspend(party.id)}
          />
        )}
      </View>
      {party?.isSuspended === false && <SuspensionForm terms={terms} onChange={onTermsChange} />}
    </>
  );
}
