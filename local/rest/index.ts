/*
 * Answers one REST request from end to end. The token gives the caller, the request and the
 * catalog give a plan, the database runs the plan's SQL, and the row that comes back becomes the
 * response. Errors thrown at these steps all end in the one `catch` of the handler, which passes
 * them to `errorResponse` together with the caller, if one was found by then.
 */
import type { Backend, Service } from '../backend.ts';
import type { Caller } from '../db.ts';
import { callerOf, TokenError } from '../tokens.ts';
import { catalogOf } from './catalog.ts';
import { errorResponse, RestError } from './errors.ts';
import { type Plan, planRequest } from './plan.ts';
import { type Outcome, respond } from './respond.ts';

function authenticate(request: Request, backend: Backend): Caller {
  try {
    return callerOf(request, backend.jwtSecret, backend.now());
  } catch (error) {
    // Errors of another kind keep their type and reach the `catch` of `handleRest` unchanged.
    if (!(error instanceof TokenError)) throw error;
    // The exact message tells the two cases apart, so rewording it in the token code would turn
    // PGRST303 into PGRST301.
    const code = error.message === 'JWT expired' ? 'PGRST303' : 'PGRST301';
    throw new RestError(
      401,
      { code, message: error.message },
      {
        'www-authenticate': `Bearer error="invalid_token", error_description="${error.message}"`,
      },
    );
  }
}

/** How many rows the planner expects. */
const guessRows = (backend: Backend, caller: Caller, sql: string, values: string[]) =>
  backend.db.ask(caller, { sql, values, readOnly: true }, (row) => {
    const [{ Plan: plan }] = JSON.parse(row['QUERY PLAN']!);
    return plan['Plan Rows'] as number;
  });

async function execute(
  plan: Plan,
  backend: Backend,
  caller: Caller,
  preRequest: string | null,
): Promise<Response> {
  const { estimate, maxRows } = plan;
  // Stays undefined when the plan holds no estimate, which is so for no count and for an exact
  // one.
  const guess = estimate && (await guessRows(backend, caller, estimate.sql, estimate.values));
  return backend.db.ask(caller, { ...plan, preRequest }, ({ body, rows, total, updated }) => {
    const outcome: Outcome = {
      body: body!,
      rows: Number(rows),
      total: total === null ? null : Number(total),
      updated: updated === undefined ? null : Number(updated),
    };
    // Few rows are counted, many are guessed.
    if (guess !== undefined && (outcome.total ?? Infinity) > maxRows) {
      // With a cap of 1000, a planned count has total null, which ranks as Infinity, so the guess
      // is taken. An estimated count stops at 1001, so the larger of 1001 and the guess is told. A
      // total of 3 stays 3.
      outcome.total = Math.max(guess, outcome.total ?? 0);
    }
    return respond(plan, outcome);
  });
}

/** Speaks the hosted service's protocol for tables and procedures of the schema `public`. */
export const handleRest: Service = async (request, backend) => {
  // Declared outside the `try` so that the `catch` can see it; it is still undefined when
  // authentication itself failed.
  let caller: Caller | undefined;
  try {
    caller = authenticate(request, backend);
    const body = await request.text();
    const catalog = await catalogOf(backend.db);
    const plan = planRequest(request, body, catalog, backend.settings.maxRows);
    const reply = await execute(plan, backend, caller, catalog.preRequest);
    if (plan.action === 'read') {
      // The hosted service repeats the whole question, however long it is.
      const { pathname, search } = new URL(request.url);
      reply.headers.set('content-location', pathname.replace('/rest/v1', '') + search);
    }
    return reply;
  } catch (error) {
    return errorResponse(error, caller);
  }
};
