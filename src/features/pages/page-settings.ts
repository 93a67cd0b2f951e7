import { queryOptions } from '@tanstack/react-query';
import { z } from 'zod';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { atMost } from '#/core/text-length';

type PageSettings = Database['public']['Tables']['page_settings'];

/** A Page's settings; null until some were saved, which means the usual ones. */
export const pageSettingsQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page-settings', pageId],
    queryFn: async () =>
      unwrap(await supabase.from('page_settings').select('*').eq('page_id', pageId).maybeSingle()),
  });

/** Saves these settings; the others stay as they are. */
export async function savePageSettings(
  pageId: string,
  change: Omit<PageSettings['Update'], 'page_id'>,
) {
  unwrap(
    await supabase
      .from('page_settings')
      .upsert({ ...change, page_id: pageId }, { onConflict: 'page_id' }),
  );
  await queryClient.invalidateQueries(pageSettingsQuery(pageId));
}

export const boutiqueDescriptionSchema = z
  .string()
  .trim()
  .refine(
    atMost(255),
    'ERR-PAGES-022: description de la boutique trop longue (255 caractères maximum)',
  );

export const SHOP_COLOR_SWATCHES = [
  '#D63384',
  '#E85D75',
  '#FF8A3D',
  '#F5B700',
  '#3A8B4C',
  '#0F9D8E',
  '#2C7BE5',
  '#5E4AE3',
  '#8B5CF6',
  '#3A3A3A',
] as const;

export const isHexColor = (text: string) => /^#[0-9a-f]{6}$/i.test(text);
