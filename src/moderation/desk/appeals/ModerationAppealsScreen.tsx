import { useState } from 'react';

import { formatChatTime } from '@/data/format';
import { Badge } from '@/ui/controls/Badge';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { useTranslate } from '@/ui/i18n';
import { useAsOfNow } from '@/ui/useAsOfNow';

import { Meta, Paragraph, type Bones } from '../../CardParts';
import type { AppealStatus } from '../../data';
import { Badges, Tag } from '../CaseParts';
import { useModerationAppeals, type ModerationAppealRow } from '../cases';
import { ModeratorScreen } from '../ModeratorScreen';
import { Tray, TrayCard } from '../Tray';

const STATUSES = ['open', 'granted', 'denied'] as const;

const BONES: Bones = [
  ['35%', 12],
  ['85%', 11],
  ['30%', 10],
];

export function ModerationAppealsScreen() {
  const { translate } = useTranslate();
  return (
    <ModeratorScreen title={translate('moderation.admin.appeals.title')}>
      <Appeals />
    </ModeratorScreen>
  );
}

function Appeals() {
  const { translate } = useTranslate();
  const [status, setStatus] = useState<AppealStatus>('open');
  return (
    <Tray
      query={useModerationAppeals(status)}
      renderRow={(appeal) => <AppealRow appeal={appeal} />}
      skeleton={{ count: 4, bones: BONES }}
      emptyTitle={translate('moderation.admin.appeals.empty')}
    >
      <SegmentedTabs
        variant="flat"
        segments={STATUSES.map((value) => ({
          value,
          label: translate(`moderation.admin.appeals.filters.${value}`),
        }))}
        value={status}
        onChange={setStatus}
      />
    </Tray>
  );
}

function AppealRow({ appeal }: { appeal: ModerationAppealRow }) {
  const { translate, language } = useTranslate();
  const when = useAsOfNow(() => formatChatTime(appeal.created_at, language, translate));
  const count = appeal.related_reports.length;
  return (
    <TrayCard href={`/moderation/appeals/${appeal.id}`}>
      <Badges>
        <Tag text={`moderation.appeal.subjects.${appeal.subject_type}`} />
        {count > 0 && (
          <Badge label={translate('moderation.admin.appeals.reportCount', { count })} />
        )}
      </Badges>
      <Paragraph weight="semibold" numberOfLines={1}>
        {appeal.subject_type === 'listing'
          ? (appeal.subject?.title ?? translate('moderation.admin.targetMissing'))
          : translate('moderation.appeal.subjects.suspension')}
      </Paragraph>
      <Paragraph color="textSecondary" numberOfLines={2}>
        {appeal.body}
      </Paragraph>
      <Meta numberOfLines={1}>
        @{appeal.username} · {when}
      </Meta>
    </TrayCard>
  );
}
