/*
 * Runs whole product lookups against a test backend: photos are uploaded as a person, the function
 * is invoked with that person's client, and the stored scan, the wallet and other tables are read
 * back. The products and what is seen on them come from the demo's list, which some tests change
 * for the time of one lookup. The backend is shared by all tests here, while each test gets a new
 * person with five credits. A balance of 4 therefore means that one lookup was paid, and 5 that
 * none was.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { DEMO_SCANS, type DemoScan } from '../../../local/functions/scanner/products.ts';
import type { VerificationReport } from '../../../src/features/scanner/report.ts';
import type { ProductLookupRequest } from '../../../src/features/scanner/requests.ts';
import { makePage, makePerson, type Person } from '../../../tests/person.ts';
import { uploadScanPhoto } from '../../../tests/photos.ts';
import { testBackend } from '../../../tests/test-backend.ts';

const backend = await testBackend();
/**
 * The helpers read this variable when they are called, so a test that assigns another person goes
 * on as that person.
 */
let person: Person;

beforeAll(async () => {
  // Also hides errors that are logged here while a test is being debugged.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(() => vi.restoreAllMocks());
beforeEach(async () => {
  person = await makePerson(backend);
  await backend.db.query('update scanner_credit_wallets set balance = 5 where account_id = $1', [
    person.id,
  ]);
});
// Without this, an AI_STAND_IN set by one test would still hold in those after it.
afterEach(() => vi.unstubAllEnvs());

const upload = (photo: string) => uploadScanPhoto(person, photo, 'product_authenticity');

/**
 * Gives the scan's id, or the error's message when the function refuses, so that a test can
 * compare either as a string. What is in more comes last and wins: tests that bring their own
 * storagePaths pass no photos.
 */
async function lookUp(photos: string[], more: Partial<ProductLookupRequest> = {}) {
  const body: ProductLookupRequest = {
    contentHash: 'a'.repeat(64),
    storagePaths: await Promise.all(photos.map(upload)),
    pageId: null,
    declaredBrandContext: 'INTERNATIONAL',
    detectedGtin: null,
    qrUrl: null,
    quality: 'GO',
    scanPassId: null,
    ...more,
  };
  const { data, error } = await person.client.functions.invoke('product-lookup', { body });
  return error ? (await error.context.json()).error.message : data.scanId;
}

interface Scan {
  decision: string;
  confidence: number;
  verification_tier: string;
  verification_report: VerificationReport;
}
async function scanOf(photos: string[], more?: Partial<ProductLookupRequest>): Promise<Scan> {
  // If the lookup failed, its message is sought here as an id; no row has it, so single() gives an
  // error and the test stops at the throw below.
  const { data, error } = await person.client
    .from('product_authenticity_scans')
    .select('decision, confidence, verification_tier, verification_report')
    .eq('id', await lookUp(photos, more))
    .single();
  if (error) throw error;
  return data;
}
async function balance() {
  // No account is named: single() needs the person to see exactly one wallet.
  const { data } = await person.client.from('scanner_credit_wallets').select('balance').single();
  return data?.balance;
}
const statusOf = (scan: Scan, source: string) =>
  scan.verification_report.checks.find((check) => check.source === source)?.status;

it('gives the same result again, unpaid, to an app that lost the answer', async () => {
  // Uploaded once and sent three times: the same paths with the same quality give the first scan
  // again, and another quality gives a new one.
  const storagePaths = [await upload('serum')];
  const first = await lookUp([], { storagePaths });
  expect(await lookUp([], { storagePaths })).toBe(first);
  expect(await balance()).toBe(4);
  expect(await lookUp([], { storagePaths, quality: 'GO_PLUS' })).not.toBe(first);
});

it('finds a genuine product so, and knows it again on its brand’s own site', async () => {
  const scan = await scanOf(['serum', 'serum']);
  expect(scan).toMatchObject({ decision: 'AUTHENTIC', confidence: 0.88, verification_tier: 'N1' });
  expect(scan.verification_report.analysis?.photoCoverage).toEqual({ sent: 2, described: 2 });
  expect(
    ['INCI_OFFICIAL_MATCH', 'OFFICIAL_REFERENCE'].map((check) => statusOf(scan, check)),
  ).toEqual(['PASS', 'PASS']);
  expect(await balance()).toBe(4);
  // The query has no filter, so the table must hold this one row alone. A lookup placed before
  // this test that stores another brand's site would make it fail.
  const { rows } = await backend.db.query('select domain, source from brand_sites');
  expect(rows).toEqual([{ domain: 'ndolobeaute.example', source: 'WIKIDATA' }]);
});

it.each([
  ['lait', 'COUNTERFEIT', 'FAIL'],
  ['solaire', 'SUSPICIOUS', 'FAIL'],
  ['karite', 'INSUFFICIENT', 'NOT_APPLICABLE'],
  ['aloe', 'AUTHENTIC', 'NOT_APPLICABLE'],
])('judges %s: %s', async (photo, decision, official) => {
  // The official page doesn't decide alone: lait and solaire both fail that check but are judged
  // differently, and so are karite and aloe, which have no such page to compare.
  const scan = await scanOf([photo]);
  expect(scan).toMatchObject({ decision, verification_tier: 'N1' });
  expect(statusOf(scan, 'OFFICIAL_REFERENCE')).toBe(official);
});

/** The demo's product with something else on its packaging. */
async function scanChanged(
  photo: string,
  seen: Partial<DemoScan['seen']>,
  more?: Partial<ProductLookupRequest>,
) {
  const product = DEMO_SCANS.find((scan) => scan.photo === photo)!;
  const before = product.seen;
  // The shared entry itself is changed, so lookups of this photo must not run at the same time.
  // The merge is shallow: a given "more" replaces the former one whole.
  product.seen = { ...before, ...seen };
  try {
    // The await is needed: without it, finally would put the old values back before the lookup had
    // read the changed ones.
    return await scanOf([photo], more);
  } finally {
    product.seen = before;
  }
}
/**
 * Reckoned from today, since a fixed year would one day turn ONE_DATE into EXPIRED.
 */
const nextYear = new Date().getUTCFullYear() + 1;
const allergens: DemoScan['seen']['redFlags'] = [
  ['CRITICAL', 'Allergènes non nommés', '', 'Dos'],
  ['HIGH', 'Allergènes non nommés', '', 'Dos'],
];
/**
 * Six characters are just enough for a serial key, so it isn't for its length that this number is
 * left out below.
 */
const batch = { lotNumber: 'NB2406', serialCodeValue: 'NB2406' };

// Each row holds a title, the arguments of scanChanged, and the decision with one check's ending.
// An importer's sticker alone leaves the product AUTHENTIC; together with a HIGH detail it makes
// the result INSUFFICIENT.
it.each<[string, Parameters<typeof scanChanged>, string]>([
  [
    'a date in letters',
    ['serum', { more: { expirationDate: `EXP 12 JAN ${nextYear}` } }],
    'AUTHENTIC DATE_COHERENCE.ONE_DATE',
  ],
  [
    'an old date',
    ['serum', { more: { expirationDate: '12 JAN 2024' } }],
    'INSUFFICIENT DATE_COHERENCE.EXPIRED',
  ],
  ['unnamed allergens', ['aloe', { redFlags: allergens }], 'AUTHENTIC VISUAL_INSPECTION.DETAILS'],
  [
    'a batch in its QR code',
    ['serum', {}, { detectedGtin: '20260145' }],
    'AUTHENTIC GTIN_CHECKSUM.PASS',
  ],
  [
    'a misread barcode',
    ['serum', { gtin: '6170001234018' }],
    'AUTHENTIC GTIN_CHECKSUM.INCONCLUSIVE',
  ],
  [
    'an importer’s sticker on it',
    ['serum', {}, { detectedGtin: '4005808123452' }],
    'AUTHENTIC GTIN_CHECKSUM.SEVERAL',
  ],
  [
    'an importer’s sticker on it, and a detail',
    [
      'serum',
      { redFlags: [['HIGH', 'Étiquette ajoutée', '', 'Dos']] },
      { detectedGtin: '4005808123452' },
    ],
    'INSUFFICIENT GTIN_CHECKSUM.SEVERAL',
  ],
  [
    'two barcodes on one photo',
    ['serum', { gtin: '4005808123452 ; 6170001234019' }],
    'AUTHENTIC GTIN_CHECKSUM.SEVERAL',
  ],
  [
    'a barcode that the database knows under an importer’s',
    ['serum', {}, { detectedGtin: '4005808123452' }],
    'AUTHENTIC OPEN_BEAUTY_FACTS.PASS',
  ],
  [
    'another product’s sticker on it',
    ['serum', { gtin: '6170001234019 ; 6170001234026' }],
    'SUSPICIOUS OPEN_BEAUTY_FACTS.OTHER_NAME',
  ],
  [
    'a shop’s label on it',
    ['serum', {}, { detectedGtin: '2000000000015' }],
    'AUTHENTIC GTIN_CHECKSUM.PASS',
  ],
  ['its batch twice', ['serum', { more: batch }], 'AUTHENTIC SERIAL_CODE_REUSE.NOT_APPLICABLE'],
  [
    'its brand’s open link',
    ['serum', {}, { qrUrl: 'http://ndolobeaute.example/p' }],
    'AUTHENTIC QR_DOMAIN.BRAND_SITE',
  ],
  [
    'a stranger’s link',
    ['serum', {}, { qrUrl: 'https://ailleurs.com/p' }],
    'AUTHENTIC QR_DOMAIN.UNKNOWN_SITE',
  ],
  [
    'another product’s barcode',
    ['aloe', { gtin: '6170001234026' }],
    'AUTHENTIC OPEN_BEAUTY_FACTS.OTHER_NAME',
  ],
  [
    'another brand’s barcode',
    ['serum', { brand: 'Autre Marque' }],
    'AUTHENTIC OPEN_BEAUTY_FACTS.OTHER_NAME',
  ],
  [
    'no legible name',
    ['karite', { more: { productName: '' } }],
    'INSUFFICIENT CATALOG_MATCH.NO_NAME',
  ],
])('says of a product with %s what it knows', async (_, changed, expected) => {
  const { decision, confidence, verification_report } = await scanChanged(...changed);
  // The decision is put before each ending, so that one comparison proves both:
  // "authenticity.checks.GTIN_CHECKSUM.PASS" becomes "AUTHENTIC GTIN_CHECKSUM.PASS".
  const details = verification_report.checks.map(
    ({ detail }) => `${decision} ${detail.slice('authenticity.checks.'.length)}`,
  );
  expect(details).toContain(expected);
  // Nothing makes a product of an unknown brand surer.
  if (changed[0] === 'aloe') expect(confidence).toBeLessThanOrEqual(0.6);
});

it('tells whether shops sell a product, or one of nearly its name', async () => {
  const seller = await makePerson(backend);
  const shop = await makePage(backend, seller, { name: 'Chez Awa' });
  // Gives what follows the source in the detail:
  // "authenticity.checks.CATALOG_MATCH.PASS.UNVERIFIED_PAGE" becomes PASS and UNVERIFIED_PAGE. The
  // photo is uploaded anew at each call. The five calls below are as many as the person has
  // credits, so a further one may need a higher balance.
  const catalog = async (seen: Partial<DemoScan['seen']> = {}) => {
    const { checks } = (await scanChanged('karite', seen)).verification_report;
    return checks
      .find(({ source }) => source === 'CATALOG_MATCH')
      ?.detail.split('.')
      .slice(3);
  };
  expect(await catalog()).toEqual(['NOT_APPLICABLE']);
  await backend.db.query(
    `insert into products (page_id, name) values ($1, 'Beurre de karité brut')`,
    [shop],
  );
  expect(await catalog()).toEqual(['SIMILAR']);
  // In its own brand's shop, or under its brand.
  await backend.db.query(`update pages set name = 'La Case Karité' where id = $1`, [shop]);
  expect(await catalog()).toEqual(['PASS', 'UNVERIFIED_PAGE']);
  await backend.db.query(`update products set brand = 'Autre Marque'`);
  // A brand written on the product outweighs the shop's name, which still is that of the scanned
  // brand.
  expect(await catalog()).toEqual(['NOT_APPLICABLE']);
  await backend.db.query(`update products set brand = 'La Case Karité'`);
  expect(await catalog()).toEqual(['PASS', 'UNVERIFIED_PAGE']);
});

it('suggests the very product apart from others of nearly its name', async () => {
  const shop = await makePage(backend, await makePerson(backend), { tier: 'PRO' });
  await backend.db.query(
    `insert into products (page_id, name, brand) values
       ($1, 'Gel d’aloe vera du jardin', 'Perle de l’Ogooué'),
       ($1, 'Gel d’aloe vera du jardin SPF 50', 'Perle de l’Ogooué')`,
    [shop],
  );
  const id = await lookUp(['aloe']);
  // True sorts after false, so the descending order puts the very product first, as the comparison
  // below requires.
  const { data } = await person.client
    .from('product_authenticity_scan_matches')
    .select('is_same, products(name)')
    .eq('scan_id', id)
    .order('is_same', { ascending: false });
  expect(data).toEqual([
    { is_same: true, products: { name: 'Gel d’aloe vera du jardin' } },
    { is_same: false, products: { name: 'Gel d’aloe vera du jardin SPF 50' } },
  ]);
});

it('says where a product differs from its official page', async () => {
  const { physicalCheckAdvice } = (await scanOf(['solaire'])).verification_report;
  // The order counts: 75 ml has to be named before 50 ml, and in the first piece of advice.
  expect(physicalCheckAdvice?.[0]).toMatch(/^Page officielle : .*« 75 ml ».*« 50 ml »/);
});

it('doubts a product whose barcode is another’s', async () => {
  const scan = await scanOf(['serum'], {
    detectedGtin: '6170001234026',
    qrUrl: 'http://bit.ly/x',
  });
  expect(scan.decision).toBe('SUSPICIOUS');
  // A shortener fails whatever lies behind it, whereas a stranger's plain link only ends in
  // UNKNOWN_SITE.
  expect(statusOf(scan, 'QR_DOMAIN')).toBe('FAIL');
  expect(scan.verification_report.inconsistencies).toContain(
    'authenticity.inconsistencies.gtinMismatch',
  );
});

it('charges nothing for photos that show nothing', async () => {
  expect(await scanOf(['vernis'])).toMatchObject({
    decision: 'INSUFFICIENT',
    verification_tier: 'N0',
    verification_report: { creditsCharged: false },
  });
  // The report's word is checked against the wallet itself.
  expect(await balance()).toBe(5);
});

it.each([
  ['refused', 'ERR-SCANNER-052'],
  ['malformed', 'ERR-SCANNER-050'],
  ['down', 'ERR-SCANNER-050'],
])('charges nothing when the AI is %s', async (how, code) => {
  vi.stubEnv('AI_STAND_IN', how);
  expect(await lookUp(['serum'])).toContain(code);
  // Tells that nothing is missing in the end, not whether a credit was taken and given back.
  expect(await balance()).toBe(5);
});

it('refuses another’s photos', async () => {
  const path = await upload('serum');
  // The photo belongs to the first person; from here on the lookup is made by the second.
  person = await makePerson(backend);
  expect(await lookUp([], { storagePaths: [path] })).toContain('permission denied');
});
