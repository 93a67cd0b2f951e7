import { normalizeHostname, registrableLabel, wordsOf } from './hosts.ts';

/** The most domains that the brand directory keeps of one brand. */
export const MAX_ADMIN_BRAND_DOMAINS = 4;

const FILLER_WORDS = new Set(
  `laboratoire laboratoires laboratory laboratories labo labs lab des du de cosmetics cosmetic
  cosmetique cosmetiques dermatologique dermatologiques pharma pharmacie paris france sa sas sarl
  inc ltd gmbh`.split(/\s+/),
);

const SUB_LINE_WORDS = [
  ...['professionnel', 'professional', 'homme', 'men', 'kids', 'baby', 'bebe', 'junior', 'pro'],
];

/** The name under which the directory keeps a brand, however its label is written. */
export function brandKeyOf(label: string | null | undefined): string | null {
  const words = wordsOf(label);
  const telling = words.filter((word) => !FILLER_WORDS.has(word));
  const key = (telling.length > 0 ? telling : words).join('');
  return key.length >= 2 && key.length <= 60 ? key : null;
}

/** The brand as it may stand in an address, filler words included. */
export function brandSlug(name: string | null | undefined): string | null {
  const slug = wordsOf(name).join('');
  return slug.length >= 3 && slug.length <= 40 ? slug : null;
}

/** Without characters that hide or reorder text; lines are joined. */
export const stripInvisibleText = (text: string): string =>
  text
    .replace(/\p{Cc}|[\u200B-\u200F\u2028-\u202E\u2060-\u2069\uFEFF]/gu, '')
    .replace(/\s+/g, ' ')
    .trim();

export interface AdminBrandDomains {
  domains: string[];
  /** What was typed and names no site. */
  invalid: string[];
}

/** The domains that staff typed for a brand. */
export function parseAdminBrandDomains(text: string): AdminBrandDomains {
  const domains = new Set<string>();
  const invalid: string[] = [];
  for (const entry of text.slice(0, 2000).split(/[\s,;]+/)) {
    if (!entry) continue;
    const host = normalizeHostname(entry);
    if (host && /\.[a-z]{2,24}$/.test(host)) domains.add(host);
    else invalid.push(entry.slice(0, 80));
  }
  return { domains: [...domains], invalid };
}

/** What to search a brand by: its name without filler words, then whole. */
export function brandSearchQueries(name: string): string[] {
  const words = name.trim().split(/\s+/);
  const short = words.filter((word) => !FILLER_WORDS.has(wordsOf(word).join(''))).join(' ');
  const queries = new Set([short, words.join(' ')]);
  return [...queries].filter((query) => query.length >= 2);
}

/** Does the domain look like the brand's own, and not like one of its sub-lines? */
export function domainCarriesBrand(domain: string, brand: string | null | undefined): boolean {
  const host = normalizeHostname(domain);
  const key = brandKeyOf(brand);
  if (!host || !key || key.length < 3) return false;
  const label = registrableLabel(host).replace(/[^a-z0-9]/g, '');
  const words = wordsOf(brand);
  if (!label.includes(key)) {
    return words.some(
      (word) => word.length >= 4 && !FILLER_WORDS.has(word) && label.includes(word),
    );
  }
  const rest = label.replace(key, '');
  return !SUB_LINE_WORDS.some(
    (word) => !words.includes(word) && (rest.startsWith(word) || rest.endsWith(word)),
  );
}

/** Does a home page name the brand, in one word or in up to four? */
export function homepageMentionsBrand(text: string, brand: string | null | undefined): boolean {
  const key = brandKeyOf(brand);
  if (!key || key.length < 3) return false;
  const words = wordsOf(text.slice(0, 20_000));
  return words.some((_, start) => {
    let joined = '';
    for (const word of words.slice(start, start + 4)) {
      joined += word;
      if (joined.length >= key.length) break;
    }
    return joined === key;
  });
}
