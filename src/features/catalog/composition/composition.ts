/*
 * Reads and changes what a product contains, and searches the catalog of ingredients. The queries
 * are option objects that a component hands to `useQuery`, and their results pass through
 * `unwrap`. The row type is derived from the select text, so a column added there reaches the
 * components without a second declaration.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';

async function fetchComposition(productId: string) {
  // A malformed id from the route gives an empty list without a request.
  if (!isId(productId)) return [];
  // The id breaks ties between equal positions, so the order stays the same from one fetch to the
  // next.
  return unwrap(
    await supabase
      .from('product_ingredients')
      .select(
        `id, ingredient_id, suggested_name,
        ingredients(inci_name, description_i18n, ingredient_flags(risk_level, reason_i18n))`,
      )
      .eq('product_id', productId)
      .order('position')
      .order('id'),
  );
}

export type CompositionRow = Awaited<ReturnType<typeof fetchComposition>>[number];

/** What is in a product, in the order of its formula. */
export const compositionQuery = (productId: string) =>
  queryOptions({
    queryKey: ['product', productId, 'composition'],
    queryFn: () => fetchComposition(productId),
  });

/** The most serious flag of an ingredient. */
export function topFlag(row: CompositionRow) {
  // A pending row has no ingredient and so no flags. The search goes by level, not by place:
  // [ORANGE, RED] gives the RED one. Flags of other levels are never returned.
  const flags = row.ingredients?.ingredient_flags ?? [];
  return (
    flags.find(({ risk_level }) => risk_level === 'RED') ??
    flags.find(({ risk_level }) => risk_level === 'ORANGE')
  );
}

export const ingredientSearchQuery = (text: string) =>
  queryOptions({
    queryKey: ['ingredient-search', text],
    // Runs from two characters on: "a" asks nothing, "al" asks for at most 15 matches.
    queryFn: async () =>
      unwrap(await supabase.rpc('search_ingredients_by_name', { p_query: text, p_limit: 15 })),
    enabled: text.length >= 2,
  });

/** An ingredient of the catalog by its id, or one that it does not know by its name. */
export type Addition = { name: string; ingredientId: string | null };

/**
 * Sends removals and additions in a single call. Each addition carries either an id or a name,
 * never both: { name: "Aloe", ingredientId: null } becomes a null `ingredient_id` with "Aloe" as
 * `suggested_name`, while a known ingredient goes by its id alone.
 */
export async function changeComposition(
  productId: string,
  removedIds: string[],
  additions: Addition[],
): Promise<void> {
  unwrap(
    await supabase.rpc('change_composition', {
      p_product_id: productId,
      p_removed_ids: removedIds,
      p_added: additions.map(({ name, ingredientId }) => ({
        ingredient_id: ingredientId,
        suggested_name: ingredientId ? null : name,
      })),
    }),
  );
}
