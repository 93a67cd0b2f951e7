/*
 * Runs the import function against a test backend and compares its replies with the seller's
 * balance. Each test starts with a new seller and a new PRO Page, whose wallet holds 50 fills. The
 * tests cover what a listing costs, which failures cost nothing, who is turned away, and how the
 * balance follows the plan and the month.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { makePage, makePerson, type Person } from '../../../tests/person.ts';
import { demoPhoto } from '../../../tests/photos.ts';
import { testBackend } from '../../../tests/test-backend.ts';

const backend = await testBackend();
let seller: Person;
let shop: string;

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(() => vi.restoreAllMocks());
beforeEach(async () => {
  seller = await makePerson(backend);
  shop = await makePage(backend, seller, { tier: 'PRO' });
});
// Without this, an AI_STAND_IN set by one test would steer the next one.
afterEach(() => vi.unstubAllEnvs());

/** The reply, or the code of the refusal. */
async function fill(photo: string, by = seller) {
  const { data, error } = await by.client.functions.invoke('product-import', {
    body: { pageId: shop, imageBase64: photo, mimeType: 'image/jpeg' },
  });
  return error ? (await error.context.json()).error.code : data;
}
async function balance() {
  const { data } = await seller.client.from('product_import_wallets').select('balance').single();
  return data?.balance;
}

it('writes the listing of a product, and counts it', async () => {
  expect(await fill(demoPhoto('serum'))).toMatchObject({
    ok: true,
    product: { name: 'Sérum éclat à la vitamine C', categories: ['SERUM', 'TACHE'] },
    remainingFills: 49,
  });
  // One fill of the 50 is used: 50 - 1 = 49.
  expect(await balance()).toBe(49);
});

it.each([
  ['several products', () => demoPhoto('vernis'), 'ERR-IMPORT-020'],
  ['no product', () => demoPhoto('fleuve'), 'ERR-IMPORT-021'],
  ['no picture', () => 'bm9u', 'ERR-IMPORT-013'],
])('counts nothing for %s', async (_, photo, code) => {
  expect(await fill(photo())).toBe(code);
  expect(await balance()).toBe(50);
});

it.each([
  ['refused', 'ERR-IMPORT-032'],
  ['down', 'ERR-IMPORT-030'],
])('counts nothing when the AI is %s', async (how, code) => {
  vi.stubEnv('AI_STAND_IN', how);
  expect(await fill(demoPhoto('serum'))).toBe(code);
  expect(await balance()).toBe(50);
});

it('gives up before the app does, and counts nothing then', async () => {
  vi.stubEnv('AI_STAND_IN', 'slow');
  await backend.db.query('update ai_agents set timeout_ms = 300000');
  const limits: number[] = [];
  // Kept before the spy replaces it, so that the mock can still make a real signal. The mock notes
  // the limit asked for but lets it run out after 10 ms, which spares the test the wait.
  const { timeout } = AbortSignal;
  const clock = vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
    limits.push(ms);
    return timeout.call(AbortSignal, 10);
  });
  expect(await fill(demoPhoto('serum'))).toBe('ERR-IMPORT-030');
  // Restored at once, or later tests would also time out after 10 ms.
  clock.mockRestore();
  // The agent allows itself 300,000 ms here, so a limit below 100,000 shows that the handler's own
  // deadline wins.
  expect(Math.max(...limits)).toBeLessThan(100_000);
  expect(await balance()).toBe(50);
});

it('is for the catalog team, while it has fills and few failures', async () => {
  expect(await fill(demoPhoto('serum'), await makePerson(backend))).toBe('ERR-IMPORT-017');
  // Five photos without a product are five failed runs, enough for the next call to be refused
  // even with a good photo.
  for (let i = 0; i < 5; i++) await fill(demoPhoto('fleuve'));
  expect(await fill(demoPhoto('serum'))).toBe('ERR-IMPORT-003');
  // With the failed runs gone, the refusal that follows can only come from the empty wallet.
  await backend.db.query('delete from product_import_runs');
  await backend.db.query('update product_import_wallets set balance = 0 where page_id = $1', [
    shop,
  ]);
  expect(await fill(demoPhoto('serum'))).toBe('ERR-IMPORT-001');
});

it('does not let many through at once before the first has failed', async () => {
  const begun = await Promise.all(
    Array.from({ length: 8 }, () =>
      seller.client.rpc('begin_product_import', { p_page_id: shop }).single<{ problem: string }>(),
    ),
  );
  // Runs still open count towards the limit of five: of 8 begun together, 5 pass and 3 are
  // refused. Each that passes takes its fill at the start, hence 50 - 5 = 45.
  expect(begun.filter(({ data }) => data?.problem === 'TOO_MANY_FAILURES')).toHaveLength(3);
  expect(await balance()).toBe(45);
});

it('follows the plan at once, less what was used, and begins again each month', async () => {
  await fill(demoPhoto('serum'));
  await backend.db.query(`update pages set subscription_tier = 'BUSINESS' where id = $1`, [shop]);
  // The fill used under PRO is carried over: 300 - 1 = 299. The renewal 32 days on brings back the
  // full 300.
  expect(await balance()).toBe(299);
  await backend.db.query(`select jobs.renew_product_imports(now() + interval '32 days')`);
  expect(await balance()).toBe(300);
});
