import { queryOptions, useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { z } from 'zod';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { limitStateSchema } from './limit-state';

const catalogQuotaSchema = z.object({
  tier: z.string(),
  products: limitStateSchema,
  ranges: limitStateSchema,
});
export type CatalogQuota = z.infer<typeof catalogQuotaSchema>;

const catalogQuotaQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['catalog-quota', pageId],
    queryFn: async () =>
      catalogQuotaSchema.parse(
        unwrap(await supabase.rpc('get_page_catalog_quota', { p_page_id: pageId })),
      ),
  });

/** What a Page has published, read again at each return to the screen. Until it is known nothing is blocked. */
export function useCatalogQuota(pageId: string): CatalogQuota | undefined {
  return useQuery({ ...catalogQuotaQuery(pageId), subscribed: useIsFocused() }).data;
}

const teamQuotaSchema = z.object({
  tier: z.string(),
  state: limitStateSchema,
  slots: z.array(
    z.object({
      account_id: z.string(),
      role: z.string(),
      accepted_at: z.string().nullish().catch(null),
      rank: z.number(),
      status: z.enum(['ACTIVE', 'SUSPENDED']),
    }),
  ),
});
export type TeamQuota = z.infer<typeof teamQuotaSchema>;

const teamQuotaQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page-team', pageId, 'quota'],
    queryFn: async () =>
      teamQuotaSchema.parse(
        unwrap(await supabase.rpc('get_page_admin_quota', { p_page_id: pageId })),
      ),
  });

/** Who takes which seat of a Page's team. Until it is known nothing is blocked. */
export function useTeamQuota(pageId: string): TeamQuota | undefined {
  return useQuery({ ...teamQuotaQuery(pageId), subscribed: useIsFocused() }).data;
}
