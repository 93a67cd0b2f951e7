/*
 * Pins down how loosely written text becomes hosts, page addresses and brand keys, and which
 * addresses are turned down as internal. The first group goes from single hosts up to the list of
 * candidate domains; the second compares brand names with domains and page texts. The tests
 * compare returned values and ask no network.
 */
import { describe, expect, it } from 'vitest';
import { isPrivateOrReservedIp } from './address-guard';
import {
  brandKeyOf,
  domainCarriesBrand,
  homepageMentionsBrand,
  parseAdminBrandDomains,
  stripInvisibleText,
} from './brands';
import {
  candidateDomains,
  canonicalUrl,
  domainVariants,
  isAcceptableReferenceUrl,
  normalizeHostname,
} from './hosts';

describe('host names', () => {
  it.each<[string | null, string | null]>([
    ['HTTPS://www.Marque.com:8443/fr/page?x#y', 'marque.com'],
    ['marque.com.', 'marque.com'],
    ['shop.marque-soin.co.uk voir', 'shop.marque-soin.co.uk'],
    ...['www.marque', 'localhost', 'nas.local', 'db.internal', 'a.localhost', '', null].map(
      (text): [string | null, null] => [text, null],
    ),
    // Addresses in all the forms that the network understands.
    ...['8.8.8.8', '10.0.0.1', '127.1', '10.1', '0x7f.1', '0177.0.0.1', '169.254.43518'].map(
      (text): [string | null, null] => [text, null],
    ),
    ...['[::1]', 'me@marque.com', '-marque.com', 'mar_que.com', 'marqué.com'].map(
      (text): [string | null, null] => [text, null],
    ),
  ])('%s names %s', (text, host) => {
    expect(normalizeHostname(text)).toBe(host);
  });

  it.each([
    ...['0.1.2.3', '10.0.0.1', '100.64.0.1', '127.0.0.1', '169.254.169.254', '172.31.0.1'],
    ...['192.0.0.8', '192.0.2.1', '192.88.99.1', '192.168.1.1', '198.19.0.1', '198.51.100.7'],
    ...['203.0.113.9', '224.0.0.1', '255.255.255.255', '0x7f.0.0.1'],
    ...['::', '::1', '0:0:0:0:0:0:0:1', '::ffff:127.0.0.1', '::ffff:7f00:1', '2001:db8::1'],
    ...['fe80::1%eth0', 'febf::', 'fc00::1', 'fdff:1::', 'fec0::1', '64:ff9b::a9fe:a9fe'],
    ...['2002:7f00:1::', 'ff02::1'],
  ])('%s is reserved', (address) => {
    expect(isPrivateOrReservedIp(address)).toBe(true);
  });

  it.each([
    ...['8.8.8.8', '100.63.0.1', '172.32.0.1', '192.0.1.1', '1.2.3', '256.0.0.1', 'a.b.c.d'],
    ...['::ffff:8.8.8.8', '::ffff:808:808', '::5', '2001:4860::8888', 'fe80', 'x::1'],
  ])('%s is not', (address) => {
    expect(isPrivateOrReservedIp(address)).toBe(false);
  });

  it('pages are asked for over https alone, and without a login', () => {
    expect(isAcceptableReferenceUrl('https://marque.com:8443/a')).toBe(true);
    for (const url of ['http://marque.com', 'https://u:p@marque.com', 'https://2130706433/', 'a']) {
      expect(isAcceptableReferenceUrl(url)).toBe(false);
    }
  });

  it('one page has one canonical address', () => {
    // Scheme, port, query and closing slash are dropped and the host is lowered, but the path
    // keeps its case: `/Soin` stays `/Soin`.
    const forms = ['http://www.marque.com/Soin/', 'https://MARQUE.com:444/Soin?a=b#c'];
    expect(forms.map(canonicalUrl)).toEqual(['marque.com/Soin', 'marque.com/Soin']);
    expect(canonicalUrl('https://marque.com')).toBe('marque.com/');
    expect(canonicalUrl(' Pas une Page ')).toBe('pas une page');
  });

  it('a brand’s site is looked for under the French address first', () => {
    expect(domainVariants('www.marque.com')).toEqual([
      'fr.marque.com',
      'marque.com',
      'www.marque.com',
    ]);
    expect(domainVariants('marque.fr')).toEqual(['marque.fr', 'www.marque.fr']);
    expect(domainVariants('marque.co.uk')).toHaveLength(3);
    expect(domainVariants('shop.marque.com')).toEqual(['shop.marque.com']);
    expect(domainVariants('10.0.0.1')).toEqual([]);
    const sources = { packagingWebsite: 'www.a.com', qrUrl: 'https://a.com/x' };
    // Both sources shorten to `a.com`, which is kept once; `nope` has a single label and drops
    // out.
    expect(candidateDomains({ ...sources, officialDomains: ['b.fr', 'nope'] })).toEqual([
      'a.com',
      'b.fr',
    ]);
  });
});

describe('brands', () => {
  // Filler words leave the key unless nothing else remains, which is why `Cosmetics Paris` keeps
  // both of its words.
  it.each([
    ['Laboratoires Éclat-Doré, Paris', 'eclatdore'],
    ['Cosmetics Paris', 'cosmeticsparis'],
    ['X', null],
    ['a'.repeat(61), null],
    [null, null],
  ])('%s is kept as %s', (label, key) => {
    expect(brandKeyOf(label)).toBe(key);
  });

  // `eclatdorepro` minus the key `eclatdore` leaves `pro`, a sub-line, unless the brand itself has
  // that word. Without the whole key, one word of four letters or more is enough: `dore` counts,
  // `bio` doesn't.
  it.each([
    ['eclatdore.com', 'Éclat Doré', true],
    ['fr.eclat-dore.co.uk', 'Éclat Doré', true],
    ['eclatdorepro.com', 'Éclat Doré', false],
    ['eclatdorepro.com', 'Éclat Doré Pro', true],
    ['maisoneclat.com', 'Éclat Doré', true],
    ['maisondore.com', 'Or Doré Eau', true],
    ['bio-shop.com', 'Bio Doux', false],
    ['vu.com', 'VU', false],
  ])('%s as a site of %s: %s', (domain, brand, carries) => {
    expect(domainCarriesBrand(domain, brand)).toBe(carries);
  });

  it('finds a brand’s name in a home page, however it is cut into words', () => {
    // The words `e`, `clat` and `dore` are joined until they reach the key's nine letters, then
    // compared as a whole.
    expect(homepageMentionsBrand('Bienvenue chez E.clat Doré !', 'Éclat Doré')).toBe(true);
    expect(homepageMentionsBrand('Des éclats dorés', 'Éclat Doré')).toBe(false);
    expect(homepageMentionsBrand(`${' '.repeat(20_000)}Éclat Doré`, 'Éclat Doré')).toBe(false);
  });

  it('reads the domains that staff type', () => {
    const typed = 'https://www.a.com/fr, a.com; b.co.uk\n1.2.3.4 seul';
    expect(parseAdminBrandDomains(typed)).toEqual({
      domains: ['a.com', 'b.co.uk'],
      invalid: ['1.2.3.4', 'seul'],
    });
    // Typed text is cut at 2000 characters: 1995 letters, a space and `abc.` fit, so the second
    // entry loses its `com` and names no site.
    expect(parseAdminBrandDomains(`${'x'.repeat(1995)} abc.com`).invalid).toHaveLength(2);
  });

  it('removes what hides in a text', () => {
    expect(stripInvisibleText(' cr\u200Bème\u202E\n de  jour ')).toBe('crème de jour');
  });
});
