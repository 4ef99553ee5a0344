import { json, type Role } from '../http';

/** A refusal in the words and codes of the hosted data API. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: string | null = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }
}

/** Something the hosted data API can do and this one cannot. */
export class NotSupported extends Error {}

type DatabaseError = Error & { code: string; detail?: string; hint?: string };

const isDatabaseError = (error: unknown): error is DatabaseError =>
  error instanceof Error && 'code' in error && /^[0-9A-Z]{5}$/.test(String(error.code));

export function errorAnswer(error: unknown, role: Role): Response {
  if (error instanceof ApiError) {
    const { status, code, details, hint, message } = error;
    return json({ code, details, hint, message }, status);
  }
  if (!isDatabaseError(error)) throw error;
  const { code, detail = null, hint = null, message } = error;
  const status = databaseStatus(code, role);
  return json(
    { code, details: detail, hint, message },
    status,
    status === 401 ? { 'www-authenticate': 'Bearer' } : undefined,
  );
}

const STATUS_BY_CODE: Record<string, number> = {
  '23503': 409,
  '23505': 409,
  '25006': 405,
  '42883': 404,
  '42P01': 404,
  '42P17': 500,
  P0001: 400,
};

const STATUS_BY_CLASS: Record<string, number> = {
  '08': 503,
  '09': 500,
  '0L': 403,
  '0P': 403,
  '25': 500,
  '28': 403,
  '2D': 500,
  '38': 500,
  '39': 500,
  '3B': 500,
  '40': 500,
  '53': 503,
  '54': 500,
  '55': 500,
  '57': 500,
  '58': 500,
  P0: 500,
  XX: 500,
};

function databaseStatus(code: string, role: Role): number {
  if (code === '42501') return role === 'anon' ? 401 : 403;
  return STATUS_BY_CODE[code] ?? STATUS_BY_CLASS[code.slice(0, 2)] ?? 400;
}
