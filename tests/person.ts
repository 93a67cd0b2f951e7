import type { SupabaseClient } from '@supabase/supabase-js';
import type { Database } from '../local/db.ts';
import type { RunningBackend } from '../local/server.ts';
import { signToken } from '../local/tokens.ts';
import { clientOf } from './backend.ts';

/** Where the people below can live: the local backend, or the bare database of a real server. */
export type Home = Pick<RunningBackend, 'url' | 'anonKey' | 'jwtSecret' | 'now'> & {
  db: Pick<Database, 'query' | 'run'>;
};

export interface Person {
  id: string;
  token: string;
  client: SupabaseClient;
}

/** Somebody who has signed up but not chosen a profile yet: may read, and change nothing. */
export async function makeNewcomer(
  backend: Home,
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

/** A signed-in person with a profile, made past the sign-up screens: for rules and procedures under test. */
export async function makePerson(
  backend: Home,
  email?: string,
  claims?: Record<string, unknown>,
): Promise<Person> {
  const person = await makeNewcomer(backend, email, claims);
  await backend.db.query(
    `with active as (update accounts set status = 'ACTIVE' where id = $1 returning id)
     insert into profiles (account_id, handle, display_name)
     select id, 'p' || left(replace(id::text, '-', ''), 20), 'Personne' from active`,
    [person.id],
  );
  return person;
}

/** Somebody of the staff, past the second factor: `claims` as the caller takes them there too. */
export async function makeStaff(
  backend: Home,
  role = 'SUPER_ADMIN',
  claims: Record<string, unknown> = { aal: 'aal2' },
): Promise<Person> {
  const person = await makePerson(backend, undefined, claims);
  await giveRole(backend, person, role);
  return person;
}

/** A role in the console, and an authenticator that counts there. */
export async function giveRole(backend: Home, person: Person, role = 'SUPER_ADMIN'): Promise<void> {
  await backend.db.query(
    'insert into admin_role_assignments (account_id, role_code) values ($1, $2)',
    [person.id, role],
  );
  await backend.db.query(
    `with factor as (
       insert into auth.mfa_factors (user_id, friendly_name, factor_type, status, secret, created_at, updated_at)
       values ($1, 'Dedevav admin', 'totp', 'verified', 'JBSWY3DPEHPK3PXP', now(), now()) returning id)
     insert into private.staff_factors (factor_id) select id from factor`,
    [person.id],
  );
}

/** A Page whose owner is an accepted member, as creating one leaves it. */
export async function makePage(
  backend: Home,
  owner: Person,
  { name = 'Maison Test', category = 'BOUTIQUE', tier = 'FREE' } = {},
): Promise<string> {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into pages (owner_account_id, name, handle, category, subscription_tier)
     values ($1, $2, 'p' || left(replace(gen_random_uuid()::text, '-', ''), 20), $3, $4) returning id`,
    [owner.id, name, category, tier],
  );
  await joinTeam(backend, rows[0]!.id, owner, 'OWNER');
  return rows[0]!.id;
}

/** Makes somebody an accepted member of a Page's team. */
export async function joinTeam(
  backend: Home,
  page: string,
  person: Person,
  role: string,
): Promise<void> {
  await backend.db.query(
    `insert into page_members (page_id, account_id, role, accepted_at) values ($1, $2, $3, now())`,
    [page, person.id, role],
  );
}

/** Somebody with a name, whom no tour of the app holds up any more: for journeys. */
export async function makeMember(backend: Home, name = 'Personne'): Promise<Person> {
  const person = await makePerson(backend);
  await backend.db.query(
    `with seen as (update account_settings set home_tour_seen_at = now() where account_id = $1)
     update profiles set display_name = $2, handle = $3 where account_id = $1`,
    [person.id, name, `${name.toLowerCase().replace(/[^a-z]/g, '')}.${person.id.slice(0, 8)}`],
  );
  return person;
}

export async function befriend(backend: Home, one: Person, other: Person): Promise<void> {
  await backend.db.query(
    `insert into friendships (account_a_id, account_b_id, requested_by, status)
     values ($1, $2, $1, 'ACCEPTED')`,
    [one.id, other.id].sort(),
  );
}

/** Publishes a text, or photos with a caption. `columns` has what is not as usual. */
export async function publishPost(
  author: Person,
  body = 'Bonjour',
  { photos = 0, ...columns }: { photos?: number; [column: string]: unknown } = {},
): Promise<string> {
  const { data, error } = await author.client
    .from('posts')
    .insert({
      author_account_id: author.id,
      type: photos ? 'IMAGE' : 'TEXT',
      body,
      visibility: 'MEMBERS',
      ...columns,
    })
    .select('id')
    .single();
  if (error) throw new Error(error.message);
  for (let position = 0; position < photos; position++) {
    const url = `post-media/${author.id}/${position}.jpg`;
    await author.client.from('post_media').insert({ post_id: data.id, url, position });
  }
  return data.id;
}
