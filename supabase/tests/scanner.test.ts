/*
 * Runs the scanner's database and edge functions against a real backend: paying for runs, keeping
 * photos, sharing results by code, and matching serial numbers, products and brands. Most tests
 * take one path: photo uploads a file, begin pays for a run on it, then save turns the run into a
 * scan or return_scan_run gives its price back. act runs SQL as a given person, so refusals and
 * visibility show, while query sets up state and calls the functions that work behind the scenes.
 * Ama starts each test with 5 credits, from which the expected balances are counted. Price changes
 * outlive a test unless it puts them back.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { photoFolderOf } from '../seed/call.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ama: Person;
let other: Person;
let page: string;
let otherPage: string;

/**
 * The Row type is the caller's word for it; nothing checks it against the columns that come back.
 */
const query = async <Row>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeEach(async () => {
  ama = await makePerson(backend);
  other = await makePerson(backend);
  page = await makePage(backend, ama);
  otherPage = await makePage(backend, other);
  // giveCredits is declared further down as a const. That works because the hook runs after the
  // whole module has been evaluated.
  await giveCredits(5);
});

/**
 * Sets the balance and does not add to it. With period_balance at 0, none of these credits belong
 * to a plan's month.
 */
const giveCredits = (balance: number) =>
  query(
    'update scanner_credit_wallets set balance = $2, period_balance = 0 where account_id = $1',
    [ama.id, balance],
  );
/**
 * Reads the wallet of Ama's account. A Page has a wallet of its own, found by page_id, so runs for
 * a Page don't show here.
 */
const balance = async () =>
  (
    await query<{ balance: number }>(
      'select balance from scanner_credit_wallets where account_id = $1',
      [ama.id],
    )
  )[0]!.balance;

/**
 * The folder below the person's own names the kind of scan, and begin_scan_run refuses a photo
 * whose kind doesn't fit the action. The random name keeps uploads from colliding.
 */
async function photo(person: Person, kind = 'product_authenticity'): Promise<string> {
  const path = `${await photoFolderOf(backend, person.id)}/${kind}/${crypto.randomUUID()}.jpg`;
  const { error } = await clientOf(backend, backend.serviceKey)
    .storage.from('scanner-media')
    .upload(path, new Uint8Array([255, 216, 255]), { contentType: 'image/jpeg' });
  if (error) throw error;
  return path;
}

/**
 * What a test wants different from a plain run. With pageId the run belongs to that Page and not
 * to Ama's account; with pass it uses up that pass in place of credits.
 */
interface Run {
  action?: string;
  quality?: string;
  pageId?: string;
  pass?: string;
  photos?: string[];
}
/**
 * Begins a run as Ama and returns its id. Without photos it uploads one into the folder of the
 * action, for example SKIN_ANALYSIS into skin_analysis.
 */
async function begin(run: Run = {}): Promise<string> {
  const { action = 'PRODUCT_AUTHENTICITY', quality = 'GO', pageId = null, pass = null } = run;
  // An empty list is not nullish, so a test that passes [] really sends no photos.
  const photos = run.photos ?? [await photo(ama, action.toLowerCase())];
  const [row] = await act<{ id: string }>(
    backend,
    ama,
    'select begin_scan_run($1, $2, $3, $4, $5) as id',
    [action, quality, photos, pageId, pass],
  );
  return row!.id;
}

/**
 * The result stored for each saved scan. The sharing test expects this decision and report back.
 */
const SCAN = {
  decision: 'AUTHENTIC',
  confidence: 0.8,
  verification_tier: 'N1',
  verification_report: { checks: [] },
};
/**
 * Ends a run with a scan and returns the scan's id. With charged false the scan is still saved,
 * but the credits go back.
 */
async function save(run: string, charged = true): Promise<string> {
  const [row] = await query<{ id: string }>('select save_authenticity_scan($1, $2, $3, $4) as id', [
    run,
    SCAN,
    '[]',
    charged,
  ]);
  return row!.id;
}

describe('a run', () => {
  it('is paid when it begins, and once', async () => {
    const run = await begin({ quality: 'GO_PLUS' });
    // GO_PLUS costs 2, so 5 becomes 3.
    expect(await balance()).toBe(3);
    // The first run is still open, and Ama may not have two at once. Tests that begin several for
    // her account therefore save or return each before the next.
    await expect(begin()).rejects.toThrow('ERR-SCANNER-058');
    const scan = await save(run);
    // Returning a run that has already been saved is harmless: it raises nothing and pays nothing
    // back.
    await query('select return_scan_run($1)', [run]);
    expect(await balance()).toBe(3);
    await expect(save(run)).rejects.toThrow('ERR-SCANNER-050');
    expect(await act(backend, ama, 'select id from product_authenticity_scans')).toEqual([
      { id: scan },
    ]);
    expect(await act(backend, other, 'select id from product_authenticity_scans')).toEqual([]);
  });

  it('is paid back when it gives nothing, or when its function has died', async () => {
    await query('select return_scan_run($1)', [await begin()]);
    expect(await balance()).toBe(5);
    await save(await begin(), false);
    expect(await balance()).toBe(5);

    // This run is left open, as if its function had stopped halfway. Its one credit is still gone
    // after 9 minutes and back after 11; the time is passed in, so the test needn't wait.
    await begin();
    await query(`select jobs.return_dead_scan_runs(now() + interval '9 minutes')`);
    expect(await balance()).toBe(4);
    await query(`select jobs.return_dead_scan_runs(now() + interval '11 minutes')`);
    expect(await balance()).toBe(5);
  });

  it('costs as many credits as its owner was shown', async () => {
    const path = await photo(ama);
    // p_credits is the price the person saw. One photo serves both tries, since the refused one
    // creates no run.
    const scan = (credits: number) =>
      act(
        backend,
        ama,
        `select begin_scan_run('PRODUCT_AUTHENTICITY', 'GO', array[$1], p_credits => $2)`,
        [path, credits],
      );
    await query('update scanner_credit_costs set cost = 5');
    // Shown 1, now costs 5: the run is refused rather than charged at the new price, and the
    // balance stays whole.
    await expect(scan(1)).rejects.toThrow('ERR-CREDIT-018');
    expect(await balance()).toBe(5);
    await scan(5);
    // The price list is shared by all tests and the hook doesn't reset it, so the prices go back
    // to 1, 2 and 4 here.
    await query(
      `update scanner_credit_costs set cost = case quality when 'GO' then 1 when 'GO_PLUS' then 2 else 4 end`,
    );
  });

  it('gives credits of the plan back as such: they lapse with its month', async () => {
    const wallet = async () =>
      (
        await query(
          'select balance, period_balance from scanner_credit_wallets where account_id = $1',
          [ama.id],
        )
      )[0];
    await query(`select private.start_plan($1, null, 'PROFILE_PREMIUM')`, [ama.id]);
    // Set after the plan has started, so that whatever the start itself grants is overwritten. The
    // balance includes the plan's part: 8 in all, 3 from the plan and 5 bought.
    await query(
      'update scanner_credit_wallets set balance = 8, period_balance = 3 where account_id = $1',
      [ama.id],
    );
    await query('select return_scan_run($1)', [await begin({ quality: 'GO_DEEP' })]);
    // GO_DEEP takes 4, and the return has to restore both figures, not just the total.
    expect(await wallet()).toEqual({ balance: 8, period_balance: 3 });
    const run = await begin({ quality: 'GO_DEEP' });
    // The plan ends while the run is open. Paying all 4 credits back as bought ones could leave
    // more than the 5 that were.
    await query('select private.end_plan($1, null)', [ama.id]);
    await query('select return_scan_run($1)', [run]);
    // The five that were bought.
    expect(await wallet()).toEqual({ balance: 5, period_balance: 0 });
  });

  it('lists the passes that are good now by its own clock', async () => {
    // Adding null hours gives a null expiry, so GO_DEEP has no end; GO has an hour left and
    // GO_PLUS ran out an hour ago.
    await query(
      `insert into scanner_scan_passes (account_id, action, quality, source, expires_at)
       select $1, 'PRODUCT_AUTHENTICITY', quality, 'ADMIN_GIFT', now() + hours * interval '1 hour'
       from (values ('GO', 1), ('GO_PLUS', -1), ('GO_DEEP', null)) as given (quality, hours)`,
      [ama.id],
    );
    // PostgreSQL reads the text now as its own current time, so a wrong clock on the device
    // changes nothing. Passes without an end need the separate null test, because comparing null
    // is not true.
    const { data, error } = await ama.client
      .from('scanner_scan_passes')
      .select('quality')
      .or('expires_at.is.null,expires_at.gt.now')
      .order('quality');
    expect({ data, error }).toEqual({
      data: [{ quality: 'GO' }, { quality: 'GO_DEEP' }],
      error: null,
    });
  });

  it('takes the pass that is named, if it is good for it', async () => {
    const [pass] = await query<{ id: string }>(
      `insert into scanner_scan_passes (account_id, action, quality, source, expires_at)
       values ($1, 'PRODUCT_AUTHENTICITY', 'GO', 'ADMIN_GIFT', now() + interval '1 day') returning id`,
      [ama.id],
    );
    // The pass is for GO. Being refused for another quality doesn't use it up, as the next line
    // shows.
    await expect(begin({ pass: pass!.id, quality: 'GO_DEEP' })).rejects.toThrow('ERR-SCANPASS-002');
    const run = await begin({ pass: pass!.id });
    // It lapses while the run comes to nothing.
    await query('update scanner_scan_passes set expires_at = now()');
    await query('select return_scan_run($1)', [run]);
    // The pass is past its expiry by now but works again, because the run it was spent on gave
    // nothing. Saving this one uses it up for good.
    await save(await begin({ pass: pass!.id }));
    await expect(begin({ pass: pass!.id })).rejects.toThrow('ERR-SCANPASS-002');
    // Still the 5 of the start: runs on a pass take no credits.
    expect(await balance()).toBe(5);
  });

  it('is refused without credits, and after too many failures', async () => {
    await giveCredits(0);
    await expect(begin()).rejects.toThrow('ERR-CREDIT-001');
    await giveCredits(5);
    // Each run is returned before the next begins, so neither an open run nor an empty wallet can
    // be the reason for the refusal that follows.
    for (let i = 0; i < 5; i++) await query('select return_scan_run($1)', [await begin()]);
    await expect(begin()).rejects.toThrow('ERR-SCANNER-056');
  });

  it('uses one’s own photos of its kind, and acts for one’s own Pages', async () => {
    const refused = async (run: Run) =>
      expect(begin(run)).rejects.toThrow(/permission denied|ERR-SCANNER-055/);
    await refused({ photos: [await photo(other)] });
    await refused({ photos: [await photo(ama, 'skin_analysis')] });
    // The folder and kind are right, but no file was ever uploaded under this name.
    await refused({
      photos: [`${await photoFolderOf(backend, ama.id)}/product_authenticity/none.jpg`],
    });
    await refused({ photos: [] });
    // Seven are too many, and this has an error of its own, so the helper above doesn't fit.
    await expect(begin({ photos: Array(7).fill(await photo(ama)) })).rejects.toThrow(
      'ERR-SCANNER-059',
    );
    await refused({ pageId: otherPage });
    await refused({ quality: 'BEST' });
    // None of the refusals above may have cost anything.
    expect(await balance()).toBe(5);
  });
});

it('a Page’s team sees its scans with their photos, and nobody else does', async () => {
  // A run for a Page is paid from the Page's wallet, so that one needs credits too.
  await query('update scanner_credit_wallets set balance = 5 where page_id = $1', [page]);
  const path = await photo(ama);
  const scan = await save(await begin({ pageId: page, photos: [path] }));
  const colleague = await makePerson(backend);
  // Reads as the colleague both times, before and after joining, so membership is the one thing
  // that differs. No filter is needed: the policies decide which rows come back.
  const seen = async () => [
    await act(backend, colleague, 'select id from product_authenticity_scans'),
    await act(backend, colleague, 'select name from storage.objects'),
  ];
  expect(await seen()).toEqual([[], []]);
  await joinTeam(backend, page, colleague, 'EDITOR');
  expect(await seen()).toEqual([[{ id: scan }], [{ name: path }]]);
});

it('photos go when no scan holds them any more', async () => {
  // Calls the cleanup with the service key. The last lines of this test show that a signed-in
  // person is refused.
  const clean = () =>
    fetch(`${backend.url}/functions/v1/scanner-photos-cleanup`, {
      method: 'POST',
      headers: { apikey: backend.serviceKey },
      body: '{}',
    });
  // Selecting no columns still gives one row per match, which is enough to count.
  const stored = async (path: string) =>
    (await query('select from storage.objects where name = $1', [path])).length;
  const [kept, unused] = [await photo(ama), await photo(ama)];
  const scan = await save(await begin({ photos: [kept] }));
  // Makes the files stored so far look two hours old. The fresh one is uploaded after this on
  // purpose: no scan holds it either, but it is too new to be taken.
  await query(`update storage.objects set created_at = now() - interval '2 hours'`);
  const fresh = await photo(ama);
  expect((await clean()).status).toBe(200);
  expect([await stored(kept), await stored(unused), await stored(fresh)]).toEqual([1, 0, 1]);

  await expect(
    act(backend, other, 'select delete_product_authenticity_scan($1)', [scan]),
  ).rejects.toThrow('permission denied');
  // The second try of somebody who never got the answer to the first.
  for (let i = 0; i < 2; i++) {
    // Deleting a scan that is already gone must not raise an error.
    await act(backend, ama, 'select delete_product_authenticity_scan($1)', [scan]);
  }
  // The kept photo was made old above, so once its scan is deleted nothing holds it back.
  await clean();
  expect(await stored(kept)).toBe(0);
  const { error } = await ama.client.functions.invoke('scanner-photos-cleanup', { body: {} });
  expect(error).not.toBeNull();
});

it('a Page keeps the photos of its scans when the person who took them deletes their account', async () => {
  // Ama has to be on the team before she can run a scan for this Page.
  await joinTeam(backend, otherPage, ama, 'EDITOR');
  await query('update scanner_credit_wallets set balance = 1 where page_id = $1', [otherPage]);
  const [own, pages] = [await photo(ama), await photo(ama)];
  await save(await begin({ photos: [own] }));
  await save(await begin({ photos: [pages], pageId: otherPage }));
  await query('select private.erase_account($1)', [ama.id]);
  // Ages the files well past any wait for new uploads, so what decides is whether a scan still
  // holds them.
  await query(`update storage.objects set created_at = now() - interval '8 days'`);
  const doomed = await query<{ name: string }>(
    `select name from list_unused_photos() union select list_unused_scanner_photos()`,
  );
  const names = doomed.map(({ name }) => name);
  // Looks for the two names rather than comparing the whole list, which may hold other files.
  // Ama's own photo goes with her account; the Page's scan still needs the other.
  expect([names.includes(own), names.includes(pages)]).toEqual([true, false]);
});

describe('sharing by code', () => {
  interface Share {
    id: string;
    code: string;
  }
  // Shares one of Ama's scans and returns the code with its id. The kind has to match the scan,
  // because it tells where the id is looked up.
  const share = async (
    scan: string,
    kind = 'PRODUCT_AUTHENTICITY',
    photos = true,
    consent = true,
  ) =>
    (
      await act<Share>(backend, ama, 'select * from create_scan_share($1, $2, $3, 7, $4)', [
        kind,
        scan,
        photos,
        consent,
      ])
    )[0]!;
  // Opens a code in the name of a Page. A refusal arrives as a status in the result and not as an
  // error, so tests compare the status.
  const consult = async (code: string, by = other, forPage = otherPage) =>
    (
      await act<{ result: Record<string, unknown> }>(
        backend,
        by,
        'select consult_scan_share($1, $2) as result',
        [code, forPage],
      )
    )[0]!.result;

  it('opens the result to a Page that has the code, until its owner says no', async () => {
    const scan = await save(await begin());
    const { id, code } = await share(scan);
    // Ten characters without I, L, O, 0 and 1, which are easily mixed up when a code is read out
    // or typed.
    expect(code).toMatch(/^[A-HJKMNP-Z2-9]{10}$/);
    // A scan has one share at a time. The end of this test shares it again, which works once the
    // first is revoked.
    await expect(share(scan)).rejects.toThrow('ERR-SHARE-005');

    // The code is right, but the person asking doesn't act for that Page.
    expect(await consult(code, other, page)).toEqual({ status: 'FORBIDDEN' });
    // An unknown code gets the same answer as one that is switched off, revoked or expired, so the
    // status doesn't tell whether a code exists.
    expect(await consult('AAAAAAAAAA')).toEqual({ status: 'UNAVAILABLE' });
    expect(await consult(code)).toMatchObject({
      status: 'OK',
      kind: 'PRODUCT_AUTHENTICITY',
      shareId: id,
      decision: 'AUTHENTIC',
      report: { checks: [] },
      photosIncluded: true,
      aiChatAllowed: false,
    });
    const photos = await other.client.functions.invoke('scan-share-photos', {
      body: { code, pageId: otherPage },
    });
    expect(photos.data.urls).toHaveLength(1);
    expect((await fetch(photos.data.urls[0])).status).toBe(200);
    // One view, although a consultation for the wrong Page came before it and the photos were
    // fetched after it.
    expect(
      await act(backend, ama, 'select page_name, total_count from list_scan_share_views($1)', [id]),
    ).toEqual([{ page_name: 'Maison Test', total_count: 1 }]);
    expect(await act(backend, other, 'select * from list_scan_share_views($1)', [id])).toEqual([]);
    expect(await act(backend, other, 'select * from scanner_share_codes')).toEqual([]);

    // Every statement passed here takes the share's id as its one parameter.
    const change = (sql: string, by = ama) => act(backend, by, sql, [id]);
    await expect(change('select set_scan_share_enabled($1, false)', other)).rejects.toThrow(
      'ERR-SHARE-002',
    );
    await change('select set_scan_share_enabled($1, false)');
    expect(await consult(code)).toEqual({ status: 'UNAVAILABLE' });
    await change('select set_scan_share_enabled($1, true)');
    await change('select set_scan_share_ai_chat($1, true)');
    expect(await consult(code)).toMatchObject({ status: 'OK', aiChatAllowed: true });
    await change('select revoke_scan_share($1)');
    expect(await consult(code)).toEqual({ status: 'UNAVAILABLE' });
    // Unlike switching off, revoking is final: the share can't be found for a second try.
    await expect(change('select revoke_scan_share($1)')).rejects.toThrow('ERR-SHARE-002');
    // The Page keeps the entry in its history, but the code is blanked.
    expect(
      await act(backend, other, 'select code, available from list_page_scan_share_history($1)', [
        otherPage,
      ]),
    ).toEqual([{ code: null, available: false }]);
    await share(scan);
  });

  it('opens neither the result nor its photos once its time is over', async () => {
    const { id, code } = await share(await save(await begin()));
    // Asks for the result and the photos in one statement, so both are judged at the same moment.
    // array_length gives null, not 0, when there are no photos.
    const open = () =>
      act(
        backend,
        other,
        `select consult_scan_share($1, $2) ->> 'status' as status,
           array_length(open_scan_share_photos($1, $2), 1) as photos`,
        [code, otherPage],
      );
    expect(await open()).toEqual([{ status: 'OK', photos: 1 }]);
    // Expiring at this very moment already counts as over.
    await query('update scanner_share_codes set expires_at = now() where id = $1', [id]);
    expect(await open()).toEqual([{ status: 'UNAVAILABLE', photos: null }]);
  });

  it('is changed by those of a Page’s team who act for it, not by those who only read', async () => {
    await query('update scanner_credit_wallets set balance = 5 where page_id = $1', [page]);
    const { id } = await share(await save(await begin({ pageId: page })));
    const reader = await makePerson(backend);
    await joinTeam(backend, page, reader, 'VIEWER');
    const allowChat = (by: Person) =>
      act(backend, by, 'select set_scan_share_ai_chat($1, true)', [id]);
    // A VIEWER of the Page gets the same error as somebody who has no such share.
    await expect(allowChat(reader)).rejects.toThrow('ERR-SHARE-002');
    await allowChat(ama);

    // A suspended Page takes back what it shared, and opens nothing.
    await query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [page]);
    // Switching off must still work for a suspended Page, while switching on and allowing the chat
    // are refused.
    await act(backend, ama, 'select set_scan_share_enabled($1, false)', [id]);
    await expect(
      act(backend, ama, 'select set_scan_share_enabled($1, true)', [id]),
    ).rejects.toThrow('permission denied');
    await expect(allowChat(ama)).rejects.toThrow('permission denied');
  });

  it('keeps photos back that were not shared, and stops whoever guesses codes', async () => {
    // undefined takes the default kind, which leaves room to pass false for the photos.
    const { code } = await share(await save(await begin()), undefined, false);
    const body = { code, pageId: otherPage };
    const photos = await other.client.functions.invoke('scan-share-photos', { body });
    expect(photos.data.urls).toEqual([]);
    for (let i = 0; i < 9; i++) await consult('AAAAAAAAAA');
    // The code is the right one. After nine wrong guesses even that is held back, so a lucky guess
    // tells nothing.
    expect(await consult(code)).toEqual({ status: 'RATE_LIMITED' });
  });

  it('wants consent for a skin analysis, and a result', async () => {
    const run = await begin({ action: 'SKIN_ANALYSIS' });
    const analysis = { zone: 'FACE', decision: 'ANALYZED', confidence: 0.9, report: {} };
    const [row] = await query<{ id: string }>('select save_skin_analysis($1, $2, true) as id', [
      run,
      analysis,
    ]);
    await expect(share(row!.id, 'SKIN_ANALYSIS', true, false)).rejects.toThrow('ERR-SHARE-001');
    // The id is that of a skin analysis, but the kind defaults to PRODUCT_AUTHENTICITY, where no
    // such scan is found.
    await expect(share(row!.id)).rejects.toThrow('ERR-SHARE-002');
    // An analysis that came to no result can't be shared, even with consent. Setting it back below
    // shows that the decision alone stood in the way.
    await query(`update skin_analyses set decision = 'INSUFFICIENT'`);
    await expect(share(row!.id, 'SKIN_ANALYSIS')).rejects.toThrow('ERR-SHARE-003');
    await query(`update skin_analyses set decision = 'ANALYZED'`);
    const { code } = await share(row!.id, 'SKIN_ANALYSIS');
    expect(await consult(code)).toMatchObject({ kind: 'SKIN_ANALYSIS', zone: 'FACE' });
  });
});

it('counts who else scanned a serial number, once each and never the person themselves', async () => {
  await query('update scanner_credit_wallets set balance = 5 where page_id = $1', [page]);
  // Together with the Page's row this makes four scans of one serial: two by the other person, one
  // by Ama and one by her Page.
  const scanned = [other.id, other.id, ama.id].map((account) => [account, null]);
  for (const [account, shop] of [...scanned, [null, page]]) {
    await query(
      `insert into product_authenticity_scans
         (account_id, page_id, storage_path, decision, confidence, verification_tier, quality, serial_key)
       values ($1, $2, 'x', 'AUTHENTIC', 1, 'N1', 'GO', 'eclat:SN123456')`,
      [account, shop],
    );
  }
  for (const pageId of [undefined, page]) {
    // The first run is still open when the second begins. They don't get in each other's way,
    // because one is Ama's and the other her Page's.
    const run = await begin({ pageId });
    const found = await query<{ count: number }>(
      `select count::int from find_reused_serial($1, 'eclat:SN123456')`,
      [run],
    );
    // The other person counts once despite two scans. Ama and her Page count as the same party, so
    // neither is held against the other.
    expect(found).toEqual([{ count: 1 }]);
  }
});

it('finds the products that shops sell under a scanned name', async () => {
  await query(
    `insert into products (page_id, name, brand) values
       ($1, 'Crème hydratante karité', 'Éclat Doré'), ($1, 'Savon noir', null)`,
    [page],
  );
  // The helper takes the brand first, but the function wants the name first.
  const match = (brand: string | null, name: string) =>
    query('select page_name from match_scanned_product($1, $2)', [name, brand]);
  // Accents and capitals make no difference, neither in the brand nor in the name.
  expect(await match('Eclat Dore', 'Creme Hydratante Karite')).toHaveLength(1);
  expect(await match('Autre Marque', 'Crème hydratante karité')).toEqual([]);
  expect(await match(null, 'Savon noir')).toHaveLength(1);
  // A matching brand isn't enough when the name is another product's.
  expect(await match('Éclat Doré', 'Vernis')).toEqual([]);
});

it('takes no other strength or size for the scanned product, and names paying shops first', async () => {
  const paying = await makePage(backend, other, { name: 'Premium', tier: 'PRO' });
  // Twelve equal products, all on the one free Page, enough to crowd out the paying shop if
  // nothing limited them.
  await query(
    `insert into products (page_id, name, brand)
     select $1, 'Lait solaire SPF 30', 'Éclat' from generate_series(1, 12)`,
    [page],
  );
  await query(
    `insert into products (page_id, name, brand) values ($1, 'Lait solaire SPF 50', 'Éclat')`,
    [paying],
  );
  const match = async (name: string) =>
    (
      await query('select page_name, is_same from match_scanned_product($1, $2)', [name, 'ECLAT'])
    )[0];
  // Nobody sells SPF 20, so the nearest products are offered and marked as not the same. Among
  // those the paying shop comes first.
  expect(await match('Lait solaire SPF 20')).toEqual({ page_name: 'Premium', is_same: false });
  expect(await match('lait solaire spf 50')).toEqual({ page_name: 'Premium', is_same: true });
  // Of twelve free shops that sell the very product, one is enough to know it by.
  const found = await query('select page_name, is_same from match_scanned_product($1, $2)', [
    'Lait solaire SPF 30',
    'ECLAT',
  ]);
  // The very product goes before a paying shop's similar one. Premium in second place shows that
  // the other eleven equal rows don't fill the list.
  expect(found.slice(0, 2)).toEqual([
    { page_name: 'Maison Test', is_same: true },
    { page_name: 'Premium', is_same: false },
  ]);
});

it('keeps what lookups teach of brands, and counts where they got stuck', async () => {
  // Records one lookup for the same brand each time: the domains it found, where it found them,
  // and what stopped it, or null if nothing did.
  const look = (domains: string[], source: string | null, gap: string | null) =>
    query(`select record_brand_lookup('eclat', $1, 'Éclat', $2, $3, 'Crème')`, [
      domains,
      source,
      gap,
    ]);
  await look([], null, 'BRAND_NOT_FOUND');
  await query(`update scanner_gaps set status = 'RESOLVED'`);
  // The same gap turning up again opens the resolved entry once more and adds to its count, with
  // no second row.
  await look([], null, 'BRAND_NOT_FOUND');
  expect(await query('select status from scanner_gaps')).toEqual([{ status: 'OPEN' }]);
  await look(['eclat.com', 'eclat.fr'], 'WIKIDATA', 'SITE_UNREADABLE');
  // A later lookup with another domain doesn't replace what is known: the first domains and their
  // source stay, and just use_count goes from 1 to 2.
  await look(['other.com'], 'WEB_SEARCH', null);
  expect(await query('select domain, extra_domains, source, use_count from brand_sites')).toEqual([
    { domain: 'eclat.com', extra_domains: ['eclat.fr'], source: 'WIKIDATA', use_count: 2 },
  ]);
  // The gap met twice has 2 occurrences. The unreadable site is filed under the first of its two
  // domains, and the lookup without a gap adds no row.
  expect(await query('select kind, occurrences, domain from scanner_gaps order by kind')).toEqual([
    { kind: 'BRAND_NOT_FOUND', occurrences: 2, domain: null },
    { kind: 'SITE_UNREADABLE', occurrences: 1, domain: 'eclat.com' },
  ]);
});
