import { useRouter } from 'expo-router';

import { Badge } from '@/ui/controls/Badge';
import { Button } from '@/ui/controls/Button';
import { useTranslate } from '@/ui/i18n';

import { Heading, Meta, Paragraph, TextCard } from '../CardParts';
import type { ModerationStatus } from '../data';
import { suspensionEndText, suspensionReasonText } from '../suspension-texts';

export function SuspendedCard({ status }: { status: ModerationStatus }) {
  const router = useRouter();
  const { translate, language } = useTranslate();
  const { suspensionReason, suspendedUntil, suspensionNote, canAppeal } = status;
  return (
    <TextCard>
      <Badge label={translate('moderation.admin.suspendedBadge')} />
      <Heading accessibilityRole="header">
        {translate('moderation.accountStatus.suspendedTitle')}
      </Heading>
      {suspensionReason && (
        <Paragraph>{suspensionReasonText(suspensionReason, language)}</Paragraph>
      )}
      <Paragraph>{suspensionEndText(suspendedUntil, language)}</Paragraph>
      {!!suspensionNote && <Paragraph color="textSecondary">{suspensionNote}</Paragraph>}
      {canAppeal ? (
        <Button
          title={translate('moderation.appeal.action')}
          onPress={() => router.push('/appeal?subjectType=suspension')}
          style={{ alignSelf: 'stretch' }}
        />
      ) : (
        <Meta>{translate('moderation.appeal.alreadyOpen')}</Meta>
      )}
    </TextCard>
  );
}

export function GoodStandingCard() {
  const { translate } = useTranslate();
  return (
    <TextCard>
      <Badge
        tone="success"
        emphasis="soft"
        label={translate('moderation.accountStatus.goodStanding')}
      />
      <Paragraph color="textSecondary">
        {translate('moderation.accountStatus.goodStandingBody')}
      </Paragraph>
    </TextCard>
  );
}
