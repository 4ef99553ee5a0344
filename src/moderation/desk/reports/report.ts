import { formatChatTime } from '@/data/format';
import { translatorOf, type Language } from '@/ui/i18n';

import { SUSPENSION_REASONS, type SuspensionReason } from '../../data';
import type { ModerationReportRow } from '../cases';

export type ReportedParty = { id: string; username: string; isSuspended: boolean };

const party = (id: string, username: string, suspendedAt: string | null): ReportedParty => ({
  id,
  username,
  isSuspended: suspendedAt !== null,
});

/** Whom a suspension would hit. Of a sale that is the side which did not complain. */
export function reportedParty(report: ModerationReportRow): ReportedParty | null {
  if (!report.target) return null;
  switch (report.target_type) {
    case 'user':
      return party(report.target_id, report.target.username, report.target.suspendedAt);
    case 'message':
      return party(report.target.senderId, report.target.senderUsername, null);
    case 'handoff':
      return null;
  }
  const { target } = report;
  return 'buyerId' in target && target.sellerId === report.reporter_id
    ? party(target.buyerId, target.buyerUsername, target.buyerSuspendedAt)
    : party(target.sellerId, target.sellerUsername, target.sellerSuspendedAt);
}

export const isRemovable = ({ target_type, target }: ModerationReportRow) =>
  target_type === 'listing' && target !== null && !['removed', 'deleted'].includes(target.status);

/** The report's own reason, when one can be suspended for it. */
export const suggestedReason = ({ reason }: ModerationReportRow): SuspensionReason | undefined =>
  SUSPENSION_REASONS.find((each) => each === reason);

/** What the queue shows of the reported thing; nothing when that is gone. */
export function reportPreview({ target_type, target }: ModerationReportRow) {
  if (!target) return null;
  if (target_type === 'listing') return target.title;
  if (target_type === 'user') return target.displayName ?? `@${target.username}`;
  return target_type === 'sale' ? target.listingTitle : target.body;
}

/** Who reported, and when. Somebody whose account is gone has no name. */
export function reporterLine(report: ModerationReportRow, language: Language) {
  const translate = translatorOf(language);
  const username = report.reporter_username;
  const who =
    report.source === 'automated'
      ? translate('moderation.admin.reporterAutomated')
      : username && translate('moderation.admin.reporter', { username });
  return [who, formatChatTime(report.created_at, language, translate)].filter(Boolean).join(' · ');
}
