/*
 * Checks the search for product pages with small inputs and no network. Names become search terms,
 * terms rank addresses, and names are compared with each other. Further tests cover sitemap
 * reading, the language order, the filter on a model's proposals and the summary of a search. Most
 * addresses are built on one example site, so a case shows only its path.
 */
import { describe, expect, it } from 'vitest';
import {
  extractRobotsSitemaps,
  extractSitemapLocs,
  frenchFirst,
  isLikeName,
  isProductPagePath,
  parseOfficialPageSearchOutput,
  productSearchTerms,
  rankProductUrls,
  summarizeDiscovery,
  trustedBarcodeProductName,
} from './product-pages';

const site = (path: string) => `https://e.com/${path}`;
const rank = (name: string, paths: string[], limit = 5) =>
  rankProductUrls(paths.map(site), productSearchTerms(name, 'Éclat'), limit).map((url) =>
    url.slice(site('').length),
  );

it('draws search terms from a product’s name', () => {
  // "Crème" and "baume" belong to the same family and give a single 0. The 200 goes as a number of
  // three digits, while 50 stays.
  expect(productSearchTerms('Éclat Crème Hydra SPF 50 pour la peau 200 ml baume', 'Éclat')).toEqual(
    {
      distinctive: ['hydra', 'spf', '50'],
      families: [0],
      brand: ['eclat'],
    },
  );
});

describe('ranking addresses', () => {
  it('wants the telling word and the kind of product, in any language', () => {
    const paths = ['creme-hydra', 'huile-hydra', 'creme-nuit', 'hydra-balm', 'gamme'];
    // Both terms are needed, so "huile-hydra" and "creme-nuit" fail. The two left score the same,
    // and the shorter address comes first.
    expect(rank('Crème Hydra', paths)).toEqual(['hydra-balm', 'creme-hydra']);
    // With a single term, one match is enough.
    expect(rank('Hydra', paths)).toHaveLength(3);
  });

  it('prefers short addresses to those with words of their own, and leaves out lists', () => {
    const paths = [
      'creme-hydra-nuit-riche-lot-cadeau',
      'creme-hydra',
      'blog/creme-hydra',
      'x',
      'y',
    ];
    // Four words of its own divide the long address's score by 1.24, which leaves it about 81% of
    // the best and above the 70% limit.
    expect(rank('Crème Hydra', paths)).toEqual([
      'creme-hydra',
      'creme-hydra-nuit-riche-lot-cadeau',
    ]);
    expect(rank('Crème Hydra', paths, 1)).toEqual(['creme-hydra']);
  });

  it('finds nothing without terms or without their trace', () => {
    expect(rank('Éclat pour la peau 200', ['creme'])).toEqual([]);
    // The broken percent escape can't be decoded; its path is then read raw instead of throwing.
    expect(rank('Hydra', ['creme', '%E0%A4%A'])).toEqual([]);
  });
});

// A name must add something, share a distinctive word and hold plain characters only. The one with
// 55 letters x has 61 characters, one too many.
it.each([
  ['Crème Hydra', ' Hydra  Intense ', 'Hydra Intense'],
  ['Crème Hydra', 'crème hydra', null],
  ['Crème Hydra', 'Savon Karité', null],
  ['Crème Hydra', `Hydra ${'x'.repeat(55)}`, null],
  ['Crème Hydra', 'Hydra <b>', null],
  [null, 'Hydra', null],
])('reads %s; the barcode says %s; trusts %s', (packaging, barcode, name) => {
  expect(trustedBarcodeProductName(packaging, 'Éclat', barcode)).toBe(name);
});

// "SPF" and "50" are set aside, so a gel and a milk are left with their families, which differ. A
// bare "Crème" matches another bare cream but not "Crème solaire", which has a distinctive word to
// go by.
it.each([
  ['Gel d’aloe vera', 'Éclat Crème solaire invisible 50', false],
  ['Crème de nuit 50 ml', 'Éclat Crème de jour 50 ml', false],
  ['Gel SPF 50', 'Lait SPF 50', false],
  ['Crème Hydra', 'Éclat hydra cream', true],
  ['Crème', 'Éclat Creme 50 ml', true],
  ['Crème', 'Éclat Crème solaire', false],
  [null, 'Éclat', false],
])('may %s be %s: %s', (packaging, barcode, isLike) => {
  expect(isLikeName(packaging, barcode, 'Éclat')).toBe(isLike);
});

it('reads robots files and sitemaps', () => {
  const robots =
    'User-agent: *\r\nSitemap: https://e.com/a.xml\r\n sitemap : https://e.com/b.xml x';
  expect(extractRobotsSitemaps(robots)).toEqual(['https://e.com/a.xml', 'https://e.com/b.xml']);
  const xml = '<loc>\n https://e.com/?a=1&amp;b=2 </loc><LOC><![CDATA[https://e.com]]></LOC>';
  // The address in CDATA is passed over, since the pattern allows no "<" between the tags.
  expect(extractSitemapLocs(xml)).toEqual(['https://e.com/?a=1&b=2']);
});

// A list's own address counts as a list even without a final slash, and "/cartes" is not taken for
// "/cart".
it.each([
  ['/creme', true],
  ['/', false],
  ['/boutique/blog', false],
  ['/panier', false],
  ['/cartes/creme', true],
])('%s is a product’s page: %s', (path, is) => {
  expect(isProductPagePath(path)).toBe(is);
});

it('prefers French pages, then those without a language', () => {
  const order = (urls: string[]) => frenchFirst(urls.map(site), (url) => url);
  // The English page is dropped as soon as a French or unmarked one exists.
  expect(order(['en/a', 'b', 'fr-FR/c'])).toEqual([site('fr-FR/c'), site('b')]);
  expect(order(['en_GB/a', 'de/b'])).toEqual([site('en_GB/a'), site('de/b')]);
});

it('keeps of the model’s pages only product pages of the brand’s own site', () => {
  const urls = [
    'https://www.e.com/creme/?utm=1',
    'https://e.com/creme',
    'https://e.com:444/a',
    'http://e.com/b',
    'https://other.com/c',
    'https://e.com/search/creme',
    'https://u@e.com/d',
    7,
    'https://fr.e.com/e',
  ];
  const pages = parseOfficialPageSearchOutput({ urls }, ['e.com']);
  // The query is cut off, after which the second address is a duplicate of the first.
  expect(pages).toEqual(['https://www.e.com/creme/', 'https://fr.e.com/e']);
  // The allowed set holds canonical addresses, without their scheme.
  expect(parseOfficialPageSearchOutput({ urls }, ['e.com'], new Set(['fr.e.com/e']))).toEqual([
    'https://fr.e.com/e',
  ]);
  expect(parseOfficialPageSearchOutput(null, ['e.com'])).toEqual([]);
});

it.each([
  ['FOUND', [{ urls: ['a'], homepageOnly: false, sitemapRead: false }], false],
  ['NO_PRODUCT_PAGE', [{ urls: [], homepageOnly: false, sitemapRead: true }], true],
  ['TIME_BUDGET', [{ urls: ['a'], homepageOnly: true, sitemapRead: false }], true],
  ['SITE_UNREACHABLE', [{ urls: ['a'], homepageOnly: true, sitemapRead: false }], false],
])('sums up as %s', (outcome, domains, outOfTime) => {
  // A sitemap that was read outweighs running out of time, and a home page alone doesn't count as
  // found.
  expect(summarizeDiscovery(domains, outOfTime)).toBe(outcome);
});
