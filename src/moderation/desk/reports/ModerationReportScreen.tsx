import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';

import { formatChatTime } from '@/data/format';
import { useTranslate } from '@/ui/i18n';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { Meta, Paragraph, TextCard, type Bones } from '../../CardParts';
import { CasePage } from '../CasePage';
import { Badges, Tag } from '../CaseParts';
import { useModerationReport, type ModerationReportRow } from '../cases';
import { ModeratorScreen } from '../ModeratorScreen';
import { reporterLine, suggestedReason } from './report';
import { ReportActions } from './ReportActions';
import { ReportSubject } from './ReportSubject';
import type { SuspensionTerms } from './SuspensionForm';

const BONES: Bones = [
  ['40%', 12],
  ['90%', 11],
  ['60%', 11],
];

export function ModerationReportScreen() {
  const { translate } = useTranslate();
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <ModeratorScreen title={translate('moderation.admin.detailTitle')}>
      <Report key={id} id={id} />
    </ModeratorScreen>
  );
}

function Report({ id }: { id: string }) {
  const { translate } = useTranslate();
  // Kept above the page, which gives way to the error when a reload fails.
  const [terms, setTerms] = useState<SuspensionTerms>({ duration: '7' });
  return (
    <CasePage
      query={useModerationReport(id)}
      bones={BONES}
      notFoundTitle={translate('moderation.admin.reportNotFound')}
    >
      {(report) => (
        <>
          <ReportCard report={report} />
          <ReportSubject report={report} />
          <ReportActions
            report={report}
            terms={{ ...terms, reason: terms.reason ?? suggestedReason(report) }}
            onTermsChange={setTerms}
          />
        </>
      )}
    </CasePage>
  );
}

function ReportCard({ report }: { report: ModerationReportRow }) {
  const { translate, language } = useTranslate();
  const { reviewed_at: reviewedAt } = report;
  const reporter = useAsOfNow(() =>
    reporterLine(report.reporter_username ? { ...report, source: 'user' } : report, language),
  );
  const date = useAsOfNow(() => reviewedAt && formatChatTime(reviewedAt, language, translate));
  return (
    <TextCard>
      <Badges>
        <Tag text={`moderation.admin.filters.${report.status}`} />
        <Tag emphasis="solid" text={`moderation.report.reasons.${report.reason}`} />
        <Tag text={`moderation.targetTypes.${report.target_type}`} />
      </Badges>
      {!!report.details && <Paragraph>{report.details}</Paragraph>}
      <Meta>{reporter}</Meta>
      {date && <Meta>{translate('moderation.admin.reviewedOn', { date })}</Meta>}
    </TextCard>
  );
}
