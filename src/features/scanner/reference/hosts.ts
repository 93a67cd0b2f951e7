import { isDisallowedHostname, isPrivateOrReservedIp } from './address-guard.ts';

/** Names directly before the last label that belong to the ending, as in `brand.co.uk`. */
const SECOND_LEVEL = new Set(['co', 'com', 'org', 'net', 'gov', 'ac', 'edu', 'gouv']);

const MAX_CANDIDATE_DOMAINS = 8;

/** The small, accent-free words by which names, addresses and texts are compared. */
export const wordsOf = (text: string | null | undefined): string[] =>
  (text ?? '')
    .normalize('NFD')
    .replace(/[\u0300-\u036F]/g, '')
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean);

const isLabel = (label: string) => /^[a-z0-9-]+$/.test(label) && !/^-|-$/.test(label);

/** The host that a text names, be it an address, a link or a bare domain; null for internal ones. */
export function normalizeHostname(text: string | null | undefined): string | null {
  const host = (text ?? '')
    .trim()
    .toLowerCase()
    .replace(/^[a-z]+:\/\//, '')
    .split(/[/?#\s]/, 1)[0]!
    .replace(/:\d+$/, '')
    .replace(/\.$/, '')
    .replace(/^www\./, '');
  const labels = host.split('.');
  if (labels.length < 2 || !labels.every(isLabel)) return null;
  // Numbers at the end make an address of it, in short forms too: 127.1 is this machine.
  if (/^(\d+|0x[\da-f]*)$/.test(labels.at(-1)!)) return null;
  return isPrivateOrReservedIp(host) || isDisallowedHostname(host) ? null : host;
}

/** Does the host belong to this domain's site, be it one of its parts, as `fr.brand.com`? */
export const isOfDomain = (host: string, domain: string): boolean =>
  `.${host}`.endsWith(`.${domain}`);

export function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

/** May this page be asked for? */
export function isAcceptableReferenceUrl(text: string): boolean {
  const url = parseUrl(text);
  return (
    url?.protocol === 'https:' &&
    !url.username &&
    !url.password &&
    normalizeHostname(url.hostname) !== null
  );
}

/** The form in which addresses of pages are compared. */
export function canonicalUrl(text: string): string {
  const url = parseUrl(text);
  if (!url) return text.trim().toLowerCase();
  let path = url.pathname;
  while (path.endsWith('/')) path = path.slice(0, -1);
  return url.hostname.toLowerCase().replace(/^www\./, '') + (path || '/');
}

/** The label that somebody registered: `brand` of `shop.brand.co.uk`. */
export function registrableLabel(host: string): string {
  const labels = host.split('.');
  const label = labels.at(-2)!;
  return labels.length > 2 && SECOND_LEVEL.has(label) ? labels.at(-3)! : label;
}

export function isFrenchMarketDomain(text: string): boolean {
  const host = normalizeHostname(text);
  return host !== null && (host.endsWith('.fr') || host.startsWith('fr.'));
}

/** Where else a brand's site may be found, the French one first. */
export function domainVariants(domain: string): string[] {
  const host = normalizeHostname(domain);
  if (!host) return [];
  const labels = host.split('.');
  const isRegistrable =
    labels.length === 2 || (labels.length === 3 && SECOND_LEVEL.has(labels[1]!));
  if (!isRegistrable) return [host];
  const own = [host, `www.${host}`];
  return isFrenchMarketDomain(host) ? own : [`fr.${host}`, ...own];
}

interface CandidateDomainSources {
  packagingWebsite?: string | null;
  qrUrl?: string | null;
  /** Already known as the brand's. */
  officialDomains: string[];
}

export function candidateDomains(sources: CandidateDomainSources): string[] {
  const { packagingWebsite, qrUrl, officialDomains } = sources;
  const hosts = [packagingWebsite, qrUrl, ...officialDomains].map(normalizeHostname);
  return [...new Set(hosts.filter((host) => host !== null))].slice(0, MAX_CANDIDATE_DOMAINS);
}
