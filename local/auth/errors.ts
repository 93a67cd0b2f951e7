import { json } from '../backend.ts';

/** A refusal with the status, code and text that the hosted service gives. */
export class AuthError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: Record<string, unknown> = {},
  ) {
    super(message);
  }
}

const API_VERSION = '2024-01-01';
const VERSION_HEADER = 'x-supabase-api-version';

/** Clients that name an API version get the code as `code`, older ones as `error_code`. */
export function errorResponse(error: AuthError, request: Request): Response {
  const { status, code, message, details } = error;
  const asked = request.headers.get(VERSION_HEADER) ?? '';
  return asked >= API_VERSION
    ? json({ code, message, ...details }, status, { [VERSION_HEADER]: API_VERSION })
    : json({ code: status, error_code: code, msg: message, ...details }, status);
}

const CONSTRAINTS: Record<string, [code: string, message: string]> = {
  users_email_key: ['email_exists', 'A user with this email address has already been registered'],
  users_phone_key: ['phone_exists', 'A user with this phone number has already been registered'],
};

interface DatabaseError {
  constraint?: string;
  code?: string;
  message: string;
}

/** Two requests may claim one address at once: the unique rule then decides, and this names it. */
export function fromDatabase(error: unknown): AuthError | null {
  const { constraint = '', code, message } = error as DatabaseError;
  // A value that the database can't hold.
  if (code?.startsWith('22')) return new AuthError(400, 'validation_failed', message);
  const known = CONSTRAINTS[constraint];
  return known ? new AuthError(422, ...known) : null;
}
