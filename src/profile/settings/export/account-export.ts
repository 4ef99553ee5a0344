import { matchErrorCode } from '@/data/backend/error-codes';

/** Everything that the backend holds about a person. The app reads only its time. */
export type AccountExport = { exported_at?: string | null };

type AccountExportErrorCode = 'rate_limited' | 'unknown' | 'share_unavailable' | 'write_failed';

export class AccountExportError extends Error {
  override name = 'AccountExportError';

  constructor(
    readonly code: AccountExportErrorCode,
    cause?: unknown,
  ) {
    super(code, { cause });
  }
}

export const accountExportErrorCode = (error: unknown): AccountExportErrorCode =>
  matchErrorCode(error, { rate_limited: 'rate_limited' }) ?? 'unknown';

/** Named after the day in UTC. */
export function accountExportFilename(exportedAt: AccountExport['exported_at']) {
  const time = Date.parse(exportedAt ?? '');
  const day = new Date(Number.isNaN(time) ? Date.now() : time).toISOString().slice(0, 10);
  return `brivola-datos-${day}.json`;
}

export const accountExportBody = (data: AccountExport) => JSON.stringify(data, null, 2);
