import { useTranslate } from '@/ui/i18n';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { Meta, Paragraph } from '../../CardParts';
import { Badges, Tag } from '../CaseParts';
import type { ModerationReportRow } from '../cases';
import { TrayCard } from '../Tray';
import { reporterLine, reportPreview } from './report';

export function ReportRow({ report }: { report: ModerationReportRow }) {
  const { translate, language } = useTranslate();
  const reporter = useAsOfNow(() => reporterLine(report, language));
  return (
    <TrayCard href={`/moderation/${report.id}`}>
      <Badges>
        <Tag emphasis="solid" text={`moderation.report.reasons.${report.reason}`} />
        <Tag text={`moderation.targetTypes.${report.target_type}`} />
        {report.severity === 'high' && <Tag tone="warning" text="moderation.admin.severity.high" />}
        {report.source === 'automated' && <Tag text="moderation.admin.sourceAutomated" />}
      </Badges>
      <Paragraph weight="semibold" numberOfLines={2}>
        {reportPreview(report) ?? translate('moderation.admin.targetMissing')}
      </Paragraph>
      <Meta numberOfLines={1}>{reporter}</Meta>
    </TrayCard>
  );
}
