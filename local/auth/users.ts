/*
 * Reads and writes accounts and their identities, and shapes them for the client. Creation runs
 * the project's hook, inserts the user, adds an identity and reads the row back. Functions take
 * the caller's transaction, so their writes stand or fall with the rest of its work.
 */
import type { Tx } from '../db.ts';
import type { Call } from './call.ts';
import { AuthError, fromDatabase } from './errors.ts';
import { askBeforeCreation } from './hooks.ts';

/**
 * Property names are the column names of auth.users, and changeUser writes them into SQL as they
 * stand.
 */
export interface UserRow {
  id: string;
  aud: string;
  role: string;
  email: string | null;
  encrypted_password: string | null;
  email_confirmed_at: Date | null;
  confirmation_sent_at: Date | null;
  recovery_sent_at: Date | null;
  email_change: string | null;
  email_change_sent_at: Date | null;
  email_change_confirm_status: number;
  phone: string | null;
  phone_confirmed_at: Date | null;
  phone_change: string | null;
  phone_change_sent_at: Date | null;
  reauthentication_sent_at: Date | null;
  confirmed_at: Date | null;
  last_sign_in_at: Date | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
  banned_until: Date | null;
  is_anonymous: boolean;
  created_at: Date;
  updated_at: Date;
}

type UserKey = 'id' | 'email' | 'phone' | 'email_change' | 'phone_change';

/**
 * The key becomes part of the SQL text, so it must stay within UserKey; the value is bound as a
 * parameter. Deleted accounts are passed over, and if several rows match, the one updated last
 * wins.
 */
export async function findUser(tx: Tx, key: UserKey, value: string): Promise<UserRow | null> {
  const { rows } = await tx.query<UserRow>(
    `select * from auth.users where ${key} = $1 and deleted_at is null
     order by updated_at desc limit 1`,
    [value],
  );
  return rows[0] ?? null;
}

export async function changeUser(
  tx: Tx,
  id: string,
  changes: Partial<UserRow>,
  at: Date,
): Promise<void> {
  // The keys become column names, so they must come from code and not from a request. Being spread
  // last, the given time wins over an updated_at among the changes.
  const entries = Object.entries({ ...changes, updated_at: at });
  // Numbering starts at $2 because $1 is the id: a change of last_sign_in_at gives
  // "last_sign_in_at = $2, updated_at = $3".
  const list = entries.map(([column], index) => `${column} = $${index + 2}`).join(', ');
  await tx.query(`update auth.users set ${list} where id = $1`, [
    id,
    ...entries.map(([, value]) => value),
  ]);
}

export function requireNotBanned(user: UserRow, at: Date): void {
  // A null means no ban, and a ban that ends exactly at this moment no longer holds.
  if (user.banned_until && user.banned_until > at) {
    throw new AuthError(403, 'user_banned', 'User is banned');
  }
}

interface IdentityRow {
  id: string;
  user_id: string;
  provider: string;
  provider_id: string;
  identity_data: Record<string, unknown>;
  email: string | null;
  last_sign_in_at: Date | null;
  created_at: Date;
  updated_at: Date;
}

/** A user as the official client reads it. */
export async function describeUser(tx: Tx, id: string) {
  // The id must belong to an account that is not deleted, as a missing row is not handled here.
  const user = (await findUser(tx, 'id', id))!;
  const { rows: identities } = await tx.query<IdentityRow>(
    'select * from auth.identities where user_id = $1 order by created_at',
    [id],
  );
  // Columns are named one by one, so whatever else the table holds stays out of the reply.
  const { rows: factors } = await tx.query<{ id: string }>(
    `select id, friendly_name, factor_type, status, last_challenged_at, created_at, updated_at
     from auth.mfa_factors where user_id = $1 order by created_at`,
    [id],
  );
  // The client's names differ from the table's: the row's id goes out as identity_id, and the
  // provider's id takes the name id. The factors field is left out when there are none.
  return {
    ...publicFields(user),
    ...(factors.length > 0 ? { factors } : {}),
    identities: identities.map(({ id: identity_id, provider_id, ...rest }) => ({
      identity_id,
      id: provider_id,
      ...rest,
    })),
  };
}

/**
 * Copies chosen fields, which keeps encrypted_password out of replies; a new column stays hidden
 * until it is added here. Null dates become undefined, which JSON leaves out, while a missing
 * e-mail or phone goes out as an empty string.
 */
export function publicFields(user: UserRow) {
  return {
    id: user.id,
    aud: user.aud,
    role: user.role,
    email: user.email ?? '',
    email_confirmed_at: user.email_confirmed_at ?? undefined,
    phone: user.phone ?? '',
    phone_confirmed_at: user.phone_confirmed_at ?? undefined,
    confirmation_sent_at: user.confirmation_sent_at ?? undefined,
    confirmed_at: user.confirmed_at ?? undefined,
    recovery_sent_at: user.recovery_sent_at ?? undefined,
    new_email: user.email_change || undefined,
    email_change_sent_at: user.email_change_sent_at ?? undefined,
    new_phone: user.phone_change || undefined,
    phone_change_sent_at: user.phone_change_sent_at ?? undefined,
    reauthentication_sent_at: user.reauthentication_sent_at ?? undefined,
    last_sign_in_at: user.last_sign_in_at ?? undefined,
    banned_until: user.banned_until ?? undefined,
    app_metadata: user.raw_app_meta_data,
    user_metadata: user.raw_user_meta_data,
    created_at: user.created_at,
    updated_at: user.updated_at,
    is_anonymous: user.is_anonymous,
  };
}

interface NewUser {
  email?: string;
  phone?: string;
  passwordHash?: string;
  provider: 'email' | 'phone' | 'google';
  /** The person's id at the provider; the service's own id for e-mail and phone. */
  providerId?: string;
  confirmed?: boolean;
  metadata: Record<string, unknown>;
  appMetadata?: Record<string, unknown>;
  /** Made with the service key, past the rules for who may sign up. */
  byOperator?: boolean;
}

/** Makes an account, unless the project's own rules refuse it. */
export async function createUser(tx: Tx, call: Call, draft: NewUser): Promise<UserRow> {
  // Made here and not by the database, since the identity data and the hook need it before the
  // insert.
  const id = crypto.randomUUID();
  const { email, phone, provider, confirmed = false } = draft;
  // The person's own metadata is spread first, so it cannot override sub or the two verified
  // flags.
  const identityData = {
    ...draft.metadata,
    sub: draft.providerId ?? id,
    ...(email ? { email } : {}),
    email_verified: confirmed && Boolean(email),
    phone_verified: confirmed && Boolean(phone),
  };
  // The keys serve as the column list of the insert. Provider comes after appMetadata, so the
  // draft's extra data cannot replace it.
  const user = {
    id,
    email: email ?? null,
    phone: phone ?? null,
    encrypted_password: draft.passwordHash ?? null,
    email_confirmed_at: confirmed && email ? call.at : null,
    phone_confirmed_at: confirmed && phone ? call.at : null,
    raw_app_meta_data: { ...draft.appMetadata, provider, providers: [provider] },
    raw_user_meta_data: identityData,
    created_at: call.at,
    updated_at: call.at,
  };
  // Asked before the insert, so a refusal leaves no row.
  if (!draft.byOperator) await askBeforeCreation(tx, call, user);
  const columns = Object.keys(user);
  try {
    // An array in a template string is joined by commas, so the names line up with $1, $2 and so
    // on, in the order of Object.values.
    await tx.query(
      `insert into auth.users (${columns}) values (${columns.map((_, index) => `$${index + 1}`)})`,
      Object.values(user),
    );
  } catch (error) {
    // Errors that fromDatabase recognises go to the client as they are; others are logged and
    // answered with a general message.
    const known = fromDatabase(error);
    if (known) throw known;
    // What a trigger on the table says is not told to the client, hosted or here.
    console.error('auth: saving a new user failed:', (error as Error).message);
    throw new AuthError(500, 'unexpected_failure', 'Database error saving new user');
  }
  await addIdentity(tx, call, id, provider, identityData);
  // Read back so that the result includes columns the insert did not set.
  return (await findUser(tx, 'id', id))!;
}

/**
 * The provider's id is taken from data.sub, so callers must put it there; createUser falls back to
 * the account's own id.
 */
export async function addIdentity(
  tx: Tx,
  call: Call,
  userId: string,
  provider: string,
  data: Record<string, unknown>,
): Promise<void> {
  await tx.query(
    `insert into auth.identities
       (user_id, provider, provider_id, identity_data, last_sign_in_at, created_at, updated_at)
     values ($1, $2, $3, $4, $5, $5, $5)`,
    [userId, provider, data.sub, data, call.at],
  );
}
