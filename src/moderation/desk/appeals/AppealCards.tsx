import { View } from 'react-native';

import { formatDate, profileName } from '@/data/format';
import { Avatar } from '@/ui/controls/Avatar';
import { Divider } from '@/ui/controls/Divider';
import { useTranslate } from '@/ui/i18n';
import { Layout, Space } from '@/ui/tokens';

import { Heading, Meta, Paragraph, TextCard } from '../../CardParts';
import { suspensionEndText, suspensionReasonText } from '../../suspension-texts';
import { Badges, ItemSummary, Tag, TargetMissing, ViewButton } from '../CaseParts';
import type { ModerationAppealRow, RelatedReport } from '../cases';

type Props = { appeal: ModerationAppealRow };

export function AppellantCard({ appeal }: Props) {
  const { language } = useTranslate();
  const name = profileName(appeal);
  return (
    <TextCard>
      <View style={[Layout.row2, { alignSelf: 'stretch' }]}>
        <Avatar size={40} avatarUrl={appeal.avatar_url} name={name} />
        <View style={Layout.textColumn}>
          <Heading>{name}</Heading>
          <Meta>@{appeal.username}</Meta>
        </View>
        <Tag
          tone={appeal.status === 'granted' ? 'success' : 'neutral'}
          text={`moderation.appeal.statuses.${appeal.status}`}
        />
      </View>
      <Paragraph>{appeal.body}</Paragraph>
      <Meta>{formatDate(appeal.created_at, language)}</Meta>
      <ViewButton text="moderation.admin.viewProfile" href={`/user/${appeal.user_id}`} />
    </TextCard>
  );
}

export function SubjectCard({ appeal }: Props) {
  const { translate, language } = useTranslate();
  const { subject_type: kind, subject } = appeal;
  return (
    <TextCard>
      <Heading accessibilityRole="header">
        {translate('moderation.admin.appeals.subjectTitle')}
      </Heading>
      {!subject && <TargetMissing />}
      {subject && kind === 'suspension' && (
        <>
          <Paragraph>
            {subject.suspensionReason
              ? suspensionReasonText(subject.suspensionReason, language)
              : translate('moderation.appeal.subjects.suspension')}
          </Paragraph>
          <Meta>{suspensionEndText(subject.suspendedUntil, language)}</Meta>
          {!!subject.suspensionNote && <Meta>{subject.suspensionNote}</Meta>}
        </>
      )}
      {subject && kind === 'listing' && (
        <>
          <ItemSummary {...subject}>
            <Tag text={`listing.statuses.${subject.status}`} />
          </ItemSummary>
          <ViewButton text="moderation.admin.viewListing" href={`/listing/${appeal.subject_id}`} />
        </>
      )}
    </TextCard>
  );
}

export function RelatedReportsCard({ appeal }: Props) {
  const { translate } = useTranslate();
  return (
    <TextCard>
      <Heading accessibilityRole="header">
        {translate('moderation.admin.appeals.evidenceTitle')}
      </Heading>
      {appeal.related_reports.length === 0 && (
        <Meta>{translate('moderation.admin.appeals.noEvidence')}</Meta>
      )}
      {appeal.related_reports.map((report) => (
        <Evidence key={report.id} {...report} />
      ))}
    </TextCard>
  );
}

function Evidence({ reason, severity, source, details, createdAt }: RelatedReport) {
  const { language } = useTranslate();
  return (
    <View style={{ alignSelf: 'stretch', gap: Space.sm }}>
      <Divider />
      <View style={{ gap: Space.xs }}>
        <Badges>
          <Tag emphasis="solid" text={`moderation.report.reasons.${reason}`} />
          {severity && (
            <Tag
              tone={severity === 'high' ? 'danger' : 'warning'}
              text={`moderation.admin.severity.${severity}`}
            />
          )}
          {source === 'automated' && <Tag text="moderation.admin.sourceAutomated" />}
        </Badges>
        {!!details && <Paragraph color="textSecondary">{details}</Paragraph>}
        <Meta>{formatDate(createdAt, language)}</Meta>
      </View>
    </View>
  );
}

export function DecidedCard({ appeal }: Props) {
  const { translate, language } = useTranslate();
  const date = appeal.reviewed_at ? formatDate(appeal.reviewed_at, language) : '';
  return (
    <TextCard>
      <Meta>{translate('moderation.admin.reviewedOn', { date })}</Meta>
      {!!appeal.moderator_note && <Paragraph>{appeal.moderator_note}</Paragraph>}
    </TextCard>
  );
}
