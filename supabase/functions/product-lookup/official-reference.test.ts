/*
 * Runs the lookup of official pages against a test database, with a web and an AI made of plain
 * objects. Tests fill `pages` and `answers`, call `lookUp`, and compare the outcome, whether
 * domains came back and which gap was written down. These objects and the database are shared
 * within the module, so the tests have to run one after another, with a reset before each.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { clientOf } from '../../../tests/backend.ts';
import { testBackend } from '../../../tests/test-backend.ts';
import { AiFailure, type AiModels, NO_USAGE } from '../_shared/ai/model.ts';
import { guardedWeb } from '../_shared/web.ts';
import { lookUpOfficialReference, type Subject } from './official-reference.ts';

const backend = await testBackend();
/** The web and the AI of a test: addresses to pages, names of schemas to answers. */
let pages: Record<string, string>;
/**
 * A schema name with no entry here makes the AI fail, which is different from an entry that says
 * nothing was found.
 */
let answers: Record<string, unknown>;

// Without retries a deliberate AI failure isn't asked for again. The console is silenced because
// the lookup logs an error when it can't write its result down.
beforeAll(async () => {
  await backend.db.query('update ai_agents set max_retries = 0');
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(() => vi.restoreAllMocks());
// The lookup writes to both tables itself. A domain left by one test would be taken as known in
// the next, and the search under test would be skipped.
beforeEach(async () => {
  await backend.db.query('delete from brand_sites');
  await backend.db.query('delete from scanner_gaps');
  pages = {};
  answers = { brand_official_site_search: { found: false }, official_product_page_search: {} };
});

const openai: AiModels = {
  async ask({ answer }) {
    // Throws the very error class that the lookup turns into an outcome; another kind would be
    // thrown on to the test.
    if (!(answer.name in answers)) throw new AiFailure('unavailable', answer.name);
    return { text: JSON.stringify(answers[answer.name]), usage: NO_USAGE };
  },
  costUsd: () => 0,
};
/**
 * Nothing leaves the process: host names resolve to one fixed address, and an address missing from
 * `pages` answers 404.
 */
const web = guardedWeb({
  resolve: async () => ['93.184.216.34'],
  fetch: async (url) => new Response(pages[url], { status: url in pages ? 200 : 404 }),
});

/**
 * Gives the outcome, whether there are domains, and the kind of the first gap or null. The
 * defaults describe a readable product; `more` replaces single fields.
 */
async function lookUp(more: Partial<Subject> = {}) {
  const lookup = await lookUpOfficialReference(
    {
      service: clientOf(backend, backend.serviceKey),
      env: { url: '', anonKey: '', serviceKeys: [], ai: { openai }, web },
    },
    {
      brand: 'Éclat Doré',
      productName: 'Crème Hydra',
      barcodeName: null,
      packagingText: 'Éclat Doré Crème Hydra 50 ml',
      website: null,
      qrUrl: null,
      photos: [],
      quality: 'GO',
      deadline: Date.now() + 10_000,
      ...more,
    },
  );
  const gaps = await backend.db.query<{ kind: string }>('select kind from scanner_gaps');
  return [lookup.outcome, lookup.domains.length > 0, gaps.rows[0]?.kind ?? null];
}

const PAGE = 'https://eclatdore.com/creme-hydra';
/**
 * Lays the full path: robots file, index, product sitemap, page. The sitemap also lists a page on
 * a host whose name merely ends alike, which must be passed over. Twenty repeats of a 16-character
 * sentence give 320 characters, above the minimum of 150.
 */
const putShopOnline = () => {
  const products = 'https://eclatdore.com/products.xml';
  pages = {
    'https://eclatdore.com/robots.txt': 'Sitemap: https://eclatdore.com/index.xml',
    'https://eclatdore.com/index.xml': `<sitemapindex><loc>${products}</loc></sitemapindex>`,
    [products]: `<loc>https://evil-eclatdore.com/creme-hydra</loc><loc>${PAGE}</loc>`,
    [PAGE]: `<h1>Crème Hydra</h1>${'<p>Une crème douce.</p>'.repeat(20)}`,
  };
  answers.product_official_reference_check = {
    sources: [{ url: PAGE, isOfficial: true, reason: '' }],
    divergences: [],
    variantOrOldPackagingPossible: false,
    summary: '',
  };
};

// Wikidata answers 404 here, so the search by the model has to step in. The stored source shows
// that it did.
it('finds the product through a web search, robots file and sitemaps', async () => {
  putShopOnline();
  answers.brand_official_site_search = { found: true, domain: 'eclatdore.com' };
  expect(await lookUp()).toEqual(['FOUND', true, null]);
  const { rows } = await backend.db.query('select domain, source from brand_sites');
  expect(rows).toEqual([{ domain: 'eclatdore.com', source: 'WEB_SEARCH' }]);
});

it('takes a site whose name differs only when its home page names the brand', async () => {
  answers.brand_official_site_search = { found: true, domain: 'labomartin.com' };
  expect(await lookUp()).toEqual(['NO_DOMAIN', false, 'BRAND_NOT_FOUND']);
  pages['https://labomartin.com/'] = '<h1>Éclat Doré, nos soins</h1>';
  // The site is now accepted but has no sitemap, hence the new outcome. The gap is left out of the
  // comparison because the first call's row may still be there.
  expect((await lookUp()).slice(0, 2)).toEqual(['SITE_UNREACHABLE', true]);
});

it('compares with the printed site for want of another, and vouches for nothing', async () => {
  putShopOnline();
  // The page is compared, yet no domain is returned and the brand still counts as not found.
  expect(await lookUp({ website: 'www.eclatdore.com' })).toEqual([
    'FOUND',
    false,
    'BRAND_NOT_FOUND',
  ]);
  expect((await lookUp({ website: 'www.ailleurs.com' }))[0]).toBe('NO_DOMAIN');
});

it.each<[string, () => void, Partial<Subject>, string | null]>([
  ['NO_PACKAGING_TEXT', () => {}, { packagingText: '50 ml' }, null],
  ['NO_DOMAIN', () => {}, { brand: null }, null],
  ['NO_PRODUCT_PAGE', () => {}, { productName: 'Huile Soleil' }, 'PRODUCT_PAGE_NOT_FOUND'],
  [
    'PAGE_UNREADABLE',
    () => {
      // A script alone leaves no readable text, so the page falls short of the minimum length.
      pages[PAGE] = '<script>start()</script>';
    },
    {},
    'SITE_UNREADABLE',
  ],
  [
    'NOT_THIS_PRODUCT',
    () => {
      // Copies the answer with no sources, so the comparison ends without a page for this product.
      const none = { ...(answers.product_official_reference_check as object), sources: [] };
      answers.product_official_reference_check = none;
    },
    {},
    'PRODUCT_PAGE_NOT_FOUND',
  ],
  [
    'AI_UNAVAILABLE',
    () => {
      delete answers.product_official_reference_check;
    },
    {},
    null,
  ],
  ['TIME_BUDGET', () => {}, { deadline: 0 }, null],
])('ends with %s', async (outcome, change, subject, gap) => {
  // The shop and the known domain come first, and `change` then breaks one thing. Run earlier, its
  // changes would be overwritten.
  putShopOnline();
  await backend.db.query(
    `insert into brand_sites (brand_key, brand_label, domain, source)
     values ('eclatdore', 'Éclat Doré', 'eclatdore.com', 'ADMIN')`,
  );
  change();
  const [end, , foundGap] = await lookUp(subject);
  expect([end, foundGap]).toEqual([outcome, gap]);
});
