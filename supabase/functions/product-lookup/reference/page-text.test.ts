/*
 * Pins down how page HTML becomes plain text and how pages are ordered. Short HTML strings go in
 * and exact text is expected back, so spacing and line breaks count. Both groups of text tests
 * share two helpers, one that wraps a value in a JSON-LD script and one that makes a minimal
 * product.
 */
import { describe, expect, it } from 'vitest';
import { extractStructuredProductText, htmlToReadableText, rankReferencePages } from './page-text';

const data = (value: unknown) =>
  `<script type="application/ld+json">${JSON.stringify(value)}</script>`;
const product = (name: string) => ({ '@type': 'Product', name });

describe('structured data', () => {
  it('tells of the products in a page, once each', () => {
    const whole = {
      ...product('Crème'),
      brand: { name: 'Éclat' },
      description: 'Douce\n  et riche',
      gtin13: '3760000000001',
    };
    // A lower-cased İ is longer than the original, so offsets found in a lower-cased copy would be
    // wrong here. The block holding "{" fails to parse and must not stop the next one.
    const html = `<p>İİİ</p>${data({ '@graph': [whole] })}<SCRIPT TYPE="Application/LD+JSON">{</SCRIPT>${data([whole])}`;
    expect(extractStructuredProductText(html)).toBe(
      'Produit : Crème\nMarque : Éclat\nDescription : Douce et riche\nGTIN : 3760000000001',
    );
  });

  it('stops after three products, and does not dig deeper than six levels', () => {
    const html = ['a', 'b', 'c', 'd'].map((name) => data(product(name))).join('');
    expect(extractStructuredProductText(html)).toBe('Produit : a\n\nProduit : b\n\nProduit : c');
    // Each level wraps the product in one more array. Six put it at depth 6, the last that is
    // visited.
    const buried = (depth: number): unknown => (depth === 0 ? product('x') : [buried(depth - 1)]);
    expect(extractStructuredProductText(data(buried(6)))).toBe('Produit : x');
    expect(extractStructuredProductText(data(buried(7)))).toBe('');
  });
});

describe('readable text', () => {
  it.each([
    ['<p class="a>b">Un</p><ul><li>deux</li> <li>trois</li></ul>', 'b">Un\ndeux\ntrois'],
    ['a<script>x</SCRIPT >b<!-- <p>c -->d<style>e', 'a b d'],
    ['&amp;&#233;&#xE9;&Eacute;&#0;|&#55296;|&foo;', '&ééé | |&foo;'],
    ['No&euml;l &OElig;uf', 'Noël œuf'],
    ['a<br/> \n\n b\u00A0 c', 'a\nb c'],
    [`Page${data(product('Crème'))}`, 'Page\n\nProduit : Crème'],
  ])('of %s', (html, text) => {
    expect(htmlToReadableText(html)).toBe(text);
  });

  it('is bounded, and no page keeps it busy', () => {
    expect(htmlToReadableText('é'.repeat(20_000))).toHaveLength(6000);
    // The emoji takes two UTF-16 units, so a cut at 2 would halve it; it is dropped whole.
    expect(htmlToReadableText('a😀b', 2)).toBe('a');
    const started = performance.now();
    for (const part of [
      '<br',
      '<script',
      '</p',
      '<',
      '&a',
      '<!--',
      'ld+json application/ld+json',
    ]) {
      // Two million characters of markers that never close: a scan starting afresh at each one
      // would take quadratic time.
      htmlToReadableText(part.repeat(2_000_000 / part.length));
    }
    expect(performance.now() - started).toBeLessThan(5000);
  });
});

it('ranks the page that begins with the product’s name first', () => {
  const pages = [
    { url: 'a', text: 'Nettoyant parfumé hydratant' },
    { url: 'b', text: 'Hydra' },
    { url: 'c', text: '' },
    { url: 'd', text: '' },
  ];
  const terms = { distinctive: ['hydra'], families: [], brand: [] };
  // Page b scores 2 for its opening and a scores 1 for sharing both packaging words; c and d tie
  // at 0 and keep their order.
  const ranked = rankReferencePages(pages, 'Parfumé, hydratant', terms);
  expect(ranked.map(({ url }) => url)).toEqual(['b', 'a', 'c', 'd']);
});
