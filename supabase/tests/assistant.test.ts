/*
 * Follows questions to the assistant from asking to answer or failure, and checks who pays for
 * them, who may read them and what the prompt holds. People act through `ask` and `act`, under
 * their own role and row rules; `query` plays the backend, which saves answers, marks failures and
 * arranges rows. A question first uses the day's allowance of the plan, then a bought lot, and
 * most tests read the outcome from `quota`. People are new for each test, but limits, agents, plan
 * qualities and packs are shared, so a test that changes them affects those after it.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { giveRole, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ama: Person;
let other: Person;

/**
 * The columns of a returned question that the tests use. `quality` also shows what paid for it
 * here: GO comes from the plan, GO_DEEP from a lot made by `giveLot`.
 */
interface Message {
  id: string;
  conversation_id: string;
  quality: string;
}

/**
 * Runs without a caller, unlike `act`, for what people can't do themselves.
 */
const query = async <Row>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeAll(async () => {
  // Small limits keep the sums short: nothing a day on FREE, two questions on PREMIUM.
  await query(`update tier_limits set "values" = '{"FREE": 0, "PREMIUM": 2}'
    where limit_key = 'ASSISTANT_QUESTIONS_PER_DAY_PROFILE'`);
});
// New people for each test, so that questions asked in one don't count against the daily limit in
// another.
beforeEach(async () => {
  ama = await makePerson(backend);
  other = await makePerson(backend);
  await query(`update accounts set subscription_tier = 'PREMIUM' where id = any ($1)`, [
    [ama.id, other.id],
  ]);
});

/**
 * What differs from a plain question. `in` goes on with a conversation, `page` asks on behalf of a
 * Page, and `about` names a result by its kind and id.
 */
interface Question {
  by?: Person;
  in?: string;
  page?: string;
  message?: string;
  about?: [kind: string, id: string];
}
async function ask({ by = ama, message = 'Peau sèche ?', ...more }: Question = {}) {
  // Without a subject the kind is `NONE` and the id null; the procedure takes both in either case.
  const [kind, id] = more.about ?? ['NONE', null];
  const [question] = await act<Message>(
    backend,
    by,
    'select * from ask_assistant($1, $2, $3, $4, $5)',
    [message, kind, id, more.in ?? null, more.page ?? null],
  );
  return question!;
}
const answer = ({ id }: Message) =>
  query(`select * from save_assistant_answer($1, 'Hydrate.', false, '{}')`, [id]);
const fail = ({ id }: Message) => query('select fail_assistant_question($1)', [id]);
/**
 * A lot starts full, its one number being both size and remainder. `column` decides whether
 * `owner` is an account or a Page.
 */
const giveLot = (questions: number, owner = ama.id, column = 'account_id') =>
  query(
    `insert into assistant_question_lots (${column}, quality, questions, remaining, expires_at)
     values ($1, 'GO_DEEP', $2, $2, now() + interval '1 day')`,
    [owner, questions],
  );
/**
 * Asked as `ama`, so it shows her own questions and not those of a Page.
 */
const quota = async () =>
  (
    await act<{ quota: Record<string, number> }>(
      backend,
      ama,
      'select get_assistant_quota() as quota',
    )
  )[0]!.quota;

describe('questions', () => {
  it('are those of the plan first, then bought ones, and come back when they fail', async () => {
    await giveLot(1);
    // The elements are awaited one after another, which fixes who pays: the first two use up the
    // plan's two, the third takes the lot's only question.
    const [first, , third] = [await ask(), await ask(), await ask()];
    expect([first.quality, third.quality]).toEqual(['GO', 'GO_DEEP']);
    await expect(ask()).rejects.toThrow('ERR-ASSIST-005');
    expect(await quota()).toMatchObject({ remaining: 0, includedLimit: 2, nextExpiry: null });

    // Failing the same question twice gives it back once: one of the plan's two is free again, not
    // two. The third returns to the lot it came from.
    await fail(first);
    await fail(first);
    await fail(third);
    expect(await quota()).toMatchObject({ includedRemaining: 1, purchasedRemaining: 1 });
    // A question that was given back can't be answered afterwards, or its answer would be free.
    await expect(answer(first)).rejects.toThrow('ERR-ASSIST-003');
  });

  it('that were bought can’t be asked once they have lapsed', async () => {
    // FREE includes no questions, so what is left can come from the lot alone.
    await query(`update accounts set subscription_tier = 'FREE' where id = $1`, [ama.id]);
    await giveLot(2);
    await ask();
    expect(await quota()).toMatchObject({ remaining: 1 });
    // A lot that ends at this very moment has already lapsed, though one question remains in it.
    await query('update assistant_question_lots set expires_at = now() where account_id = $1', [
      ama.id,
    ]);
    expect(await quota()).toMatchObject({ remaining: 0 });
    await expect(ask()).rejects.toThrow('ERR-ASSIST-005');
  });

  it('are not given back with a conversation, but when nobody answers them', async () => {
    const question = await ask();
    await answer(question);
    const remove = (by: Person) =>
      act(backend, by, 'select delete_assistant_conversation($1)', [question.conversation_id]);
    await expect(remove(other)).rejects.toThrow('ERR-ASSIST-003');
    await remove(ama);
    await ask();
    // Two were asked and none came back with the deleted conversation, because its question had
    // been answered.
    expect(await quota()).toMatchObject({ remaining: 0 });
    // The job is told a later time instead of being waited for. It gives back the second question,
    // which has no answer; the first stays spent.
    await query(`select jobs.fail_dead_questions(now() + interval '11 minutes')`);
    expect(await quota()).toMatchObject({ remaining: 1 });
  });

  it('come back when their conversation is deleted before the answer, three times a day', async () => {
    await query(`update accounts set subscription_tier = 'FREE' where id = $1`, [ama.id]);
    await giveLot(2);
    const question = await ask();
    await answer(question);
    // Of the lot's two questions one is answered and one still waits, so deleting the conversation
    // gives back one and not two.
    await ask({ in: question.conversation_id });
    expect(await quota()).toMatchObject({ remaining: 0 });
    const remove = 'select delete_assistant_conversation($1)';
    await act(backend, ama, remove, [question.conversation_id]);
    expect(await quota()).toMatchObject({ remaining: 1 });
    // The deletion above was the first of the day. Two more give their question back and leave 1;
    // the fourth keeps it and leaves 0.
    for (const remaining of [1, 1, 0]) {
      await act(backend, ama, remove, [(await ask()).conversation_id]);
      expect(await quota()).toMatchObject({ remaining });
    }
  });

  it.each([
    ['', 'ERR-ASSIST-002'],
    ['x'.repeat(1001), 'ERR-ASSIST-002'],
  ])('are refused when empty or too long', async (message, code) => {
    await expect(ask({ message })).rejects.toThrow(code);
  });

  it('end with the hundredth message', async () => {
    const question = await ask();
    await answer(question);
    // A question and its answer, then 95 more, make 97 messages before the next question.
    await query(
      `insert into assistant_messages (conversation_id, role, status, content)
       select $1, 'USER', 'DONE', 'x' from generate_series(1, 95)`,
      [question.conversation_id],
    );
    // Leaves room for its answer alone.
    await ask({ in: question.conversation_id });
    await expect(ask({ in: question.conversation_id })).rejects.toThrow('ERR-ASSIST-006');
  });

  it('are refused while the assistant is closed', async () => {
    // All tests share this agent. It is enabled again at the end, or each later question would be
    // refused as well.
    await query(`update ai_agents set enabled = false where code = 'AGENT-016'`);
    await expect(ask()).rejects.toThrow('ERR-ASSIST-004');
    await query(`update ai_agents set enabled = true where code = 'AGENT-016'`);
  });
});

describe('who may talk about what', () => {
  // A finished analysis of this person. Its skin type, "Mixte", is what the tests look for in the
  // prompt to know that the report got there.
  const analyse = async (person: Person) =>
    (
      await query<{ id: string }>(
        `insert into skin_analyses (account_id, zone, storage_path, decision, confidence, quality, report)
         values ($1, 'FACE', 'a', 'ANALYZED', 0.9, 'GO', '{"skinType": "Mixte"}') returning id`,
        [person.id],
      )
    )[0]!.id;
  const promptOf = async ({ id }: Message) =>
    (
      await query<{ prompt: Record<string, unknown> }>(
        'select get_assistant_prompt($1) as prompt',
        [id],
      )
    )[0]!.prompt;

  it('one’s own conversations and results, and nobody else’s', async () => {
    const question = await ask({ about: ['SKIN_ANALYSIS', await analyse(ama)] });
    expect(await promptOf(question)).toMatchObject({
      context: { kind: 'SKIN_ANALYSIS', shared: false, report: { skinType: 'Mixte' } },
      history: [],
      question: 'Peau sèche ?',
    });
    await answer(question);
    const inside = question.conversation_id;
    // The history holds what was said before and not the new question, which stands by itself
    // under `question`.
    expect(await promptOf(await ask({ in: inside }))).toMatchObject({
      history: [{ role: 'USER' }, { role: 'ASSISTANT', content: 'Hydrate.' }],
    });
    // Two questions and one answer.
    expect(await act(backend, ama, 'select id from assistant_messages')).toHaveLength(3);
    expect(await act(backend, other, 'select id from assistant_messages')).toEqual([]);
    await expect(ask({ by: other, in: inside })).rejects.toThrow('ERR-ASSIST-003');
    // Somebody else's analysis and an id that belongs to nothing are refused with the same code,
    // so the answer doesn't tell which results exist.
    await expect(ask({ about: ['SKIN_ANALYSIS', await analyse(other)] })).rejects.toThrow(
      'ERR-ASSIST-007',
    );
    await expect(ask({ about: ['PRODUCT_AUTHENTICITY', crypto.randomUUID()] })).rejects.toThrow(
      'ERR-ASSIST-007',
    );
  });

  it('a Page, of the result that it was given, for as long as it is shared', async () => {
    const page = await makePage(backend, other);
    // The Page has its own lot, and what is asked on its behalf is taken from there.
    await giveLot(5, page, 'page_id');
    const [share] = await query<{ id: string }>(
      `insert into scanner_share_codes (code, skin_analysis_id, include_photos, expires_at)
       values (private.new_scan_share_code(), $1, false, now() + interval '1 day') returning id`,
      [await analyse(ama)],
    );
    const about: [string, string] = ['SHARE', share!.id];
    const askAboutIt = () => ask({ by: other, page, about });
    await query(`update scanner_share_codes set allow_ai_chat = true where id = $1`, [share!.id]);
    // Allowing the chat is not enough: the Page must also have opened the share, which the row in
    // `scanner_share_views` records.
    await expect(askAboutIt()).rejects.toThrow('ERR-ASSIST-008');
    await query('insert into scanner_share_views (share_id, page_id) values ($1, $2)', [
      share!.id,
      page,
    ]);
    const question = await askAboutIt();
    // Though asked about as a SHARE, the prompt names the kind of result behind it and marks it as
    // shared.
    expect(await promptOf(question)).toMatchObject({
      context: { kind: 'SKIN_ANALYSIS', shared: true, report: { skinType: 'Mixte' } },
    });
    // `ama` owns the result but has no part in this Page, so she can't ask in its name.
    await expect(ask({ page })).rejects.toThrow('ERR-ASSIST-001');

    const seen = () => act(backend, other, 'select id from assistant_messages');
    // The two switches differ. Without the chat nothing more can be asked, but what was said stays
    // readable; once the share is revoked, the messages are hidden as well.
    await query(`update scanner_share_codes set allow_ai_chat = false where id = $1`, [share!.id]);
    await expect(ask({ by: other, page, in: question.conversation_id })).rejects.toThrow(
      'ERR-ASSIST-008',
    );
    expect(await seen()).toHaveLength(1);
    await query(`update scanner_share_codes set revoked_at = now() where id = $1`, [share!.id]);
    expect(await seen()).toEqual([]);

    // The question still waits: whoever asked it has not lost it with somebody else's result.
    const left = 'select remaining from assistant_question_lots where page_id = $1';
    expect(await query(left, [page])).toEqual([{ remaining: 4 }]);
    // The inner select runs as `ama` and reaches the analyses that she may see. With her result
    // gone the waiting question can't be answered, and the Page has its fifth question back.
    await act(backend, ama, 'select delete_skin_analysis(id) from skin_analyses');
    expect(await query(left, [page])).toEqual([{ remaining: 5 }]);
  });

  it('recommends only what was found healthy, and of a Page what it sells itself', async () => {
    const page = await makePage(backend, ama);
    await giveLot(5, page, 'page_id');
    // One product for each verdict on this Page, and a healthy one on another Page, so that a
    // wrong verdict and a wrong seller each show up by name.
    await query(
      `insert into products (page_id, name, safety_status)
       values ($1, 'Lait doux', 'SAFE'), ($2, 'Savon noir', 'SAFE'), ($1, 'Lait à surveiller', 'CAUTION'),
         ($1, 'Lait dangereux', 'DANGEROUS'), ($1, 'Lait inconnu', 'UNANALYZABLE')`,
      [page, await makePage(backend, other)],
    );
    // Each call asks a real question and spends it: from the Page's lot, or from the two that
    // `ama` has a day. The two personal calls below use those up.
    const names = async (question: Question) =>
      ((await promptOf(await ask(question))).catalog as { name: string }[]).map(({ name }) => name);
    expect(await names({ page })).toEqual(['Lait doux']);
    expect(await names({ message: 'Un savon noir ?' })).toEqual(['Savon noir', 'Lait doux']);

    // However many others are liked better, first comes what the question names, then what is sold nearby.
    await query(`update profiles set city = 'Kribi' where account_id = $1`, [ama.id]);
    await query(`update pages set address = '{"city": "Kribi"}' where id = $1`, [page]);
    await query(`update pages set subscription_tier = 'BRAND'`);
    // 250 rated products of the other Page, meant to push the two wanted ones out if ratings came
    // before the name and the city.
    await query(
      `insert into products (page_id, name, safety_status, rating_count)
       select page_id, 'Crème ' || n, 'SAFE', 9 from products, generate_series(1, 250) n where name = 'Savon noir'`,
    );
    expect((await names({ message: 'Un savon noir ?' })).slice(0, 2)).toEqual([
      'Savon noir',
      'Lait doux',
    ]);
  });
});

it('staff set packs and how good the answers of a plan are', async () => {
  // `aal` replaces the `aal1` that `act` claims by itself. Staff procedures want both a role and
  // `aal2`, and each is tried alone before the two together.
  const set = (sql: string, aal = 'aal2') => act(backend, ama, `select ${sql}`, [], { aal });
  const level = "admin_set_assistant_tier_quality('PROFILE', 'PREMIUM', 'GO_PLUS')";
  await expect(set(level)).rejects.toThrow('ERR-ADMIN-070');
  await giveRole(backend, ama);
  await expect(set(level, 'aal1')).rejects.toThrow('ERR-ADMIN-070');
  await set(level);
  // The plan's questions were GO until now. This isn't put back, so a test that counts on GO has
  // to run earlier.
  expect((await ask()).quality).toBe('GO_PLUS');

  const pack = (code: string, questions: number, price: number) =>
    set(`admin_upsert_assistant_question_pack('${code}', ${questions}, 'GO', ${price}, false)`);
  // One fault a row: no questions, a price of 249, and a code in small letters.
  for (const [code, questions, price, error] of [
    ['PACK', 0, 500, 'ERR-ASSIST-032'],
    ['PACK', 5, 249, 'ERR-ASSIST-033'],
    ['pack', 5, 500, 'ERR-ASSIST-034'],
  ] as const) {
    await expect(pack(code, questions, price)).rejects.toThrow(error);
  }
  // The code exists already, so its pack is changed in place. It keeps its `sort_order`, which was
  // not sent, and is the one pack that is no longer active.
  await pack('QUESTIONS_10', 12, 600);
  expect(
    await query(`select questions, sort_order from assistant_question_packs where not active`),
  ).toEqual([{ questions: 12, sort_order: 1 }]);
});
