/*
 * Calls the skin-lookup and beauty-assistant functions as a signed-in person and checks both the
 * reply and what is stored or charged. Each test gets a new person on a paid plan with five
 * credits, so balances and message lists start from a known state. Photos are uploaded first and
 * their paths then sent for analysis; the resulting id can be given to the assistant as context.
 * AI failures are provoked through an environment variable that is reset after each test.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { BeautyAssistantRequest } from '../../src/features/assistant/requests.ts';
import type { SkinLookupRequest } from '../../src/features/scanner/requests.ts';
import { makePage, makePerson, type Person } from '../../tests/person.ts';
import { uploadScanPhoto } from '../../tests/photos.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let person: Person;

beforeAll(async () => {
  // Some tests make the functions fail on purpose, and the errors logged then would clutter the
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(() => vi.restoreAllMocks());
beforeEach(async () => {
  person = await makePerson(backend);
  await backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    person.id,
  ]);
  // With the period balance at zero, a scan has to be paid from balance, the column the tests
  // read: one paid scan takes it from 5 to 4.
  await backend.db.query(
    'update scanner_credit_wallets set balance = 5, period_balance = 0 where account_id = $1',
    [person.id],
  );
});
// Runs even when a test fails halfway, so a provoked AI failure cannot leak into the next test.
afterEach(() => vi.unstubAllEnvs());

async function invoke(name: string, body: object) {
  const { data, error } = await person.client.functions.invoke(name, { body });
  // For an error status the client keeps the response in error.context; reading its body lets
  // tests check the error code as they would a normal reply.
  return error ? await error.context.json() : data;
}

const upload = (photo: string) => uploadScanPhoto(person, photo, 'skin_analysis');

/**
 * Kept apart from the upload so that a test can send the same stored paths twice. The content hash
 * is the same in every call.
 */
const lookUp = (storagePaths: string[]) =>
  invoke('skin-lookup', {
    zone: 'FACE',
    contentHash: 'a'.repeat(64),
    storagePaths,
    pageId: null,
    quality: 'GO',
    scanPassId: null,
  } satisfies SkinLookupRequest);
const analyse = async (...photos: string[]) => lookUp(await Promise.all(photos.map(upload)));

async function read(table: string, columns: string) {
  // Reads as the person, not as the database owner. The order by creation time is what lets a
  // conversation be compared message by message.
  const { data, error } = await person.client.from(table).select(columns).order('created_at');
  if (error) throw error;
  return data as unknown as Record<string, unknown>[];
}
const balance = async () =>
  (await person.client.from('scanner_credit_wallets').select('balance').single()).data?.balance;

it('stores a report that names no medicine', async () => {
  const { analysisId } = await analyse('ornella', 'ornella');
  const [analysis] = await read('skin_analyses', 'id, decision, confidence, report');
  expect(analysis).toMatchObject({
    id: analysisId,
    decision: 'ANALYZED',
    confidence: 0.86,
    report: { apparentAge: 'YOUNG_ADULT', photoCoverage: { sent: 2, described: 2 } },
  });
  expect(JSON.stringify(analysis)).not.toMatch(/hydroquinone/i);
  expect(await balance()).toBe(4);
});

it('says why photos are not enough, and gives back what a failure cost', async () => {
  await analyse('serum');
  const [analysis] = await read('skin_analyses', 'decision, report');
  expect(analysis).toMatchObject({
    decision: 'INSUFFICIENT',
    report: { insufficientReason: expect.stringContaining('Aucune peau') },
  });
  // A verdict of insufficient photos is still a result and costs its credit, 5 to 4. The malformed
  // answer below is a failure, so the balance stays at 4.
  expect(await balance()).toBe(4);
  vi.stubEnv('AI_STAND_IN', 'malformed');
  expect((await analyse('ornella')).error.code).toBe('ERR-SCANNER-050');
  expect(await balance()).toBe(4);
});

// The run is opened directly in the database, so no function is working on it and the test decides
// how it ends. The second request has to wait, and then reports whatever became of that run.
it('waits for the analysis under way when its photos are sent again', async () => {
  const photos = [await upload('ornella')];
  const begin = async () => {
    const { data: run } = await person.client.rpc('begin_scan_run', {
      p_action: 'SKIN_ANALYSIS',
      p_quality: 'GO',
      p_page_id: null,
      p_scan_pass_id: null,
      p_photos: photos,
    });
    // Set up before the lookup starts, so that its requests are recorded from the first one.
    const fetched = vi.spyOn(globalThis, 'fetch');
    const again = lookUp(photos);
    // Looked for once it is known that the run is under way.
    const result = expect.stringContaining('/skin_analysis_media');
    await vi.waitFor(() => expect(fetched).toHaveBeenCalledWith(result, expect.anything()), 15_000);
    // The next round needs an empty record, or a request from this round would satisfy its wait at
    // once.
    fetched.mockRestore();
    // The pending promise is wrapped in an object because an async function that returned it
    // directly would wait for it, and it settles only after the caller has ended the run.
    return { run, again };
  };
  const failed = await begin();
  // Giving the run back makes the waiting request fail, and returns the credit.
  await backend.db.query('select return_scan_run($1)', [failed.run]);
  expect(await failed.again).toMatchObject({ error: { code: 'ERR-SCANNER-050' } });

  const { run, again } = await begin();
  const analysis = {
    zone: 'FACE',
    decision: 'ANALYZED',
    confidence: 0.9,
    report: {},
    content_hash: 'a'.repeat(64),
  };
  const { rows } = await backend.db.query<{ id: string }>(
    'select save_skin_analysis($1, $2, true) as id',
    [run, analysis],
  );
  expect(await again).toEqual({ ok: true, analysisId: rows[0]!.id });
  // The first run took a credit and returned it, the second kept its own, and the waiting requests
  // cost nothing: 5, 4, 5, 4.
  expect(await balance()).toBe(4);
});

const ask = (message: string, more: Partial<BeautyAssistantRequest> = {}) =>
  invoke('beauty-assistant', {
    conversationId: null,
    pageId: null,
    message,
    contextKind: 'NONE',
    contextId: null,
    ...more,
  });
const remaining = async () => (await person.client.rpc('get_assistant_quota')).data.remaining;

it('answers about a result, without a medicine', async () => {
  const { analysisId } = await analyse('ornella');
  const before = await remaining();
  // Postgres text cannot hold a null character, so it has to be gone from the stored message
  // checked below.
  const { ok, answer, conversationId } = await ask('Que faire\u0000 de ma peau sèche ?', {
    contextKind: 'SKIN_ANALYSIS',
    contextId: analysisId,
  });
  expect(ok).toBe(true);
  expect(answer.content).toContain('d’après ton analyse');
  expect(answer.content).not.toMatch(/cortisone/);
  expect(await remaining()).toBe(before - 1);

  const politics = await ask('Qui est le président ?', { conversationId });
  // An off-topic question stays in the conversation, and its answer is stored with empty content.
  expect(politics).toMatchObject({ conversationId, answer: { off_topic: true, content: '' } });
  expect(await read('assistant_messages', 'role, content')).toEqual([
    { role: 'USER', content: 'Que faire de ma peau sèche ?' },
    { role: 'ASSISTANT', content: answer.content },
    { role: 'USER', content: 'Qui est le président ?' },
    { role: 'ASSISTANT', content: '' },
  ]);
});

it('recommends no medicine that a shop sells', async () => {
  const shop = await makePage(backend, person);
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into products (page_id, name, rating_count, safety_status)
     values ($1, 'Crème à l’hydroquinone', 9, 'SAFE'), ($1, 'Lait doux', 1, 'SAFE') returning id`,
    [shop],
  );
  // The hydroquinone cream has more ratings and the same safety status, yet only the second
  // product inserted may be recommended.
  expect((await ask('Peau sèche ?')).answer.product_ids).toEqual([rows[1]!.id]);
});

it('answers a question once, however often it is sent', async () => {
  const before = await remaining();
  // The question id marks a repeat: the same id brings back the same answer and uses the quota
  // once.
  const question = { questionId: crypto.randomUUID() };
  const first = await ask('Peau sèche ?', question);
  expect(await ask('Peau sèche ?', question)).toEqual(first);
  expect(await remaining()).toBe(before - 1);

  vi.stubEnv('AI_STAND_IN', 'malformed');
  const failed = { questionId: crypto.randomUUID() };
  const { ok, conversationId } = await ask('Et le soir ?', failed);
  expect(ok).toBe(false);
  vi.unstubAllEnvs();
  // A failed question may be sent again under its id. It is now answered in the conversation
  // already opened, and only this success counts, making two in all.
  expect(await ask('Et le soir ?', failed)).toMatchObject({ ok: true, conversationId });
  expect(await remaining()).toBe(before - 2);
});

it('does not count a question that gets no answer, and says where it was asked', async () => {
  const before = await remaining();
  vi.stubEnv('AI_STAND_IN', 'malformed');
  const failure = await ask('Peau sèche ?');
  // The conversation id comes back even on failure, so the person can go on in the same place.
  expect(failure).toMatchObject({ ok: false, conversationId: expect.any(String) });
  expect(await remaining()).toBe(before);
  vi.unstubAllEnvs();
  expect(await ask('Peau sèche ?', { conversationId: failure.conversationId })).toMatchObject({
    ok: true,
  });
});
