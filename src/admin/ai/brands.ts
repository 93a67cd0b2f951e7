import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { sendChange } from '../kit/send-change';

const PAGE_SIZE = 10;
const sitesKey = ['admin', 'ai', 'brand sites'];
const gapsKey = ['admin', 'ai', 'scanner gaps'];

/** Where the scanner found no official source, or none that it can read. */
export const GAP_KINDS = ['BRAND_NOT_FOUND', 'PRODUCT_PAGE_NOT_FOUND', 'SITE_UNREADABLE'] as const;
export type GapKind = (typeof GAP_KINDS)[number];
export type GapStatus = 'OPEN' | 'RESOLVED';

const readSites = async (search: string, page: { p_limit: number; p_offset: number }) =>
  unwrap(await supabase.rpc('admin_list_brand_sites', { p_search: search || null, ...page }));

export type BrandSite = Awaited<ReturnType<typeof readSites>>[number];

export const brandSitesQuery = (search: string) =>
  procedurePages({
    queryKey: [...sitesKey, search],
    size: PAGE_SIZE,
    read: (page) => readSites(search, page),
  });

export const scannerGapsQuery = (kind: GapKind | 'ALL', status: GapStatus, search: string) =>
  procedurePages({
    queryKey: [...gapsKey, kind, status, search],
    size: PAGE_SIZE,
    read: async (page) =>
      unwrap(
        await supabase.rpc('admin_list_scanner_gaps', {
          p_kind: kind === 'ALL' ? null : kind,
          p_status: status,
          p_search: search || null,
          ...page,
        }),
      ),
  });

export type ScannerGap = Awaited<
  ReturnType<NonNullable<ReturnType<typeof scannerGapsQuery>['queryFn']>>
>[number];

/** The entry of a gap's brand, found by the site on which the scanner got stuck. */
export async function findBrandOfGap(gap: ScannerGap) {
  if (gap.kind === 'BRAND_NOT_FOUND' || !gap.domain) return undefined;
  const sites = await readSites(gap.domain, { p_limit: PAGE_SIZE, p_offset: 0 });
  return sites.find(({ brand_key }) => brand_key === gap.brand_key);
}

/** The entry that the directory has under a key now; null where there is none. */
export const brandSiteQuery = (key: string) =>
  queryOptions({
    queryKey: [...sitesKey, 'entry', key],
    queryFn: async () => {
      // An entry's own key finds it first.
      const sites = await readSites(key, { p_limit: 1, p_offset: 0 });
      return sites.find(({ brand_key }) => brand_key === key) ?? null;
    },
  });

export const domainsOf = ({ domain, extra_domains }: BrandSite) => [domain, ...extra_domains];

/** `seen` is the entry as it stood on the screen: what somebody else changed since is not overwritten. */
export const saveBrandSite = (label: string, domains: string[], seen: BrandSite | null) =>
  sendChange(
    supabase.rpc('admin_upsert_brand_site', {
      p_brand_label: label,
      p_domains: domains,
      p_seen: seen ? { brand_label: seen.brand_label, domains: domainsOf(seen) } : {},
    }),
    sitesKey,
    gapsKey,
  );

export const deleteBrandSite = (key: string) =>
  sendChange(supabase.rpc('admin_delete_brand_site', { p_brand_key: key }), sitesKey);

export const setGapStatus = (id: string, status: GapStatus) =>
  sendChange(supabase.rpc('admin_set_scanner_gap_status', { p_id: id, p_status: status }), gapsKey);
