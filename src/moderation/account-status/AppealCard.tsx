import { View } from 'react-native';

import { formatDate } from '@/data/format';
import { Badge } from '@/ui/controls/Badge';
import { useTranslate } from '@/ui/i18n';
import { useTheme } from '@/ui/theme';
import { Layout, Space } from '@/ui/tokens';

import { Meta, Paragraph, TextCard } from '../CardParts';
import type { OwnAppealEntry } from '../data';

const TONES = { open: 'warning', granted: 'success', denied: 'danger' } as const;

export function AppealCard({ appeal }: { appeal: OwnAppealEntry }) {
  const { translate, language } = useTranslate();
  const theme = useTheme();
  const subject =
    appeal.subjectType === 'listing'
      ? (appeal.listingTitle ?? translate('moderation.appeal.subjects.listingGone'))
      : translate('moderation.appeal.subjects.suspension');

  return (
    <TextCard>
      <View style={[Layout.row2, { flexWrap: 'wrap', alignSelf: 'stretch' }]}>
        <Badge
          emphasis="soft"
          tone={TONES[appeal.status]}
          label={translate(`moderation.appeal.statuses.${appeal.status}`)}
        />
        <Meta>{formatDate(appeal.createdAt, language)}</Meta>
      </View>
      <Meta>{subject}</Meta>
      <Paragraph>{appeal.body}</Paragraph>
      {!!appeal.moderatorNote && (
        <View
          style={{
            alignSelf: 'stretch',
            gap: Space.xs,
            paddingLeft: Space.sm,
            borderLeftWidth: 2,
            borderLeftColor: theme.border,
          }}
        >
          <Meta>{translate('moderation.appeal.moderatorNote')}</Meta>
          <Paragraph>{appeal.moderatorNote}</Paragraph>
        </View>
      )}
    </TextCard>
  );
}
