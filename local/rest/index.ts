import type { Backend, Service } from '../backend.ts';
import type { Caller } from '../db.ts';
import { callerOf, TokenError } from '../tokens.ts';
import { catalogOf } from './catalog.ts';
import { errorResponse, RestError } from './errors.ts';
import { planRequest } from './plan.ts';
import { execute, respond } from './respond.ts';

function authenticate(request: Request, backend: Backend): Caller {
  try {
    return callerOf(request, backend.jwtSecret, backend.now());
  } catch (error) {
    if (!(error instanceof TokenError)) throw error;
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

/** Speaks the hosted service's protocol for tables and procedures of the schema `public`. */
export const handleRest: Service = async (request, backend) => {
  let caller: Caller | undefined;
  try {
    caller = authenticate(request, backend);
    const body = await request.text();
    const catalog = await catalogOf(backend.db);
    const plan = planRequest(request, body, catalog, backend.settings.maxRows);
    // Refusals inside the transaction take back what was written.
    return await backend.db.run(caller, async (tx) => respond(plan, await execute(tx, plan)));
  } catch (error) {
    return errorResponse(error, caller);
  }
};
