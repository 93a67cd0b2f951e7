import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';

async function fetchIngredient(id: string) {
  if (!isId(id)) return null;
  return unwrap(
    await supabase
      .from('ingredients')
      .select(
        `id, inci_name, common_names, function, description_i18n,
        ingredient_flags(id, risk_level, reason_i18n, regulation_ref)`,
      )
      .eq('id', id)
      .maybeSingle(),
  );
}

export type Ingredient = NonNullable<Awaited<ReturnType<typeof fetchIngredient>>>;

/** An ingredient of the shared catalog with its risks; null when there is none. */
export const ingredientQuery = (id: string) =>
  queryOptions({ queryKey: ['ingredient', id], queryFn: () => fetchIngredient(id) });
