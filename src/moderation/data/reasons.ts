/** What can be reported. The app files no reports of messages, but moderators get them. */
export type ReportTarget = 'listing' | 'user' | 'message' | 'sale' | 'handoff';

export const REPORT_REASONS = ['spam', 'scam', 'prohibited', 'offensive', 'other'] as const;

/** For sales and for hand-offs in progress. */
export const SALE_REPORT_REASONS = ['not_received', 'not_as_described', 'scam', 'other'] as const;

export const SUSPENSION_REASONS = ['spam', 'scam', 'prohibited', 'offensive', 'other'] as const;

export type ReportReason = (typeof REPORT_REASONS | typeof SALE_REPORT_REASONS)[number];
export type SuspensionReason = (typeof SUSPENSION_REASONS)[number];

export const isTradeTarget = (targetType: string) =>
  targetType === 'sale' || targetType === 'handoff';

/** The reasons to choose from, in the order shown. */
export const reportReasons = (targetType: string): readonly ReportReason[] =>
  isTradeTarget(targetType) ? SALE_REPORT_REASONS : REPORT_REASONS;

/** Days, or no end. */
export const SUSPENSION_DURATIONS = ['3', '7', '30', 'indefinite'] as const;

export type SuspensionDuration = (typeof SUSPENSION_DURATIONS)[number];

export const suspensionDays = (duration: SuspensionDuration) =>
  duration === 'indefinite' ? undefined : Number(duration);
