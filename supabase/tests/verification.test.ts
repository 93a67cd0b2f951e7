import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, beforeEach, expect, it } from 'vitest';
import { sendIdentityNews } from '../../local/functions/identity.ts';
import { joinTeam, makePage, makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let staff: Person;
let member: Person;

const query = async (sql: string, params: unknown[] = []) =>
  (await backend.db.query<Record<string, unknown>>(sql, params)).rows;

beforeAll(async () => {
  staff = await makeStaff(backend);
});

beforeEach(async () => {
  member = await makePerson(backend);
  await query(
    `update accounts set subscription_tier = 'PREMIUM', phone = '+242066123456' where id = $1`,
    [member.id],
  );
});

/** The result of a procedure, or the message of its refusal. */
async function call(who: Person, name: string, args: object) {
  const { data, error } = await who.client.rpc(name, args);
  return error ? error.message : data;
}

async function invoke(who: Person, name: string, body: object) {
  const { data, error } = await who.client.functions.invoke(name, { body });
  return error ? (await error.context.json()).error.message : data;
}

const ask = (level: number, page: string | null = null, who = member) =>
  call(who, 'request_identity_verification', { p_actor_page_id: page, p_level: level });
const authorize = (id: string) =>
  call(staff, 'admin_authorize_identity_verification', { p_request_id: id });
const review = (id: string, p_decision: string, p_reason: string | null = null) =>
  call(staff, 'admin_review_identity_verification', { p_request_id: id, p_decision, p_reason });

async function reach(level: number, page: string | null = null): Promise<void> {
  const id = await ask(level, page);
  expect(await review(id, 'APPROVED')).toBeNull();
}

const statusOf = async (id: string) =>
  (await query('select status from identity_verification_requests where id = $1', [id]))[0]!.status;
/** What the audit log tells of who looked at a request's papers. */
const looksAt = async (id: string) =>
  (
    await query(
      `select action from private.audit_log
       where target_id = $1 and action ~ 'view|open' order by occurred_at`,
      [id],
    )
  ).map(({ action }) => action);
const photo = readFileSync(join(import.meta.dirname, '../seed/media/aloe.jpg')).toString('base64');

it('a person confirms their phone, has their papers checked, and earns the badge', async () => {
  const first = await ask(1);
  const confirm = () =>
    call(member, 'confirm_declared_phone_verification', { p_actor_page_id: null });
  expect(await confirm()).toMatch('ERR-VERIF-046');
  await authorize(first);
  await query('update accounts set phone = null where id = $1', [member.id]);
  expect(await confirm()).toMatch('ERR-VERIF-035');
  await query(`update accounts set phone = '+242066123456' where id = $1`, [member.id]);
  expect(await confirm()).toBeNull();
  expect(await statusOf(first)).toBe('APPROVED');

  const second = await ask(2);
  const start = () =>
    invoke(member, 'identity-verification-start', {
      requestId: second,
      declaredPhone: '+242066123456',
    });
  expect(await start()).toMatch('ERR-VERIF-046');
  await authorize(second);
  const { verificationUrl, clientToken } = await start();
  expect(verificationUrl).toContain(clientToken);
  await sendIdentityNews(backend, clientToken, 'In Progress');
  expect(await statusOf(second)).toBe('AUTHORIZED');
  // Broken off, it is begun again days later.
  await query(`update identity_verification_sessions set created_at = now() - interval '3 days'`);
  expect(await start()).toMatchObject({ clientToken });
  // Gone through, and not begun again unless its result got lost.
  const wait = (who: Person) => call(who, 'await_identity_decision', { p_session_id: clientToken });
  await wait(staff);
  expect(await statusOf(second)).toBe('AUTHORIZED');
  await wait(member);
  expect(await start()).toMatch('ERR-VERIF-046');
  await query(`select jobs.give_up_identity_decisions(now() + interval '25 hours')`);
  expect(await statusOf(second)).toBe('AUTHORIZED');
  await wait(member);
  expect((await sendIdentityNews(backend, clientToken, 'Approved')).status).toBe(200);
  expect(await statusOf(second)).toBe('REVIEW');

  const isVerified = async () =>
    (await query('select is_verified from profiles where account_id = $1', [member.id]))[0];
  expect(await isVerified()).toEqual({ is_verified: false });
  await review(second, 'APPROVED');
  expect(await isVerified()).toEqual({ is_verified: true });
  expect(await ask(2)).toMatch('ERR-VERIF-005');

  const revoke = (p_reason: string) =>
    call(staff, 'admin_revoke_identity_verification', { p_request_id: second, p_reason });
  expect(await revoke(' ')).toMatch('ERR-VERIF-019');
  expect(await revoke('Papiers périmés')).toBeNull();
  expect(await isVerified()).toEqual({ is_verified: false });
  expect(
    await query(
      `select type from notifications where account_id = $1 and type like 'IDENTITY%' order by created_at`,
      [member.id],
    ),
  ).toEqual(
    ['AUTHORIZED', 'AUTHORIZED', 'APPROVED', 'REVOKED'].map((what) => ({
      type: `IDENTITY_VERIFICATION_${what}`,
    })),
  );
});

it('nobody of the staff verifies themselves, or a Page that they work for', async () => {
  await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [staff.id]);
  const page = await makePage(backend, member, { tier: 'PRO' });
  await joinTeam(backend, page, staff, 'EDITOR');
  for (const request of [await ask(1, null, staff), await ask(1, page)]) {
    expect(await authorize(request)).toMatch('ERR-ADMIN-071');
    expect(await review(request, 'APPROVED')).toMatch('ERR-ADMIN-071');
    expect(await statusOf(request)).toBe('PENDING');
  }
});

it('a shop proves its business with photos that only staff see', async () => {
  const page = await makePage(backend, member, { tier: 'PRO' });
  await reach(1, page);
  await reach(2, page);
  const request = await ask(3, page);
  await authorize(request);
  const submit = () =>
    call(member, 'submit_identity_verification_evidence', { p_actor_page_id: page });
  const add = (base64 = photo, who = member) =>
    invoke(who, 'identity-verification-evidence', { requestId: request, base64 });

  expect(await submit()).toMatch('ERR-VERIF-112');
  expect(await review(request, 'APPROVED')).toMatch('ERR-VERIF-114');
  expect(await add('R0lGODlh')).toMatch('ERR-VERIF-096');
  expect(await add('A'.repeat(13_400_000))).toMatch('ERR-VERIF-094');
  expect(await add(photo, await makePerson(backend))).toMatch('permission denied');
  for (const position of [1, 2, 3]) expect(await add()).toEqual({ ok: true, position });
  expect(await add()).toMatch('ERR-VERIF-113');
  expect(
    await call(member, 'list_identity_verification_evidence_progress', { p_request_id: request }),
  ).toHaveLength(3);
  expect(await submit()).toBeNull();
  expect(await statusOf(request)).toBe('REVIEW');

  const read = (who: Person) =>
    invoke(who, 'identity-verification-evidence-read', { requestId: request });
  expect(await read(member)).toMatch('ERR-ADMIN-070');
  const { evidence } = await read(staff);
  expect(evidence).toHaveLength(3);
  const shown = await fetch(evidence[0].url);
  expect(shown.status).toBe(200);
  expect(shown.headers.get('cache-control')).toContain('no-store');
  await read(staff);
  expect(await looksAt(request)).toEqual(['identity.open_evidence', 'identity.open_evidence']);

  await review(request, 'APPROVED');
  expect(await query('select verification_status from pages where id = $1', [page])).toEqual([
    { verification_status: 'VERIFIED' },
  ]);

  const photosToDelete = async () => {
    const { rows } = await backend.db.query('select * from list_unused_photos()');
    return rows.length;
  };
  await query(`update storage.objects set created_at = now() - interval '2 hours'`);
  await query(`update accounts set erased_at = now() where id = $1`, [member.id]);
  expect(await photosToDelete()).toBe(0);
  await query('update accounts set erased_at = null where id = $1', [member.id]);
  expect(await call(member, 'delete_page', { p_page_id: page })).toBeNull();
  expect(
    await query('select id from identity_verification_requests where page_id = $1', [page]),
  ).toEqual([]);
  expect(await photosToDelete()).toBe(3);
});

it('staff see whose papers they judge, and every look at them is written down', async () => {
  await reach(1);
  const request = await ask(2);
  await authorize(request);
  const { clientToken } = await invoke(member, 'identity-verification-start', {
    requestId: request,
    declaredPhone: '+242066123456',
  });
  await sendIdentityNews(backend, clientToken, 'Declined');

  const read = (who: Person) =>
    call(who, 'admin_get_identity_verification_request', { p_request_id: request });
  const open = (who: Person) =>
    invoke(who, 'identity-verification-documents', { requestId: request });
  const helper = await makeStaff(backend, 'SUPPORT');
  const halfway = await makeStaff(backend, 'SUPER_ADMIN', { aal: 'aal1' });
  for (const who of [member, helper, halfway]) {
    expect(await read(who)).toMatch('ERR-ADMIN-070');
    expect(await open(who)).toMatch('ERR-ADMIN-070');
  }
  expect(await looksAt(request)).toEqual([]);

  // On a bad network, the app asks several times for one look.
  const [review] = await Promise.all([read(staff), read(staff), read(staff)]);
  expect(review).toMatchObject({
    kind: 'ACCOUNT',
    request: { status: 'REVIEW', level: 2, declaredPhone: '+242066123456' },
    subject: { id: member.id, verificationStatus: 'UNVERIFIED', accountStatus: 'ACTIVE' },
    owner: { accountId: member.id, phone: '+242066123456' },
    history: [
      { level: 2, status: 'REVIEW' },
      { level: 1, status: 'APPROVED' },
    ],
    requiredLevel: 2,
  });
  expect(review.request.providerDecision.status).toBe('Declined');
  expect(JSON.stringify(review)).not.toContain('http');

  const { documents } = await open(staff);
  expect(documents.map(({ docType }: { docType: string }) => docType)).toEqual([
    ...['FACE_SOURCE', 'FACE_TARGET', 'ID_BACK', 'ID_FRONT', 'PORTRAIT'],
  ]);
  expect((await fetch(documents[0].url)).status).toBe(200);
  expect(await looksAt(request)).toEqual(['identity.view', 'identity.open_documents']);

  const toDelete = () =>
    query('select name from list_unused_photos() where starts_with(name, $1)', [request]);
  await query(`update storage.objects set created_at = now() - interval '2 hours'`);
  expect(await toDelete()).toEqual([]);
  await query('delete from identity_verification_requests where id = $1', [request]);
  expect(await toDelete()).toHaveLength(5);
});

it('the queue has what waits for staff, the oldest first, and counts it', async () => {
  await query('delete from identity_verification_requests');
  const page = await makePage(backend, member, { name: 'Chez Élise', tier: 'PRO' });
  const [first, second] = [await ask(1, page), await ask(1)];
  const find = async (p_status_group: string, p_query: string | null = null) =>
    (
      await call(staff, 'admin_search_identity_verification_requests', { p_status_group, p_query })
    ).map(({ id, total_count }: { id: string; total_count: number }) => [id, total_count]);
  expect(await find('PENDING')).toEqual([
    [first, 2],
    [second, 2],
  ]);
  expect(await find('PENDING', 'elise')).toEqual([[first, 1]]);
  expect(await find('PENDING', '%')).toEqual([]);
  await authorize(first);
  expect(await find('PENDING')).toEqual([[second, 1]]);
  expect(await find('UNDERWAY', 'elise')).toEqual([[first, 1]]);
  await review(first, 'APPROVED');
  expect(await find('VERIFIED')).toEqual([[first, 1]]);
  expect(
    await call(staff, 'admin_verification_queue_summary', { p_status_group: 'PENDING' }),
  ).toEqual([{ total: 1, profiles: 1, level_1: 0, level_2: 0, level_3: 0 }]);
  // A colleague who still sees the request as it was.
  expect(await review(first, 'REJECTED')).toMatch('ERR-VERIF-115');
});

it('a badge revoked during a suspension does not return with its end', async () => {
  const page = await makePage(backend, member, { tier: 'PRO' });
  for (const level of [1, 2, 3]) {
    await query(
      `insert into identity_verification_requests (page_id, level, status) values ($1, $2, 'APPROVED')`,
      [page, level],
    );
  }
  await query(`insert into sanctions (page_id, type) values ($1, 'SUSPEND')`, [page]);
  await query(
    `update identity_verification_requests set status = 'REVOKED' where page_id = $1 and level = 3`,
    [page],
  );
  await query('update sanctions set lifted_at = now() where page_id = $1', [page]);
  expect(await query('select verification_status from pages where id = $1', [page])).toEqual([
    { verification_status: 'UNVERIFIED' },
  ]);
});

it('one step at a time, of a paid plan, by those who manage the Page', async () => {
  const page = await makePage(backend, member, { name: 'Chez Awa' });
  expect(await ask(1, page)).toMatch('ERR-VERIF-031');
  expect(await ask(3)).toMatch('permission denied');
  expect(await ask(2)).toMatch('ERR-VERIF-032');
  await query(`update pages set subscription_tier = 'PRO' where id = $1`, [page]);
  expect(await ask(1, page, await makePerson(backend))).toMatch('permission denied');
  const request = await ask(1);
  expect(await ask(1)).toMatch('ERR-VERIF-004');
  expect(await ask(1, page)).not.toMatch('ERR');

  await authorize(request);
  await query(`update accounts set subscription_tier = 'FREE' where id = $1`, [member.id]);
  expect(
    await call(member, 'confirm_declared_phone_verification', { p_actor_page_id: null }),
  ).toMatch('ERR-VERIF-050');
  expect(await review(request, 'REJECTED', 'Numéro d’une autre personne')).toBeNull();
  const { data } = await member.client
    .from('identity_verification_requests')
    .select('status, rejection_reason')
    .eq('account_id', member.id);
  expect(data).toEqual([{ status: 'REJECTED', rejection_reason: 'Numéro d’une autre personne' }]);
});

it('staff alone decide, and only the service tells what it found', async () => {
  const request = await ask(1);
  expect(
    await call(member, 'admin_authorize_identity_verification', { p_request_id: request }),
  ).toMatch('ERR-ADMIN-070');
  const forged = await fetch(`${backend.url}/functions/v1/identity-verification-callback`, {
    method: 'POST',
    headers: { 'x-signature': '0'.repeat(64) },
    body: JSON.stringify({ session_id: 'x', status: 'Approved' }),
  });
  expect(forged.status).toBe(401);
  expect((await sendIdentityNews(backend, 'unknown', 'Approved')).status).toBe(404);
});
