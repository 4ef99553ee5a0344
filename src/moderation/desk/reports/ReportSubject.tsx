import { View } from 'react-native';

import { formatShortDate } from '@/data/format';
import { Avatar } from '@/ui/controls/Avatar';
import { useTranslate } from '@/ui/i18n';
import { Layout } from '@/ui/tokens';

import { Heading, Meta, Paragraph, TextCard } from '../../CardParts';
import { Badges, ItemSummary, Tag, TargetMissing, ViewButton } from '../CaseParts';
import type { ModerationReportRow, ReportAbout } from '../cases';
import { reportedParty, type ReportedParty } from './report';

type SubjectProps<Kind extends ModerationReportRow['target_type']> = {
  target: NonNullable<ReportAbout<Kind>['target']>;
  party: ReportedParty;
};

const SuspendedTag = ({ party }: { party: ReportedParty }) =>
  party.isSuspended && <Tag emphasis="solid" text="moderation.admin.suspendedBadge" />;

/** What was reported. Of a hand-off there is nothing to show. */
export function ReportSubject({ report }: { report: ModerationReportRow }) {
  const { target_type: kind, target } = report;
  const party = reportedParty(report);
  if (!target) {
    return (
      <TextCard>
        <TargetMissing />
      </TextCard>
    );
  }
  if (!party) return null;
  return (
    <TextCard>
      {kind === 'listing' && <Listing id={report.target_id} target={target} party={party} />}
      {kind === 'user' && <User target={target} party={party} />}
      {kind === 'message' && <Message target={target} party={party} />}
      {kind === 'sale' && <Sale target={target} party={party} />}
    </TextCard>
  );
}

const Listing = ({ id, target, party }: SubjectProps<'listing'> & { id: string }) => (
  <>
    <ItemSummary {...target}>
      <Badges>
        <Tag text={`listing.statuses.${target.status}`} />
        <SuspendedTag party={party} />
      </Badges>
      <Meta>@{party.username}</Meta>
    </ItemSummary>
    <ViewButton text="moderation.admin.viewListing" href={`/listing/${id}`} />
  </>
);

function User({ target, party }: SubjectProps<'user'>) {
  const name = target.displayName ?? target.username;
  return (
    <>
      <View style={[Layout.row2, { alignSelf: 'stretch' }]}>
        <Avatar size={44} avatarUrl={target.avatarUrl} name={name} />
        <View style={[Layout.textColumnLoose, { alignItems: 'flex-start' }]}>
          <Heading>{name}</Heading>
          <Meta>@{party.username}</Meta>
          <SuspendedTag party={party} />
        </View>
      </View>
      <ViewButton text="moderation.admin.viewProfile" href={`/user/${party.id}`} />
    </>
  );
}

const Message = ({ target, party }: SubjectProps<'message'>) => (
  <>
    <Paragraph>“{target.body}”</Paragraph>
    <Meta>{[`@${party.username}`, target.listingTitle].filter(Boolean).join(' · ')}</Meta>
    <ViewButton text="moderation.admin.viewProfile" href={`/user/${party.id}`} />
  </>
);

function Sale({ target, party }: SubjectProps<'sale'>) {
  const { translate, language } = useTranslate();
  const { buyerUsername: buyer, sellerUsername: seller, conversationId } = target;
  const date = formatShortDate(target.soldAt, language);
  return (
    <>
      <ItemSummary
        title={target.listingTitle}
        priceMxn={target.amountMxn}
        coverPhotoPath={target.coverPhotoPath}
      >
        <Meta>{translate('moderation.admin.saleSoldOn', { date })}</Meta>
        <SuspendedTag party={party} />
      </ItemSummary>
      <Meta>{translate('moderation.admin.saleParticipants', { buyer, seller })}</Meta>
      <Meta color="text">
        {translate('moderation.admin.reportedParty', { username: party.username })}
      </Meta>
      {conversationId !== null && (
        <Meta selectable>
          {translate('moderation.admin.saleConversation', { id: conversationId })}
        </Meta>
      )}
      <View style={[Layout.wrap2, { alignSelf: 'stretch' }]}>
        <ViewButton text="moderation.admin.viewListing" href={`/listing/${target.listingId}`} />
        <ViewButton text="moderation.admin.viewBuyer" href={`/user/${target.buyerId}`} />
        <ViewButton text="moderation.admin.viewSeller" href={`/user/${target.sellerId}`} />
      </View>
    </>
  );
}
