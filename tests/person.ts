import type { SupabaseClient } from '@supabase/supabase-js';
import type { RunningBackend } from '../local/server.ts';
import { signToken } from '../local/tokens.ts';
import { clientOf } from './backend.ts';

export interface Person {
  id: string;
  token: string;
  client: SupabaseClient;
}

/** A signed-in person, made past the sign-up screens: for rules and procedures under test. */
export async function makePerson(
  backend: RunningBackend,
  email = `${crypto.randomUUID()}@example.com`,
  claims: Record<string, unknown> = {},
): Promise<Person> {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into auth.users (email, email_confirmed_at) values ($1, now()) returning id`,
    [email],
  );
  const id = rows[0]!.id;
  const token = signToken(
    {
      role: 'authenticated',
      sub: id,
      email,
      aud: 'authenticated',
      aal: 'aal1',
      exp: Math.floor(backend.now() / 1000) + 3600,
      ...claims,
    },
    backend.jwtSecret,
  );
  return { id, token, client: clientOf(backend, token) };
}
