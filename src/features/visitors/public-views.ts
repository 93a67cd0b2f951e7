/*
 * Gives the app its queries for one public Page and one public product. Each query calls a fetch
 * function that first takes the answer the page may have asked for before the app started, and
 * calls the database when there is none. Both ways give a list of rows, of which the first is
 * used; its JSON column is then given a precise type. The handle or id is part of the query key,
 * so each Page and each product has its own cache entry.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { takeEarlyAnswer } from './early-answer';

/**
 * The shape given to the entries of a Page's `products`. The generated types don't describe that
 * column so closely, and the cast that applies this shape checks nothing at run time: a change in
 * what the procedure returns has to be made here by hand.
 */
interface SoldProduct {
  id: string;
  name: string;
  price_amount: number | null;
  price_currency: string;
}

/**
 * The shape given to the entries of a product's `composition`, by a cast without a check, as with
 * `SoldProduct`.
 */
interface PublicIngredient {
  /** None for one that the catalog doesn't know. */
  ingredient_id: string | null;
  inci_name: string;
  /**
   * Null is a possible value beside the three levels, so code that picks a colour or a text by
   * level has to handle it too.
   */
  risk_level: 'RED' | 'ORANGE' | 'NEUTRAL' | null;
}

/**
 * Ties an early answer, which comes without a useful type, to the row type of the procedure that
 * was asked, so both sides of the `??` below agree.
 */
type Rows<Name extends keyof Functions> = Functions[Name]['Returns'];
type Functions = Database['public']['Functions'];

/**
 * Without a row the result is null and not undefined, since TanStack Query takes undefined from a
 * query function for an error.
 */
async function fetchPublicPage(handle: string) {
  // Procedure and value together say which answer is wanted. An early answer that is an empty list
  // still counts as an answer: `??` passes it on, the first row is undefined, and the result is
  // null without a second request.
  const early = await takeEarlyAnswer('get_public_page', handle);
  const [page] =
    (early as Rows<'get_public_page'> | undefined) ??
    unwrap(await supabase.rpc('get_public_page', { p_handle: handle }));
  return page ? { ...page, products: page.products as unknown as SoldProduct[] } : null;
}

/**
 * Derived from the function, so a column added to the procedure's generated type shows up here by
 * itself. Null is taken out: this is the type of a Page that was found.
 */
export type PublicPage = NonNullable<Awaited<ReturnType<typeof fetchPublicPage>>>;

/** What anybody may see of a Page; null when there is none. */
export const publicPageQuery = (handle: string) =>
  queryOptions({ queryKey: ['public-page', handle], queryFn: () => fetchPublicPage(handle) });

/**
 * Works as `fetchPublicPage` does, with a check of the id before it.
 */
async function fetchPublicProduct(id: string) {
  // Comes before both ways of asking: a malformed id ends as null, like a product that doesn't
  // exist, and the database is not asked. A handle has no such check.
  if (!isId(id)) return null;
  const early = await takeEarlyAnswer('get_public_product', id);
  const [product] =
    (early as Rows<'get_public_product'> | undefined) ??
    unwrap(await supabase.rpc('get_public_product', { p_id: id }));
  // The other columns pass through as they are; `composition` alone gets a new type, with its
  // value unchanged.
  return product
    ? { ...product, composition: product.composition as unknown as PublicIngredient[] }
    : null;
}

/**
 * The type of a product that was found, with its `composition` already typed as ingredients.
 */
export type PublicProduct = NonNullable<Awaited<ReturnType<typeof fetchPublicProduct>>>;

/** What anybody may see of a product; null when there is none. */
export const publicProductQuery = (id: string) =>
  queryOptions({ queryKey: ['public-product', id], queryFn: () => fetchPublicProduct(id) });
