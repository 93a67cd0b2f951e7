import { beforeEach, expect, it } from 'vitest';
import { makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;

const query = async (sql: string, params: unknown[] = []) =>
  (await backend.db.query<Record<string, unknown>>(sql, params)).rows;

beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
});

async function store(person: Person, name = `${person.id}/${crypto.randomUUID()}.jpeg`) {
  const sql = `insert into storage.objects (bucket_id, name) values ('support-media', $1)`;
  await query(sql, [name]);
  return name;
}

/** The id of the new ticket, or the message of its refusal. */
async function submit(person: Person, photos: string[] = [], title = 'Rien ne charge') {
  const { data, error } = await person.client.rpc('submit_support_ticket', {
    p_title: ` ${title} `,
    p_description: 'Depuis hier.\nL’écran reste blanc.',
    p_storage_paths: photos,
    p_topic_key: null,
  });
  return error ? error.message : data;
}

it('a ticket and its photos are for its author alone, who hears that it arrived', async () => {
  const photos = [await store(ana), await store(ana)];
  const ticket = await submit(ana, photos);
  const read = (person: Person) =>
    person.client
      .from('support_tickets')
      .select('title, status, media:support_ticket_media(storage_path)')
      .eq('id', ticket)
      .order('position', { referencedTable: 'media' });
  expect((await read(ana)).data).toEqual([
    {
      title: 'Rien ne charge',
      status: 'OPEN',
      media: photos.map((storage_path) => ({ storage_path })),
    },
  ]);
  expect((await read(bob)).data).toEqual([]);
  expect(await act(backend, bob, 'select from support_ticket_media')).toEqual([]);
  expect(await act(backend, ana, 'select type, target_id from notifications')).toEqual([
    { type: 'SUPPORT_TICKET_RECEIVED', target_id: ticket },
  ]);
});

it('takes no photo that its author did not send', async () => {
  const strange = [await store(bob), `${ana.id}/missing.jpeg`, `${ana.id}/../${bob.id}/a.jpeg`];
  for (const path of strange) expect(await submit(ana, [path])).toMatch('ERR-SUPPORT-008');
  const own = await Promise.all([store(ana), store(ana), store(ana)]);
  expect(await submit(ana, own)).toMatch('violates check constraint');
  expect(await query('select from support_tickets where account_id = $1', [ana.id])).toEqual([]);
});

it('the same ticket sent twice is one, and nobody floods the support', async () => {
  const photo = await store(ana);
  const [first, again] = await Promise.all([submit(ana, [photo]), submit(ana, [photo])]);
  expect(again).toBe(first);
  expect(await submit(ana)).not.toBe(first);
  for (const title of ['3', '4', '5']) await submit(ana, [], title);
  expect(await submit(ana, [], '6')).toMatch('ERR-SUPPORT-007');
  expect(await submit(ana, [photo])).toBe(first);
  await query(`update accounts set status = 'SUSPENDED' where id = $1`, [bob.id]);
  expect(await submit(bob)).toMatch('ERR-SUPPORT-001');
});

it('what comes back after it was solved is a new ticket', async () => {
  const first = await submit(ana);
  await query(`update support_tickets set status = 'RESOLVED' where id = $1`, [first]);
  const second = await submit(ana);
  expect(second).toMatch(/^[0-9a-f-]{36}$/);
  expect(second).not.toBe(first);
});

it('all staff in good standing hear of a ticket, whomever they have blocked', async () => {
  const [apart, suspended] = [
    await makeStaff(backend, 'SUPPORT'),
    await makeStaff(backend, 'SUPPORT'),
  ];
  await query('insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)', [
    apart.id,
    ana.id,
  ]);
  await query(`update accounts set status = 'SUSPENDED' where id = $1`, [suspended.id]);
  const ticket = await submit(ana);
  expect(
    await query(
      `select account_id from notifications where target_id = $1 and account_id = any ($2)`,
      [ticket, [apart.id, suspended.id]],
    ),
  ).toEqual([{ account_id: apart.id }]);
});

it('staff find a ticket, read it, and tell its author how far they are', async () => {
  const staff = await makeStaff(backend, 'SUPPORT');
  const { data: me } = await ana.client.from('profiles').select('handle').eq('account_id', ana.id);
  const photo = await store(ana);
  const ticket = await submit(ana, [photo], 'Écran 100 % blanc');
  expect(
    await act(
      backend,
      staff,
      `select type, target_id from notifications where actor_account_id = $1`,
      [ana.id],
    ),
  ).toEqual([{ type: 'SUPPORT_TICKET_NEW', target_id: ticket }]);

  const call = async (name: string, args: object) => {
    const { data, error } = await staff.client.rpc(name, args);
    return error ? error.message : data;
  };
  const find = async (p_search: string | null, p_status: string | null = null) =>
    (
      (await call('admin_search_support_tickets', { p_status, p_search })) as { id: string }[]
    ).filter(({ id }) => id === ticket).length;
  for (const search of ['ecran 100 %', ` @${me![0]!.handle} `, ticket, null]) {
    expect(await find(search), String(search)).toBe(1);
  }
  expect(await find('100 %%')).toBe(0);
  expect(await find(null, 'RESOLVED')).toBe(0);
  expect(await call('admin_get_support_ticket', { p_ticket_id: ticket })).toMatchObject([
    { account_id: ana.id, status: 'OPEN', media_paths: [photo] },
  ]);
  const shelf = staff.client.storage.from('support-media');
  expect((await shelf.createSignedUrl(photo, 60)).error).toBeNull();

  const move = (p_status: string, p_ticket_id = ticket) =>
    call('admin_update_support_ticket_status', { p_ticket_id, p_status });
  for (const status of ['RESOLVED', 'RESOLVED', 'OPEN']) expect(await move(status)).toBeNull();
  expect(await move('LOST')).toMatch('violates check constraint');
  expect(await move('OPEN', crypto.randomUUID())).toMatch('ERR-SUPPORT-008');
  expect(
    await query('select type from notifications where account_id = $1 order by created_at', [
      ana.id,
    ]),
  ).toEqual([{ type: 'SUPPORT_TICKET_RECEIVED' }, { type: 'SUPPORT_TICKET_RESOLVED' }]);
});
