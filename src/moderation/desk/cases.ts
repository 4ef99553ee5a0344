import { useQuery } from '@tanstack/react-query';

import { supabase } from '@/data/backend';
import { rowOrNull } from '@/data/backend/row-or-null';
import { useUserId } from '@/data/session';

import type {
  AppealStatus,
  AppealSubject,
  ReportReason,
  ReportTarget,
  SuspensionReason,
} from '../data';

const ROWS_SHOWN = 100;

export type ReportStatus = 'open' | 'reviewed' | 'actioned';
export type ReportSource = 'user' | 'automated';
export type ReportSeverity = 'high' | 'medium' | 'low';

type ReportedSeller = {
  sellerId: string;
  sellerUsername: string;
  sellerSuspendedAt: string | null;
};

type ListingSummary = {
  title: string | null;
  priceMxn: number | null;
  status: 'draft' | 'active' | 'reserved' | 'sold' | 'removed' | 'deleted';
  coverPhotoPath: string | null;
};

type ReportDetails = {
  listing: ListingSummary & ReportedSeller;
  user: {
    username: string;
    displayName: string | null;
    avatarUrl: string | null;
    suspendedAt: string | null;
  };
  message: {
    body: string | null;
    senderId: string;
    senderUsername: string;
    listingTitle: string | null;
  };
  sale: ReportedSeller & {
    listingId: string;
    listingTitle: string | null;
    amountMxn: number | null;
    soldAt: string;
    coverPhotoPath: string | null;
    conversationId: string | null;
    buyerId: string;
    buyerUsername: string;
    buyerSuspendedAt: string | null;
  };
  handoff: { body: string };
};

export type ReportAbout<Target extends ReportTarget> = {
  id: string;
  status: ReportStatus;
  reason: ReportReason;
  target_type: Target;
  target_id: string;
  details: string | null;
  reporter_id: string | null;
  reporter_username: string | null;
  source: ReportSource;
  severity: ReportSeverity | null;
  created_at: string;
  reviewed_at: string | null;
  /** Missing when what was reported no longer exists. */
  target: ReportDetails[Target] | null;
};

/** A report with what it is about, by `target_type`. */
export type ModerationReportRow = { [Target in ReportTarget]: ReportAbout<Target> }[ReportTarget];

type QueueQuery = {
  p_status?: ReportStatus;
  p_source?: ReportSource;
  p_severity?: ReportSeverity;
  p_report_id?: string;
  p_limit: number;
};

async function fetchReports(query: QueueQuery) {
  const rows = await rowOrNull(supabase.rpc('moderation_queue', query));
  return (rows ?? []) as unknown as ModerationReportRow[];
}

type QueueFilters = { source?: ReportSource; severity?: ReportSeverity };

export function useModerationQueue(status: ReportStatus, { source, severity }: QueueFilters = {}) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['moderation-queue', status, source ?? null, severity ?? null, userId],
    queryFn: () =>
      fetchReports({
        p_status: status,
        p_limit: ROWS_SHOWN,
        p_source: source,
        p_severity: severity,
      }),
    enabled: userId !== null,
  });
}

export function useModerationReport(reportId?: string | null) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['moderation-report', reportId, userId],
    queryFn: async () => (await fetchReports({ p_report_id: reportId!, p_limit: 1 }))[0] ?? null,
    enabled: userId !== null && Boolean(reportId),
  });
}

export type RelatedReport = {
  id: string;
  reason: ReportReason;
  severity: ReportSeverity | null;
  source: ReportSource;
  details: string | null;
  createdAt: string;
};

type SuspensionSummary = {
  suspensionReason: SuspensionReason | null;
  suspendedUntil: string | null;
  suspensionNote: string | null;
};

type AppealDetails = { suspension: SuspensionSummary; listing: ListingSummary };

type AppealAbout<Subject extends AppealSubject> = {
  id: string;
  user_id: string;
  username: string;
  display_name: string | null;
  avatar_url: string | null;
  status: AppealStatus;
  body: string;
  created_at: string;
  reviewed_at: string | null;
  moderator_note: string | null;
  subject_type: Subject;
  subject_id: string | null;
  /** Missing when it no longer exists. */
  subject: AppealDetails[Subject] | null;
  related_reports: RelatedReport[];
};

/** An appeal with what it is about, by `subject_type`. */
export type ModerationAppealRow = AppealAbout<'suspension'> | AppealAbout<'listing'>;

type AppealsQuery = { p_status?: AppealStatus; p_appeal_id?: string; p_limit: number };

async function fetchAppeals(query: AppealsQuery) {
  const rows = await rowOrNull(supabase.rpc('moderation_appeals', query));
  return (rows ?? []) as unknown as ModerationAppealRow[];
}

export function useModerationAppeals(status: AppealStatus) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['moderation-appeals', status, userId],
    queryFn: () => fetchAppeals({ p_status: status, p_limit: ROWS_SHOWN }),
    enabled: userId !== null,
  });
}

export function useModerationAppeal(appealId?: string | null) {
  const userId = useUserId();
  return useQuery({
    queryKey: ['moderation-appeal', appealId, userId],
    queryFn: async () => (await fetchAppeals({ p_appeal_id: appealId!, p_limit: 1 }))[0] ?? null,
    enabled: userId !== null && Boolean(appealId),
  });
}
