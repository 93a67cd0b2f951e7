import type { Tx } from '../db.ts';
import type { Call } from './call.ts';
import { AuthError } from './errors.ts';

/** Gives the project's own rules a say, through a database function, before an account is made. */
export async function askBeforeCreation(
  tx: Tx,
  call: Call,
  user: Record<string, unknown> & { id: string },
): Promise<void> {
  const reply = await runHook(tx, 'hook_before_user_created', {
    metadata: { uuid: crypto.randomUUID(), time: call.at, name: 'before-user-created' },
    user: {
      id: user.id,
      aud: 'authenticated',
      role: 'authenticated',
      email: user.email ?? '',
      phone: user.phone ?? '',
      app_metadata: user.raw_app_meta_data,
      user_metadata: user.raw_user_meta_data,
      created_at: call.at,
      updated_at: call.at,
      is_anonymous: false,
    },
  });
  requireNoError(reply);
}

/** Tells the client what a hook of the project objects to. */
export function requireNoError(reply: Record<string, unknown> | null): void {
  const refusal = reply?.error as { http_code?: number; message?: string } | undefined;
  if (refusal) {
    throw new AuthError(refusal.http_code || 500, 'unknown', refusal.message ?? 'Refused');
  }
}

/** Calls a hook of the project as the service's role, as hosted; null when there is none. */
export async function runHook(
  tx: Tx,
  name: string,
  event: Record<string, unknown>,
): Promise<Record<string, unknown> | null> {
  const { rows } = await tx.query<{ found: boolean }>(
    'select to_regprocedure($1) is not null as found',
    [`public.${name}(jsonb)`],
  );
  if (!rows[0]?.found) return null;
  await tx.exec('set local role supabase_auth_admin');
  try {
    const reply = await tx.query<{ reply: Record<string, unknown> | null }>(
      `select public.${name}($1) as reply`,
      [event],
    );
    await tx.exec('reset role');
    return reply.rows[0]?.reply ?? null;
  } catch (error) {
    console.error(`auth: ${name} failed:`, (error as Error).message);
    throw new AuthError(
      500,
      'unexpected_failure',
      `Error running hook URI: pg-functions://${name}`,
    );
  }
}
