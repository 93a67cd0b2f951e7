import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import { type Ingredient, ingredientQuery } from '#/features/catalog/ingredients';
import { sendChange } from '../kit/send-change';
import type { IngredientEntry, RiskLevel } from './ingredient-form';

const PAGE_SIZE = 10;
const LISTS = ['admin', 'ingredients'];

const reloadLists = () => queryClient.invalidateQueries({ queryKey: LISTS });

/** The names that shops typed and the catalog doesn't know, those of most products first. */
export const pendingNamesQuery = (search: string) =>
  procedurePages({
    queryKey: [...LISTS, 'pending', search],
    size: PAGE_SIZE,
    read: async (page) =>
      unwrap(
        await supabase.rpc('admin_search_pending_ingredients', {
          p_query: search || null,
          ...page,
        }),
      ),
  });

/** The first products that hold a name, each with the number of them all. */
export const affectedProductsQuery = (name: string) =>
  queryOptions({
    queryKey: ['admin', 'affected products', name],
    queryFn: async () =>
      unwrap(
        await supabase.rpc('admin_get_pending_ingredient_products', {
          p_suggested_name: name,
          p_limit: PAGE_SIZE,
          p_offset: 0,
        }),
      ),
  });

/** Returns how many entries of formulas now have this ingredient. */
export async function linkPendingName(name: string, ingredientId: string): Promise<number> {
  const linked = unwrap(
    await supabase.rpc('admin_resolve_pending_ingredient_existing', {
      p_suggested_name: name,
      p_ingredient_id: ingredientId,
    }),
  );
  void reloadLists();
  return linked;
}

/** Returns how many entries of formulas now have the new ingredient. */
export async function createIngredient(
  name: string,
  { inciName, description, commonNames }: IngredientEntry,
  risk: { level: RiskLevel; reason: string } | null,
): Promise<number> {
  const [made] = unwrap(
    await supabase.rpc('admin_create_ingredient_and_resolve', {
      p_suggested_name: name,
      p_inci_name: inciName,
      p_description: description,
      p_common_names: commonNames,
      p_risk_level: risk?.level ?? null,
      p_reason: risk?.reason ?? null,
    }),
  );
  void reloadLists();
  return made?.resolved_count ?? 0;
}

export const catalogQuery = (search: string) =>
  procedurePages({
    queryKey: [...LISTS, 'catalog', search],
    size: PAGE_SIZE,
    read: async (page) =>
      unwrap(await supabase.rpc('list_ingredients_catalog', { p_query: search || null, ...page })),
  });

/** Takes the ingredient as it stood on the screen: what somebody else changed since is not overwritten. */
export async function updateIngredient(
  { id, inci_name, common_names, description_i18n }: Ingredient,
  entry: IngredientEntry,
): Promise<void> {
  await sendChange(
    supabase.rpc('admin_update_ingredient', {
      p_ingredient_id: id,
      p_inci_name: entry.inciName,
      p_description: entry.description,
      p_common_names: entry.commonNames,
      p_seen: { inci_name, common_names, description_i18n },
    }),
    ingredientQuery(id).queryKey,
  );
  void reloadLists();
}

export const updateFlagReason = (
  ingredientId: string,
  { id, reason_i18n }: Ingredient['ingredient_flags'][number],
  reason: string,
) =>
  sendChange(
    supabase.rpc('admin_update_ingredient_flag_reason', {
      p_flag_id: id,
      p_reason: reason,
      p_seen: { reason_i18n },
    }),
    ingredientQuery(ingredientId).queryKey,
  );
