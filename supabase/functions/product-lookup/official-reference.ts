/*
 * Finds a brand's official sites and the product's pages on them, then has a model compare the
 * packaging with those pages. Sites come from the stored directory, else from Wikidata, else from
 * a model's web search; the address on the packaging serves when these give none. Pages come from
 * sitemaps, and from another model search when the sitemaps offer none. One deadline runs through
 * the web reads and the AI calls. For a brand with a key the result is written down at the end,
 * unless the packaging text was too short to begin.
 */
import {
  brandKeyOf,
  brandSearchQueries,
  domainCarriesBrand,
  homepageMentionsBrand,
  stripInvisibleText,
} from '../../../src/features/scanner/reference/brands.ts';
import {
  candidateDomains,
  domainVariants,
  isAcceptableReferenceUrl,
  isOfDomain,
  normalizeHostname,
  parseUrl,
} from '../../../src/features/scanner/reference/hosts.ts';
import type { ScanQuality } from '../../../src/features/scanner/requests.ts';
import { askAgent } from '../_shared/ai/ask.ts';
import { AiFailure, type AiImage } from '../_shared/ai/model.ts';
import type { Call } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { labelled } from '../_shared/scan-run.ts';
import {
  BRAND_SITE_SEARCH_JSON_SCHEMA,
  BRAND_SITE_SEARCH_SCHEMA_NAME,
  buildBrandSiteSearchPrompt,
  parseBrandSiteSearchOutput,
  pickWikidataDomains,
  type WikidataEntity,
} from './reference/brand-sites.ts';
import {
  buildOfficialReferencePrompt,
  OFFICIAL_REFERENCE_JSON_SCHEMA,
  OFFICIAL_REFERENCE_SCHEMA_NAME,
  parseOfficialReferenceOutput,
} from './reference/comparison.ts';
import {
  evaluateOfficialReference,
  type OfficialLookupOutcome,
  type OfficialReferenceEvaluation,
  scannerLookupGapKind,
} from './reference/grading.ts';
import {
  htmlToReadableText,
  MAX_REFERENCE_PAGE_CHARS,
  MAX_REFERENCE_PAGES_TOTAL_CHARS,
  MAX_REFERENCE_URLS,
  type ReferencePage,
  rankReferencePages,
} from './reference/page-text.ts';
import {
  buildOfficialPageSearchPrompt,
  type DomainDiscovery,
  extractRobotsSitemaps,
  extractSitemapLocs,
  frenchFirst,
  isProductPagePath,
  mergeSearchTerms,
  OFFICIAL_PAGE_SEARCH_JSON_SCHEMA,
  OFFICIAL_PAGE_SEARCH_SCHEMA_NAME,
  type ProductSearchTerms,
  parseOfficialPageSearchOutput,
  prioritizeChildSitemaps,
  productSearchTerms,
  rankProductUrls,
  summarizeDiscovery,
} from './reference/product-pages.ts';

/**
 * Limits the reads per host. Index files and failed reads count too; the robots file doesn't.
 */
const MAX_SITEMAPS = 6;
/** Less text than this is a consent wall or an empty frame, not a page about a product. */
const MIN_PAGE_CHARS = 150;

export interface Subject {
  brand: string | null;
  productName: string | null;
  /** Another name that a database gives for the barcode. */
  barcodeName: string | null;
  packagingText: string;
  /**
   * This and `qrUrl` come from the item itself, so they serve as a last resort and are not
   * returned among the brand's domains.
   */
  website: string | null;
  qrUrl: string | null;
  photos: AiImage[];
  quality: ScanQuality;
  /** When to stop looking (`Date.now()` milliseconds). */
  deadline: number;
}

export interface OfficialLookup {
  outcome: OfficialLookupOutcome;
  /** Only with the outcome FOUND. */
  evaluation?: OfficialReferenceEvaluation;
  /** No official site of the brand was found. */
  brandNotFound: boolean;
  /** The brand's sites, by another word than the packaging's own. */
  domains: string[];
}

/**
 * An empty `domains` means not found. `source` is null then, and also when the directory already
 * had the site.
 */
interface BrandSite {
  domains: string[];
  /** Where it was found, when that was just now. */
  source: 'WIKIDATA' | 'WEB_SEARCH' | null;
}

/**
 * Narrower than `Call`, so that the lookup can run with just a database client and an environment,
 * as the tests do.
 */
type Context = Pick<Call, 'service' | 'env'>;

/**
 * Takes two requests per wording of the brand: one for the ids of likely entries, one for their
 * claims and names. The first wording that yields a domain ends the search.
 */
async function searchWikidata({ env }: Context, brand: string, deadline: number) {
  const ask = async (parameters: Record<string, string>) => {
    const query = new URLSearchParams({ format: 'json', ...parameters });
    const page = await env.web.read(`https://www.wikidata.org/w/api.php?${query}`, deadline);
    try {
      // A missing page and a text that is no JSON both give null, so trouble with one request
      // moves on to the next wording instead of ending the lookup.
      return page && JSON.parse(page.text);
    } catch {
      return null;
    }
  };
  for (const search of brandSearchQueries(brand)) {
    const options = { action: 'wbsearchentities', language: 'fr', limit: '7', search };
    const found = (await ask(options)) as { search?: { id: string }[] } | null;
    const ids = found?.search?.map(({ id }) => id).join('|');
    // Covers both a failed request, where `ids` is undefined, and a search without hits, where it
    // is an empty string.
    if (!ids) continue;
    const props = 'claims|labels|aliases';
    const reply = (await ask({ action: 'wbgetentities', ids, props })) as {
      entities?: Record<string, WikidataEntity>;
    } | null;
    const domains = pickWikidataDomains(reply?.entities, brand);
    if (domains.length > 0) return domains;
  }
  return [];
}

/** The site that a model finds, if it looks like the brand's or names it. */
async function searchWeb(context: Context, brand: string, subject: Subject) {
  // What the model names is a proposal. It counts when the domain itself carries the brand or its
  // home page mentions it; a home page that can't be read turns it down.
  const { answer } = await askAgent(context, {
    agent: 'AGENT-013',
    content: [buildBrandSiteSearchPrompt(brand)],
    answer: { name: BRAND_SITE_SEARCH_SCHEMA_NAME, schema: BRAND_SITE_SEARCH_JSON_SCHEMA },
    webSearch: {},
    // Wrapped in an object, so that finding no site is still an answer and not a null result of
    // `read`.
    read: (json) => ({ domain: parseBrandSiteSearchOutput(json) }),
    deadline: subject.deadline,
  });
  if (!answer.domain) return [];
  // Decided by the name alone, which saves reading the home page.
  if (domainCarriesBrand(answer.domain, brand)) return [answer.domain];
  const home = await context.env.web.read(`https://${answer.domain}/`, subject.deadline);
  return home && homepageMentionsBrand(htmlToReadableText(home.text, 20_000), brand)
    ? [answer.domain]
    : [];
}

/** The brand's official domains as the directory has them. */
async function readDirectory({ service }: Context, key: string): Promise<string[]> {
  const sites = service.from('brand_sites').select('domain, extra_domains');
  const known = unwrap(await sites.eq('brand_key', key).maybeSingle());
  // The main domain stands first, and the order matters later: addresses are gathered domain by
  // domain and then cut to a limit.
  return known ? [known.domain, ...known.extra_domains] : [];
}

/** The official domains of a brand that the directory lacks: from Wikidata, else by a web search. */
async function searchBrandSite(context: Context, subject: Subject): Promise<BrandSite> {
  // Needs a brand; the caller makes sure of it by asking for a brand key first.
  const brand = subject.brand!;
  const listed = await searchWikidata(context, brand, subject.deadline);
  if (listed.length > 0) return { domains: listed, source: 'WIKIDATA' };
  const found = await searchWeb(context, brand, subject);
  // With nothing found the source stays null, so no origin is recorded for an empty list.
  return { domains: found, source: found.length > 0 ? 'WEB_SEARCH' : null };
}

/** The product's pages on one domain, as its sitemaps list them. */
async function discover(
  { env }: Context,
  domain: string,
  terms: ProductSearchTerms,
  deadline: number,
): Promise<DomainDiscovery> {
  // The next variant of the host is tried only when this one gave neither a matching address nor a
  // sitemap with entries.
  for (const host of domainVariants(domain)) {
    const robots = await env.web.read(`https://${host}/robots.txt`, deadline);
    // An unreadable robots file counts as an empty one, which leads to the customary
    // `/sitemap.xml`.
    const listed = extractRobotsSitemaps(robots?.text ?? '');
    const queue = listed.length > 0 ? listed : [`https://${host}/sitemap.xml`];
    // A set, since several sitemaps may list the same address.
    const pages = new Set<string>();
    let sitemapRead = false;
    for (let count = 0; count < MAX_SITEMAPS && queue.length > 0; count++) {
      const sitemap = await env.web.read(queue.shift()!, deadline);
      if (!sitemap) continue;
      const locs = extractSitemapLocs(sitemap.text);
      // Tells a site that was read but lacks the product from one that gave nothing. The tests see
      // the first as NO_PRODUCT_PAGE and the second as SITE_UNREACHABLE.
      sitemapRead ||= locs.length > 0;
      if (/<sitemapindex/i.test(sitemap.text)) {
        // Children go to the front: with B waiting, an index holding A1 and A2 makes the queue A1,
        // A2, B. Otherwise the limit on reads could be spent before the chosen children are
        // reached.
        queue.unshift(...prioritizeChildSitemaps(locs));
        continue;
      }
      for (const url of locs) {
        // A sitemap may list foreign hosts, so the host of each address is compared with the
        // domain. The order in the condition below matters as well: the address is accepted first
        // and parsed after that.
        const isOfSite = isOfDomain(normalizeHostname(url) ?? '', domain);
        if (isOfSite && isAcceptableReferenceUrl(url) && isProductPagePath(parseUrl(url)!.pathname))
          pages.add(url);
      }
    }
    const urls = rankProductUrls(
      frenchFirst([...pages], (url) => url),
      terms,
      MAX_REFERENCE_URLS,
    );
    // An empty list is a valid result here: the sitemaps were read and have no fitting page.
    if (urls.length > 0 || sitemapRead) return { urls, homepageOnly: false, sitemapRead };
  }
  return { urls: [], homepageOnly: false, sitemapRead: false };
}

/** Pages that a model finds on these domains by a web search. */
async function searchPages(context: Context, domains: string[], subject: Subject) {
  // The domains bind both the web search and the parser of its answer, so the model's word alone
  // doesn't bring in an address.
  const { brand, productName, deadline } = subject;
  const { answer } = await askAgent(context, {
    agent: 'AGENT-013',
    content: [buildOfficialPageSearchPrompt(brand ?? '', productName ?? '', domains)],
    answer: { name: OFFICIAL_PAGE_SEARCH_SCHEMA_NAME, schema: OFFICIAL_PAGE_SEARCH_JSON_SCHEMA },
    webSearch: { domains },
    read: (json) => parseOfficialPageSearchOutput(json, domains),
    deadline,
  });
  return answer;
}

async function readPages(
  { env }: Context,
  urls: string[],
  terms: ProductSearchTerms,
  subject: Subject,
): Promise<ReferencePage[]> {
  // Pages are read at the same time. One that is missing or too short becomes an empty list and
  // vanishes in `flat()`, without spoiling the others.
  const read = await Promise.all(
    urls.map(async (url) => {
      const page = await env.web.read(url, subject.deadline);
      const text = page ? htmlToReadableText(page.text, MAX_REFERENCE_PAGE_CHARS) : '';
      return text.length >= MIN_PAGE_CHARS ? [{ url, text: stripLines(text) }] : [];
    }),
  );
  // The total is kept by leaving out whole pages, best ranked first, instead of cutting them. A
  // total of 50,000 with 20,000 per page would allow two.
  const most = Math.floor(MAX_REFERENCE_PAGES_TOTAL_CHARS / MAX_REFERENCE_PAGE_CHARS);
  return rankReferencePages(read.flat(), subject.packagingText, terms).slice(0, most);
}

/**
 * Works line by line, so the breaks survive whatever the stripping does to a newline.
 */
const stripLines = (text: string) => text.split('\n').map(stripInvisibleText).join('\n');

interface Progress {
  outcome: OfficialLookupOutcome;
  evaluation?: OfficialReferenceEvaluation;
}

/** Finds the product's pages on these domains and compares the packaging with them. */
async function compare(context: Context, domains: string[], subject: Subject): Promise<Progress> {
  const { brand, productName, barcodeName, packagingText, photos, deadline } = subject;
  // The barcode's name adds search words, which helps where the shop uses another name than the
  // packaging.
  const terms = mergeSearchTerms(
    productSearchTerms(productName, brand),
    productSearchTerms(barcodeName, brand),
  );
  const found = await Promise.all(
    domains.map((domain) => discover(context, domain, terms, deadline)),
  );
  // The domains were searched side by side, but their addresses are joined in the order of the
  // domains, so a first domain with many hits can fill the limit.
  let urls = found.flatMap((site) => site.urls).slice(0, MAX_REFERENCE_URLS);
  // The slower way, taken only when the sitemaps gave no address and there is a name to search
  // for.
  if (urls.length === 0 && productName) urls = await searchPages(context, domains, subject);
  if (urls.length === 0) {
    const outcome = summarizeDiscovery(found, Date.now() >= deadline);
    return { outcome };
  }

  const pages = await readPages(context, urls, terms, subject);
  if (pages.length === 0) {
    // The same empty result has two meanings: after the deadline it is put down to time, before it
    // to the pages.
    return { outcome: Date.now() >= deadline ? 'TIME_BUDGET' : 'PAGE_UNREADABLE' };
  }
  const request = { brand, productName, packagingText, hasPhotos: true, urls, pages };
  const { answer } = await askAgent(context, {
    agent: 'AGENT-013',
    quality: subject.quality,
    content: [
      buildOfficialReferencePrompt({ ...request, boundary: crypto.randomUUID() }),
      ...labelled(photos),
    ],
    answer: { name: OFFICIAL_REFERENCE_SCHEMA_NAME, schema: OFFICIAL_REFERENCE_JSON_SCHEMA },
    read: parseOfficialReferenceOutput,
    deadline,
  });
  // Judged against the pages that were really read, not the longer list of addresses found. An
  // answer that cites no source ends as NOT_THIS_PRODUCT, as the tests show.
  const evaluation = evaluateOfficialReference(
    answer,
    pages.map(({ url }) => url),
  );
  return evaluation.status === 'NOT_APPLICABLE'
    ? { outcome: 'NOT_THIS_PRODUCT' }
    : { outcome: 'FOUND', evaluation };
}

/**
 * Compares a packaging with the brand's own pages. Whatever keeps it from its end is an outcome and
 * no failure: the photos have been judged already.
 */
export async function lookUpOfficialReference(
  context: Context,
  subject: Subject,
): Promise<OfficialLookup> {
  const key = brandKeyOf(subject.brand);
  // Stands before the `try` and before the check of the text, so known domains are returned even
  // when there is too little text to compare.
  let site: BrandSite = { domains: key ? await readDirectory(context, key) : [], source: null };
  // Returns before anything is searched or written down; a text like "50 ml" would give the
  // comparison nothing to hold on to.
  if (subject.packagingText.length < 20) {
    return { outcome: 'NO_PACKAGING_TEXT', brandNotFound: false, domains: site.domains };
  }
  let progress: Progress = { outcome: 'NO_DOMAIN' };
  let wasSearched = false;
  try {
    if (key && site.domains.length === 0) site = await searchBrandSite(context, subject);
    // Reached only when the search didn't throw, and true only while time is left. An AI failure
    // or a spent deadline therefore isn't recorded as a brand without a site.
    wasSearched = key !== null && Date.now() < subject.deadline;
    // A counterfeiter prints an address of their own: it counts only when no other is known.
    const printed = { packagingWebsite: subject.website, qrUrl: subject.qrUrl };
    // Kept apart from `site.domains`: printed addresses that carry the brand may be compared with,
    // but they are neither stored nor returned as the brand's own.
    const domains =
      site.domains.length > 0
        ? site.domains
        : candidateDomains({ ...printed, officialDomains: [] }).filter((domain) =>
            domainCarriesBrand(domain, subject.brand),
          );
    if (domains.length > 0) progress = await compare(context, domains, subject);
  } catch (error) {
    // Other errors are thrown on. A site found before the AI failed is kept, since `site` was
    // assigned by then.
    if (!(error instanceof AiFailure)) throw error;
    progress = { outcome: Date.now() >= subject.deadline ? 'TIME_BUDGET' : 'AI_UNAVAILABLE' };
  }

  const brandNotFound = wasSearched && site.domains.length === 0;
  if (key) {
    // Writes down the domains with their origin and, where the outcome calls for it, a gap to be
    // filled. Without a key there is nothing to file it under.
    const { error } = await context.service.rpc('record_brand_lookup', {
      p_brand_key: key,
      p_brand_label: subject.brand,
      p_domains: site.domains,
      p_source: site.source,
      p_gap: scannerLookupGapKind(progress.outcome, {
        notFound: brandNotFound,
        domains: site.domains,
      }),
      p_product_label: subject.productName,
    });
    // Logged and no more: the comparison is finished, and a failed note must not cost the caller
    // its result.
    if (error) console.error('Brand lookup not written down:', error.message);
  }
  return { ...progress, brandNotFound, domains: site.domains };
}
