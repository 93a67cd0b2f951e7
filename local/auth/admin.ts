import { json } from '../backend.ts';
import type { Tx } from '../db.ts';
import { readEmail, readPhone } from './addresses.ts';
import { type Call, record, secondsAfter, text } from './call.ts';
import { AuthError } from './errors.ts';
import { removeFactor } from './factors.ts';
import { hashPassword } from './passwords.ts';
import { callerClaims } from './sessions.ts';
import { changeUser, createUser, describeUser, findUser, type UserRow } from './users.ts';

/** Lets only the service key through. */
function requireOperator(call: Call): void {
  if (callerClaims(call).role !== 'service_role') {
    throw new AuthError(403, 'not_admin', 'User not allowed');
  }
}

async function requireTarget(tx: Tx, id: string): Promise<UserRow> {
  const user = await findUser(tx, 'id', id);
  if (!user) throw new AuthError(404, 'user_not_found', 'User not found');
  return user;
}

/** A ban's end from a text such as "24h" or "1h30m"; "none" lifts it. */
function banEnd(call: Call, duration: string): Date | null {
  if (duration === 'none') return null;
  const parts = [...duration.matchAll(/(\d+(?:\.\d+)?)(h|m|s)/g)];
  if (parts.length === 0 || parts.map(([part]) => part).join('') !== duration) {
    throw new AuthError(400, 'validation_failed', `invalid format for ban duration: ${duration}`);
  }
  const unit = { h: 3600, m: 60, s: 1 };
  const seconds = parts.reduce((sum, part) => sum + Number(part[1]) * unit[part[2] as 'h'], 0);
  return secondsAfter(call.at, seconds);
}

/** What the body changes in a user, beside the confirmations. */
async function readChanges(call: Call): Promise<Partial<UserRow>> {
  const [email, phone, password, ban] = ['email', 'phone', 'password', 'ban_duration'].map((name) =>
    text(call, name),
  );
  return {
    ...(email ? { email: readEmail(email) } : {}),
    ...(phone ? { phone: readPhone(phone) } : {}),
    ...(password
      ? { encrypted_password: await hashPassword(password), recovery_sent_at: null }
      : {}),
    ...(ban ? { banned_until: banEnd(call, ban) } : {}),
    ...(call.body.email_confirm ? { email_confirmed_at: call.at } : {}),
    ...(call.body.phone_confirm ? { phone_confirmed_at: call.at } : {}),
  };
}

export async function adminCreateUser(call: Call) {
  requireOperator(call);
  const { encrypted_password, ...changes } = await readChanges(call);
  const { email, phone } = changes;
  if (!email && !phone) {
    const message = 'Cannot create a user without either an email or phone';
    throw new AuthError(400, 'validation_failed', message);
  }
  return call.backend.db.run(null, async (tx) => {
    const user = await createUser(tx, call, {
      email: email ?? undefined,
      phone: phone ?? undefined,
      passwordHash: encrypted_password ?? undefined,
      provider: email ? 'email' : 'phone',
      metadata: record(call.body.user_metadata),
      appMetadata: record(call.body.app_metadata),
      byOperator: true,
    });
    await changeUser(tx, user.id, changes, call.at);
    return describeUser(tx, user.id);
  });
}

export async function adminListUsers(call: Call) {
  requireOperator(call);
  const asked = (name: string, fallback: number) =>
    Math.max(1, Number.parseInt(call.url.searchParams.get(name) || '', 10) || fallback);
  const page = asked('page', 1);
  const size = Math.min(asked('per_page', 50), 1000);
  return call.backend.db.run(null, async (tx) => {
    const { rows } = await tx.query<{ id: string; total: number }>(
      `select id, count(*) over ()::int as total from auth.users where deleted_at is null
       order by created_at desc, id limit $1 offset $2`,
      [size, (page - 1) * size],
    );
    const users = [];
    for (const { id } of rows) users.push(await describeUser(tx, id));
    const total = rows[0]?.total ?? 0;
    const last = Math.max(1, Math.ceil(total / size));
    const link = (target: number, rel: string) =>
      `</admin/users?page=${target}&per_page=${size}>; rel="${rel}"`;
    const links = [...(page < last ? [link(page + 1, 'next')] : []), link(last, 'last')];
    const headers = { 'x-total-count': String(total), link: links.join(', ') };
    return json({ users, aud: 'authenticated' }, 200, headers);
  });
}

export async function adminReadUser(call: Call, id = '') {
  requireOperator(call);
  return call.backend.db.run(null, async (tx) =>
    describeUser(tx, (await requireTarget(tx, id)).id),
  );
}

export async function adminChangeUser(call: Call, id = '') {
  requireOperator(call);
  const changes = await readChanges(call);
  return call.backend.db.run(null, async (tx) => {
    const user = await requireTarget(tx, id);
    const merged = {
      raw_user_meta_data: { ...user.raw_user_meta_data, ...record(call.body.user_metadata) },
      raw_app_meta_data: { ...user.raw_app_meta_data, ...record(call.body.app_metadata) },
    };
    await changeUser(tx, id, { ...changes, ...merged }, call.at);
    return describeUser(tx, id);
  });
}

export async function adminDeleteUser(call: Call, id = '') {
  requireOperator(call);
  await call.backend.db.run(null, async (tx) => {
    await requireTarget(tx, id);
    if (call.body.should_soft_delete) {
      await tx.query('delete from auth.sessions where user_id = $1', [id]);
      await tx.query('delete from auth.identities where user_id = $1', [id]);
      // The address becomes free again, and the row keeps nothing of the person.
      await tx.query(
        `update auth.users set deleted_at = $2, updated_at = $2, email = null, phone = null,
           encrypted_password = null, raw_user_meta_data = '{}', raw_app_meta_data = '{}'
         where id = $1`,
        [id, call.at],
      );
    } else {
      await tx.query('delete from auth.users where id = $1', [id]);
    }
  });
  return {};
}

export async function adminListFactors(call: Call, id = '') {
  requireOperator(call);
  return call.backend.db.run(null, async (tx) => {
    const user = await describeUser(tx, (await requireTarget(tx, id)).id);
    return user.factors ?? [];
  });
}

export async function adminDeleteFactor(call: Call, id = '', factorId = '') {
  requireOperator(call);
  return call.backend.db.run(null, async (tx) => {
    const user = await describeUser(tx, (await requireTarget(tx, id)).id);
    const factor = user.factors?.find((one) => one.id === factorId);
    if (!factor) throw new AuthError(404, 'mfa_factor_not_found', 'Factor not found');
    await removeFactor(tx, factorId);
    return factor;
  });
}
