import { beforeEach, expect, it } from 'vitest';
import {
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let awa: Person;
let stranger: Person;

const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeEach(async () => {
  [awa, stranger] = [await makePerson(backend), await makePerson(backend)];
});

type Of = { account?: string; page?: string };

async function decide(of: Of, action: string, type = 'account', target = of.account ?? of.page) {
  const [row] = await query<{ id: string }>(
    `with opened as (
       insert into moderation_cases (target_type, target_id) values ($1, $2) returning id)
     insert into moderation_decisions (case_id, account_id, page_id, action)
     select id, $3, $4, $5 from opened returning id`,
    [type, target, of.account ?? null, of.page ?? null, action],
  );
  return row!.id;
}

const suspend = (of: Of, days: number) =>
  query(
    `insert into sanctions (account_id, page_id, type, ends_at)
     values ($1, $2, 'SUSPEND', now() + make_interval(days => $3))`,
    [of.account ?? null, of.page ?? null, days],
  );
const later = (days: number) =>
  query(`select jobs.end_suspensions(now() + make_interval(days => $1))`, [days]);

it('a fast clock hides no case that is still to come from staff', async () => {
  const staff = await makeStaff(backend);
  const look = (account_id: string, last_seen_at: string) =>
    staff.client
      .from('admin_moderation_queue_views')
      .upsert({ account_id, last_seen_at })
      .select('last_seen_at')
      .single();
  const early = new Date(backend.now() - 60_000);
  expect(new Date((await look(staff.id, early.toISOString())).data!.last_seen_at)).toEqual(early);
  const seen = (await look(staff.id, '2100-01-01T00:00:00Z')).data!.last_seen_at;
  expect(Date.parse(seen)).toBeLessThan(backend.now() + 60_000);
  expect((await look(awa.id, early.toISOString())).error?.code).toBe('42501');
});

it('shows authors alone what was removed, and tells them', async () => {
  const post = await publishPost(awa, 'Crème miracle');
  await query(`update posts set status = 'REMOVED' where id = $1`, [post]);
  const removal = await decide({ account: awa.id }, 'REMOVE_CONTENT', 'post', post);
  const context = async (person: Person) =>
    (await person.client.rpc('get_removal_context_batch', { p_decision_ids: [removal] })).data;
  expect(await context(awa)).toMatchObject([
    { decision_id: removal, content_type: 'post', body_preview: 'Crème miracle' },
  ]);
  expect(await context(stranger)).toEqual([]);
  const news = await act(backend, awa, 'select type, target_id from notifications');
  expect(news).toEqual([{ type: 'CONTENT_REMOVED', target_id: removal }]);
});

it('has a suspension end by itself, back to what was before', async () => {
  const page = await makePage(backend, awa);
  await query(`update pages set verification_status = 'VERIFIED' where id = $1`, [page]);
  const state = () =>
    query(
      `select a.status, p.verification_status as page from accounts a, pages p
       where a.id = $1 and p.id = $2`,
      [awa.id, page],
    );
  await suspend({ account: awa.id }, 3);
  await suspend({ page }, 5);
  await expect(suspend({ page }, 9)).rejects.toThrow('sanctions_one_suspension');
  await later(2);
  expect(await state()).toEqual([{ status: 'SUSPENDED', page: 'SUSPENDED' }]);
  await later(4);
  expect(await state()).toEqual([{ status: 'ACTIVE', page: 'SUSPENDED' }]);
  await later(6);
  expect(await state()).toEqual([{ status: 'ACTIVE', page: 'VERIFIED' }]);
});

it('does not bring back who was banned during the suspension', async () => {
  await suspend({ account: awa.id }, 3);
  await query(`update accounts set status = 'BANNED' where id = $1`, [awa.id]);
  await later(4);
  expect(await query('select status from accounts where id = $1', [awa.id])).toEqual([
    { status: 'BANNED' },
  ]);
});

it('takes one appeal from each person concerned, suspended or not', async () => {
  const page = await makePage(backend, awa, { name: 'Chez Awa' });
  const member = await makePerson(backend);
  await joinTeam(backend, page, member, 'EDITOR');
  const decision = await decide({ page }, 'SUSPEND', 'page');
  await suspend({ account: awa.id }, 3);
  const appeal = async (person: Person, argument: string, more = {}) =>
    (
      await person.client
        .from('ai_appeals')
        .insert({ decision_id: decision, account_id: person.id, argument, ...more })
    ).error?.code;

  expect(await appeal(awa, '  trop bref   ')).toBe('23514');
  expect(await appeal(awa, 'Ce n’était pas nous.', { status: 'RESOLVED' })).toBe('42501');
  expect(await appeal(awa, 'Ce n’était pas nous.')).toBeUndefined();
  expect(await appeal(awa, 'Ce n’était pas nous. ')).toBeUndefined();
  expect(await appeal(awa, 'J’ai encore un argument.')).toBe('23505');
  expect(await appeal(member, 'Je confirme, pas nous.')).toBeUndefined();
  expect(await appeal(stranger, 'Je les défends aussi.')).toBe('42501');
  expect(await act(backend, awa, 'select account_id from ai_appeals')).toEqual([
    { account_id: awa.id },
  ]);
});

it('reports open a case, with those first that concern many or are dangerous', async () => {
  const post = await publishPost(awa);
  const report = async (person: Person, reason_code: string, target_id = post) =>
    (
      await person.client
        .from('reports')
        .insert({ reporter_account_id: person.id, target_type: 'post', target_id, reason_code })
    ).error?.message;
  const state = async () =>
    (
      await query(
        `select report_count, priority, status, account_id from moderation_cases where target_id = $1`,
        [post],
      )
    )[0];
  const about = { account_id: awa.id };
  await report(stranger, 'SPAM');
  expect(await state()).toEqual({ ...about, report_count: 1, priority: 1, status: 'OPEN' });
  await report(stranger, 'SCAM');
  expect(await state()).toEqual({ ...about, report_count: 2, priority: 2, status: 'OPEN' });

  const staff = await makeStaff(backend);
  const decide = (p_action: string) =>
    staff.client.rpc('admin_apply_decision', {
      p_target_type: 'post',
      p_target_id: post,
      p_action,
    });
  await decide('DISMISS');
  await report(await makePerson(backend), 'SPAM');
  expect(await state()).toEqual({ ...about, report_count: 3, priority: 1, status: 'OPEN' });
  // Somebody whose screen still shows what was removed brings nothing back.
  await decide('REMOVE_CONTENT');
  await report(await makePerson(backend), 'SPAM');
  expect(await state()).toMatchObject({ report_count: 4, status: 'RESOLVED' });
  expect(await report(stranger, 'SPAM', crypto.randomUUID())).toContain('ERR-MOD-031');

  // Not even staff, who may be the ones reported, learn by whom.
  const read = (column: string) =>
    staff.client.from('reports').select(column).eq('target_id', post);
  expect((await read('reason_code')).data).toHaveLength(4);
  expect((await read('reporter_account_id')).error?.code).toBe('42501');
  expect((await awa.client.from('reports').select('reason_code')).data).toEqual([]);
});
