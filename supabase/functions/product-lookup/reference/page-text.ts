/*
 * Turns HTML into plain text and orders pages by how well they fit a product. The page is cut to a
 * fixed size, then loses its hidden elements, gets line breaks for closing block tags, is stripped
 * of its other tags and has its character references decoded, in that order. Product facts in
 * JSON-LD are read separately from the same cut page, because removing the scripts removes them
 * too, and follow the visible text. Ranking then works on the finished text alone.
 */
import { decodeHTMLStrict } from 'entities';
import { cutText } from '../../../../src/core/text-length.ts';
import { wordsOf } from '../../../../src/features/scanner/reference/hosts.ts';
import type { ProductSearchTerms } from './product-pages.ts';

// The readable text of a brand's pages. Sites are not to be trusted: every step is bounded, and each
// reads its text once.

export const MAX_REFERENCE_PAGE_CHARS = 6000;
export const MAX_REFERENCE_PAGES_TOTAL_CHARS = 30_000;
export const MAX_REFERENCE_URLS = 6;
export const MAX_OCR_TEXT_LENGTH = 8000;

export interface ReferencePage {
  url: string;
  text: string;
}

/**
 * Anything but a string becomes empty, and describeProduct leaves out the line of an empty value.
 */
const clean = (value: unknown, length = 2000): string =>
  typeof value === 'string' ? cutText(value.replace(/\s+/g, ' ').trim(), length) : '';

function describeProduct(product: Record<string, unknown>): string {
  const { name, brand, description, gtin13, gtin, gtin8, gtin12 } = product;
  const brandName =
    typeof brand === 'object' && brand !== null ? (brand as { name?: unknown }).name : brand;
  return [
    ['Produit', clean(name, 300)],
    ['Marque', clean(brandName, 200)],
    ['Description', clean(description)],
    ['GTIN', clean(gtin13 ?? gtin ?? gtin8 ?? gtin12, 20)],
  ]
    .filter(([, value]) => value)
    .map(([label, value]) => `${label} : ${value}`)
    .join('\n');
}

/** The products described in a block of structured data. */
function productsIn(data: unknown): string[] {
  const products: string[] = [];
  // One budget serves the whole block, and every visited value uses some of it, plain strings in
  // arrays included. The depth limit alone would not bound a very wide array.
  let budget = 401;
  const walk = (value: unknown, depth: number): void => {
    if (depth > 6 || budget <= 0) return;
    budget--;
    if (Array.isArray(value)) {
      for (const item of value) walk(item, depth + 1);
    } else if (typeof value === 'object' && value !== null) {
      const object = value as Record<string, unknown>;
      // The type may be one string or a list of them; flattening makes both a list.
      const types = [object['@type']].flat();
      const text = types.includes('Product') ? describeProduct(object) : '';
      if (text) products.push(text);
      for (const member of ['@graph', 'mainEntity', 'itemListElement', 'hasVariant']) {
        if (member in object) walk(object[member], depth + 1);
      }
    }
  };
  walk(data, 0);
  return products;
}

/** Where the pattern next matches, from a position on. */
function find(pattern: RegExp, text: string, from: number): number {
  // A fresh copy carries no lastIndex over from an earlier call. Ignoring case in the pattern, not
  // by lower-casing the text, keeps the index valid for the original.
  const search = new RegExp(pattern, 'gi');
  search.lastIndex = from;
  return search.exec(text)?.index ?? -1;
}

/** The facts that a page publishes of its products for search engines. */
export function extractStructuredProductText(html: string): string {
  const products: string[] = [];
  let position = 0;
  for (let block = 0; block < 8 && products.length < 3; block++) {
    const mark = find(/application\/ld\+json/, html, position);
    const start = mark < 0 ? -1 : html.indexOf('>', mark);
    const end = start < 0 ? -1 : find(/<\/script/, html, start);
    // Without a closing tag no later block can be complete either.
    if (end < 0) break;
    position = end + '</script'.length + 1;
    const json = html.slice(start + 1, end);
    // A skipped block still counts towards the eight.
    if (json.length > 300_000) continue;
    try {
      products.push(...productsIn(JSON.parse(json)));
    } catch {
      // Not what it says it is.
    }
  }
  // A page may repeat a product in several blocks; identical descriptions merge here.
  return cutText([...new Set(products)].join('\n\n'), 6000);
}

function withoutHiddenElements(html: string): string {
  const kept: string[] = [];
  const opening = /<!--|<(script|style|noscript|svg|template|iframe)\b/gi;
  let from = 0;
  for (let match = opening.exec(html); match; match = opening.exec(html)) {
    // The space keeps the words on both sides of a removed element apart.
    kept.push(html.slice(from, match.index), ' ');
    const [mark, name] = match;
    const inside = match.index + mark.length;
    const close = name ? find(new RegExp(`</${name}`), html, inside) : html.indexOf('-->', inside);
    const end = name && close >= 0 ? html.indexOf('>', close) : close;
    // An element that is never closed hides the rest of the page: "d<style>e" leaves "d".
    if (end < 0) return kept.join('');
    from = end + (name ? 1 : 3);
    // The search resumes after the closing mark, so openings inside a hidden element are not seen.
    opening.lastIndex = from;
  }
  kept.push(html.slice(from));
  return kept.join('');
}

function breakLines(html: string): string {
  const kept: string[] = [];
  const tag = /<(?:br|\/(?:p|div|li|h[1-6]|tr|section|article))\b/gi;
  let from = 0;
  for (let match = tag.exec(html); match; match = tag.exec(html)) {
    const end = html.indexOf('>', match.index);
    // An unfinished tag ends the search, and the remaining text is kept as it stands.
    if (end < 0) break;
    kept.push(html.slice(from, match.index), '\n');
    from = end + 1;
    tag.lastIndex = from;
  }
  kept.push(html.slice(from));
  return kept.join('');
}

function characterOf(code: number): string {
  // Zero, surrogate halves and numbers above 0x10ffff give a space; String.fromCodePoint would
  // throw on the last.
  const isCharacter = code >= 1 && code <= 0x10ffff && !(code >= 0xd800 && code <= 0xdfff);
  return isCharacter ? String.fromCodePoint(code) : ' ';
}

const decodeReferences = (text: string): string =>
  text
    .replace(/&#(?:x([\da-f]{1,6})|(\d{1,7}));/gi, (_, hex?: string, decimal?: string) =>
      characterOf(hex ? Number.parseInt(hex, 16) : Number(decimal)),
    )
    .replace(/&[a-z]+\d*;/gi, (reference) => {
      // In small letters, as all texts are compared.
      const name = reference.toLowerCase();
      const character = decodeHTMLStrict(name);
      // An unknown name such as "&foo;" comes back unchanged, and then the reference keeps its own
      // capitals.
      return character === name ? reference : character;
    });

export function htmlToReadableText(html: string, maxLength = MAX_REFERENCE_PAGE_CHARS): string {
  const page = html.slice(0, 2_000_000);
  // Tags go before references are decoded, or a written "&lt;b&gt;" would be deleted as a tag.
  // Barring "<" inside a tag keeps long runs of "<" cheap.
  const visible = breakLines(withoutHiddenElements(page)).replace(/<[^<>]*>/g, ' ');
  const text = decodeReferences(visible)
    .replace(/[ \t\f\v\r\u00A0]+/g, ' ')
    .replace(/ ?\n[ \n]*/g, '\n')
    .trim();
  // The limit covers both parts, so a long page loses its product facts first.
  return cutText(`${text}\n\n${extractStructuredProductText(page)}`.trim(), maxLength);
}

/**
 * A fraction from 0 to 1; without terms it is 0, where the division would give NaN.
 */
const share = (terms: string[], words: Set<string>) =>
  terms.length === 0 ? 0 : terms.filter((term) => words.has(term)).length / terms.length;

/** Pages that begin with the product's name first, then those that share most with the packaging. */
export function rankReferencePages(
  pages: ReferencePage[],
  packagingText: string,
  { distinctive }: ProductSearchTerms,
): ReferencePage[] {
  const packagingWords = wordsOf(packagingText.slice(0, MAX_OCR_TEXT_LENGTH)).filter(
    (word) => word.length >= 5 && !/^\d+$/.test(word),
  );
  const printed = [...new Set(packagingWords)].slice(0, 400);
  return pages
    .map((page) => {
      const head = new Set(wordsOf(page.text.slice(0, 300)));
      const all = new Set(wordsOf(page.text));
      // The opening counts double: all distinctive words within the first 300 characters give 2,
      // while the packaging words add at most 1.
      return { page, score: 2 * share(distinctive, head) + share(printed, all) };
    })
    .sort((one, other) => other.score - one.score)
    .map(({ page }) => page);
}
