import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import { ingredientQuery } from '#/features/catalog/ingredients';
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

export async function updateIngredient(
  id: string,
  { inciName, description, commonNames }: IngredientEntry,
): Promise<void> {
  unwrap(
    await supabase.rpc('admin_update_ingredient', {
      p_ingredient_id: id,
      p_inci_name: inciName,
      p_description: description,
      p_common_names: commonNames,
    }),
  );
  void reloadLists();
  await queryClient.invalidateQueries(ingredientQuery(id));
}

export async function updateFlagReason(
  ingredientId: string,
  flagId: string,
  reason: string,
): Promise<void> {
  unwrap(
    await supabase.rpc('admin_update_ingredient_flag_reason', {
      p_flag_id: flagId,
      p_reason: reason,
    }),
  );
  await queryClient.invalidateQueries(ingredientQuery(ingredientId));
}
