/*
 * Gives failures of the REST service one JSON shape of `code`, `details`, `hint` and `message`.
 * Other code throws a `RestError`, often made by a helper here, or lets a database error through;
 * `errorResponse` turns either into a reply. A `RestError` brings its own status, while `statusOf`
 * derives one from the SQLSTATE.
 */
import { json } from '../backend.ts';
import type { Caller } from '../db.ts';

interface Fault {
  code: string;
  message: string;
  details?: unknown;
  hint?: string | null;
}

/** A refusal of the service itself, in the hosted service's words. */
export class RestError extends Error {
  constructor(
    readonly status: number,
    readonly fault: Fault,
    readonly headers: Record<string, string> = {},
  ) {
    super(fault.message);
  }
}

export const parseError = (what: string, text: string, column: number, details: string) =>
  new RestError(400, {
    code: 'PGRST100',
    message: `"failed to parse ${what} (${text})" (line 1, column ${column})`,
    details,
  });

export const unknownColumn = (table: string, column: string) =>
  new RestError(400, { code: '42703', message: `column ${table}.${column} does not exist` });

export const notEmbedded = (name: string) =>
  new RestError(400, {
    code: 'PGRST108',
    message: `'${name}' is not an embedded resource in this request`,
    hint: `Verify that '${name}' is included in the 'select' query parameter.`,
  });

interface PostgresError {
  code: string;
  message: string;
  detail?: string;
  hint?: string;
}

/**
 * A SQLSTATE has exactly five digits or capitals, so a longer code such as `ECONNREFUSED` does not
 * pass.
 */
const isPostgresError = (error: unknown): error is PostgresError =>
  error instanceof Error && /^[0-9A-Z]{5}$/.test((error as { code?: string }).code ?? '');

// The first matching beginning of a SQLSTATE decides; the longer ones therefore come first.
const STATUS_BY_STATE: [prefix: string, status: number][] = [
  ['23503', 409],
  ['23505', 409],
  ['25006', 405],
  ['42883', 404],
  ['42P01', 404],
  ['42P17', 500],
  ['53400', 500],
  ['57P01', 503],
  ['P0001', 400],
  ['08', 503],
  ['09', 500],
  ['0L', 403],
  ['0P', 403],
  ['25', 500],
  ['28', 403],
  ['2D', 500],
  ['38', 500],
  ['39', 500],
  ['3B', 500],
  ['40', 500],
  ['53', 503],
  ['54', 500],
  ['55', 500],
  ['57', 500],
  ['58', 500],
  ['F0', 500],
  ['HV', 500],
  ['P0', 500],
  ['XX', 500],
];

function statusOf({ code, message }: PostgresError, caller: Caller | undefined): number {
  // An anonymous caller might succeed after signing in, hence 401; others, and an unknown caller,
  // get 403.
  if (code === '42501') return caller?.role === 'anon' ? 401 : 403;
  if (code === '21000') return message.endsWith('requires a WHERE clause') ? 400 : 500;
  const custom = code.match(/^PT(\d{3})$/)?.[1];
  // `PT418` gives 418; a number outside 200 to 599, as in `PT700`, gives 500.
  if (custom) return Number(custom) >= 200 && Number(custom) < 600 ? Number(custom) : 500;
  // 25006 gives 405 and any other 25 gives 500, while 23502 matches no entry and falls to 400.
  return STATUS_BY_STATE.find(([prefix]) => code.startsWith(prefix))?.[1] ?? 400;
}

/** The response to a request that failed; what is no refusal of ours or the database's is thrown on. */
export function errorResponse(error: unknown, caller?: Caller): Response {
  if (error instanceof RestError) {
    // The null defaults keep both keys in the reply, since JSON drops undefined ones.
    const { code, message, details = null, hint = null } = error.fault;
    return json({ code, details, hint, message }, error.status, error.headers);
  }
  if (!isPostgresError(error)) throw error;
  const { code, detail = null, hint = null, message } = error;
  return json({ code, details: detail, hint, message }, statusOf(error, caller));
}
