import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { SegmentedTabs } from '@/ui/controls/SegmentedTabs';
import { ChipGroup } from '@/ui/fields/ChipGroup';
import { useTranslate } from '@/ui/i18n';
import { Space } from '@/ui/tokens';

import type { Bones } from '../../CardParts';
import {
  useModerationQueue,
  type ReportSeverity,
  type ReportSource,
  type ReportStatus,
} from '../cases';
import { ModeratorScreen } from '../ModeratorScreen';
import { Tray } from '../Tray';
import { ReportRow } from './ReportRow';

const STATUSES = ['open', 'reviewed', 'actioned'] as const;
const SEVERITIES = ['high', 'medium', 'low'] as const;
const SOURCES = ['user', 'automated'] as const;

const BONES: Bones = [
  ['40%', 12],
  ['80%', 11],
  ['30%', 10],
];

export function ModerationQueueScreen() {
  const { translate } = useTranslate();
  return (
    <ModeratorScreen title={translate('moderation.admin.title')}>
      <Queue />
    </ModeratorScreen>
  );
}

function Queue() {
  const router = useRouter();
  const { translate } = useTranslate();
  const [status, setStatus] = useState<ReportStatus>('open');
  const [severity, setSeverity] = useState<ReportSeverity | 'all'>('all');
  const [source, setSource] = useState<ReportSource | 'all'>('all');
  const reports = useModerationQueue(status, {
    severity: severity === 'all' ? undefined : severity,
    source: source === 'all' ? undefined : source,
  });
  const all = { value: 'all', label: translate('moderation.admin.filterAll') } as const;

  return (
    <Tray
      query={reports}
      renderRow={(report) => <ReportRow report={report} />}
      skeleton={{ count: 5, bones: BONES }}
      emptyTitle={translate('moderation.admin.empty')}
    >
      <SegmentedTabs
        variant="flat"
        segments={STATUSES.map((value) => ({
          value,
          label: translate(`moderation.admin.filters.${value}`),
        }))}
        value={status}
        onChange={setStatus}
      />
      <View style={{ gap: Space.lg }}>
        <ChipGroup
          label={translate('moderation.admin.severityLabel')}
          options={[
            all,
            ...SEVERITIES.map((value) => ({
              value,
              label: translate(`moderation.admin.severity.${value}`),
            })),
          ]}
          value={severity}
          onChange={setSeverity}
        />
        <ChipGroup
          label={translate('moderation.admin.sourceLabel')}
          options={[
            all,
            ...SOURCES.map((value) => ({
              value,
              label: translate(`moderation.admin.source.${value}`),
            })),
          ]}
          value={source}
          onChange={setSource}
        />
        <Button
          size="sm"
          variant="secondary"
          title={translate('moderation.admin.appeals.entry')}
          onPress={() => router.push('/moderation/appeals')}
          style={{ alignSelf: 'flex-start' }}
        />
      </View>
    </Tray>
  );
}
