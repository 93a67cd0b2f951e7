/*
 * Turns the outcome of a plan into an HTTP response. `respond` runs `check` first, so a result
 * that breaks the plan's terms is thrown as a `RestError` before a header or status is worked out.
 * After that, flags of the plan decide between an empty reply and one with a body, and the
 * outcome's counts shape the content-range header and the status.
 */
import { RestError } from './errors.ts';
import type { Plan } from './plan.ts';

/** The first row of a plan's result. */
export interface Outcome {
  body: string;
  rows: number;
  /** All rows that match, or that a write changed; null where nobody asked. */
  total: number | null;
  /** How many rows an upsert found there; null for every other request. */
  updated: number | null;
}

function check({ action, format, preferences, bare, offset }: Plan, outcome: Outcome): void {
  const { rows, total } = outcome;
  if (preferences.maxAffected !== undefined && action !== 'read' && action !== 'insert') {
    // Without a total, the number of returned rows stands in for the affected ones.
    const affected = total ?? rows;
    if (affected > preferences.maxAffected) {
      throw new RestError(400, {
        code: 'PGRST124',
        message: 'Query result exceeds max-affected preference constraint',
        details: `The query affects ${affected} rows`,
      });
    }
  }
  if (format.single && !bare && rows !== 1) {
    throw new RestError(406, {
      code: 'PGRST116',
      message: 'Cannot coerce the result to a single JSON object',
      details: `The result contains ${rows} rows`,
    });
  }
  const reads = action === 'read' || action === 'call';
  if (reads && preferences.count && total !== null && offset > total) {
    throw new RestError(416, {
      code: 'PGRST103',
      message: 'Requested range not satisfiable',
      details: `An offset of ${offset} was requested, but there are only ${total} rows.`,
    });
  }
}

function contentRange({ action, preferences, offset }: Plan, { rows, total }: Outcome): string {
  const all = preferences.count ? total : '*';
  const ranged = action !== 'insert' && action !== 'delete' && rows > 0;
  return `${ranged ? `${offset}-${offset + rows - 1}` : '*'}/${all}`;
}

function statusOf(plan: Plan, { rows, total, updated }: Outcome): number {
  // Only an upsert that found all its rows there gives 200; one found out of two is still 201.
  if (plan.action === 'insert') return updated !== null && updated >= (total ?? rows) ? 200 : 201;
  if (plan.action === 'update' || plan.action === 'delete') return plan.hasBody ? 200 : 204;
  return plan.preferences.count && total !== null && rows < total ? 206 : 200;
}

/** Tells the outcome as the hosted service does, or refuses it. */
export function respond(plan: Plan, outcome: Outcome): Response {
  check(plan, outcome);
  const headers = { 'content-range': contentRange(plan, outcome) };
  if (plan.returnsNothing) return new Response(null, { status: 204, headers });
  const status = statusOf(plan, outcome);
  if (!plan.hasBody) return new Response(null, { status, headers });
  const one = plan.bare || plan.format.single;
  // Cutting off the array's brackets leaves its one element; `[]` leaves nothing and becomes
  // `null`.
  const body = one ? outcome.body.slice(1, -1).trim() || 'null' : outcome.body;
  return new Response(body, { status, headers: { ...headers, 'content-type': plan.format.type } });
}
