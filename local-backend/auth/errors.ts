/*
 * Defines the error that auth code throws to refuse a request, with makers for refusals needed in
 * several places. Throwing it leaves the work at once, and handleAuth turns it into the JSON
 * answer.
 */
import { json } from '../http';

/** A refusal with the status, code and message that the hosted auth service gives. */
export class AuthError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: Record<string, unknown> = {},
  ) {
    super(message);
  }

  /**
   * Details are spread last, so a key such as msg in them would replace the standard field.
   */
  toResponse(): Response {
    const body = { code: this.status, error_code: this.code, msg: this.message, ...this.details };
    return json(body, this.status);
  }
}

export const invalidRequest = (message: string) => new AuthError(400, 'validation_failed', message);

export const expiredCode = () =>
  new AuthError(403, 'otp_expired', 'Token has expired or is invalid');

export const emailTaken = () =>
  new AuthError(422, 'email_exists', 'A user with this email address has already been registered');

export const phoneTaken = () =>
  new AuthError(422, 'phone_exists', 'A user with this phone number has already been registered');
