/*
 * Runs the SQL functions that create, switch, count and delete a Page's follow codes, and checks
 * what they return or which error they raise. The backend is made once, while `owner` and `page`
 * are replaced before each test, so the helpers work only inside a test. Statements go through
 * `act`, which takes the person they run for, and direct `backend.db` queries set up state such as
 * the Page's tier.
 */
import { beforeEach, expect, it } from 'vitest';
import { joinTeam, makeNewcomer, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

interface Stats {
  usedSlots: number;
  totalUses: number;
  currentFollowers: number;
  codes: { id: string; code: string; status: string }[];
  byCode: { code: string; status: string; totalUses: number }[];
  recentUses: { accountId: string; stillFollowing: boolean }[];
}

const backend = await testBackend();
let owner: Person;
let page: string;

beforeEach(async () => {
  owner = await makePerson(backend);
  page = await makePage(backend, owner, { tier: 'BUSINESS' });
});

/**
 * The default for `by` is evaluated at each call, so it picks up the owner of the current test.
 */
const create = (label: string | null, code: string | null = null, by = owner) =>
  act(backend, by, 'select create_page_follow_code($1, $2, $3)', [page, label, code]);
const enable = (id: string, on: boolean, by = owner) =>
  act(backend, by, 'select set_page_follow_code_enabled($1, $2)', [id, on]);
const stats = async () =>
  (
    await act<{ s: Stats }>(backend, owner, 'select get_page_follow_code_stats($1) as s', [page])
  )[0]!.s;
/**
 * A code that can't be used gives no rows instead of an error, so the row count is the answer.
 */
const isKnown = async (code: string) =>
  (await act(backend, owner, 'select page_id from resolve_follow_code($1)', [code])).length > 0;
const joinWith = async (code: string) => {
  const person = await makeNewcomer(backend);
  await act(
    backend,
    person,
    `select complete_onboarding_profile($1, 'Nadège', 'FEMALE', $2, true, true, '+242061234567')`,
    [`n${person.id.slice(0, 8)}`, code],
  );
  return person;
};

it('counts who came by a code, and who still follows', async () => {
  await create('Instagram');
  const [code] = (await stats()).codes;
  // The pattern leaves out I, O, 0 and 1.
  expect(code!.code).toMatch(/^[A-HJ-NP-Z2-9]{6}$/);
  // Typed in lower case, the code must still count: the total of 2 below includes this use.
  const stays = await joinWith(code!.code.toLowerCase());
  const leaves = await joinWith(code!.code);
  // There is no where clause, yet `stays` must remain a follower, so the delete may reach only the
  // rows of `leaves`.
  await act(backend, leaves, 'delete from follows');
  expect(await stats()).toMatchObject({ totalUses: 2, currentFollowers: 1, usedSlots: 1 });

  await enable(code!.id, false);
  expect(await isKnown(code!.code)).toBe(false);
  await enable(code!.id, true);
  expect(await isKnown(code!.code)).toBe(true);

  await act(backend, owner, 'select delete_page_follow_code($1)', [code!.id]);
  await expect(enable(code!.id, true)).rejects.toThrow('ERR-PAGES-063');
  const after = await stats();
  // Deleting frees the slot and empties `codes`, but the two uses stay in the totals and in
  // `byCode`.
  expect(after).toMatchObject({ usedSlots: 0, codes: [], totalUses: 2 });
  expect(after.byCode).toMatchObject([{ code: code!.code, status: 'DELETED', totalUses: 2 }]);
  expect(after.recentUses.map(({ accountId }) => accountId)).toEqual([leaves.id, stays.id]);
});

it('suspends the newest codes beyond the plan', async () => {
  await create('Une');
  await create('Deux');
  await backend.db.query(`update pages set subscription_tier = 'FREE' where id = $1`, [page]);
  const { codes } = await stats();
  // With two codes on the FREE tier the first stays active and the second is suspended.
  expect(codes.map(({ status }) => status)).toEqual(['ACTIVE', 'SUSPENDED']);
  expect(await isKnown(codes[1]!.code)).toBe(false);
  await expect(enable(codes[1]!.id, true)).rejects.toThrow('ERR-PAGES-064');
  await expect(create('Trois')).rejects.toThrow('ERR-PAGES-060');
});

it.each([
  ['a name of signs alone', '!!!', null, 'ERR-PAGES-065'],
  ['a code with an O', null, 'BOUTIK', 'ERR-PAGES-072'],
  ['a code of five', null, 'KARTE', 'ERR-PAGES-072'],
  ['a protected name', null, 'MARQUE', 'ERR-PAGES-075'],
  ['a code that is taken', null, 'PRISE2', 'ERR-PAGES-072'],
  ['a code that is taken', null, 'TAKEN2', 'ERR-PAGES-076'],
])('refuses %s', async (_, label, code, error) => {
  // This runs for every row of the table, so the term may already be there. It also shows that
  // case is ignored, as 'Marque' blocks the code MARQUE.
  await backend.db.query(
    `insert into reserved_name_terms (term) values ('Marque') on conflict do nothing`,
  );
  // Takes the code first, so that the same call below meets a duplicate, even though both come
  // from the same Page.
  if (error === 'ERR-PAGES-076') await create(null, code);
  await expect(create(label, code)).rejects.toThrow(error);
});

it('keeps chosen codes for the higher plans, and all of them for the Page’s editors', async () => {
  const [helper, stranger] = [await makePerson(backend), await makePerson(backend)];
  await joinTeam(backend, page, helper, 'MODERATOR');
  await create(null);
  const [code] = (await stats()).codes;
  await expect(create(null, null, helper)).rejects.toThrow('permission denied');
  await expect(enable(code!.id, false, helper)).rejects.toThrow('permission denied');
  // A stranger gets the same error as for a deleted code, while a moderator of the Page is told
  // that permission is denied.
  await expect(enable(code!.id, false, stranger)).rejects.toThrow('ERR-PAGES-063');
  await backend.db.query(`update pages set subscription_tier = 'PRO' where id = $1`, [page]);
  // KART22 has a valid form, so it is the PRO tier that refuses it.
  await expect(create(null, 'KART22')).rejects.toThrow('ERR-PAGES-071');
});
