/*
 * Starts product checks and reads their results and the matching shop products from Supabase.
 * lookUpProduct returns the id under which the scan is later read, and the two query factories
 * wrap the private fetch functions with a cache key for each scan. Errors of a call are left to
 * the unwrap helpers, and the types of the rows are derived from the fetch functions.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import { PRODUCT_CARD_COLUMNS } from '#/features/catalog/product-cards';
import type { VerificationReport } from '../report';
import type { ProductLookupReply, ProductLookupRequest } from '../requests';

/** Has a product judged by its photos, and returns the id of the scan. */
export async function lookUpProduct(body: ProductLookupRequest): Promise<string> {
  const reply = await unwrapFunction<Partial<ProductLookupReply>>(
    await supabase.functions.invoke('product-lookup', { body }),
  );
  // A call can succeed and still bring no scan. Throwing here keeps the capture screen from
  // opening a result without an id.
  if (!reply?.ok || !reply.scanId) throw new Error('ERR-SCANNER: no data');
  return reply.scanId;
}

async function fetchScan(id: string) {
  // The order applies to the photos nested in the scan, not to scans, and maybeSingle gives null
  // where no row has this id.
  const scan = unwrap(
    await supabase
      .from('product_authenticity_scans')
      .select(
        'id, storage_path, decision, confidence, template_code, created_at, verification_tier, verification_report, product_authenticity_scan_media(storage_path, position)',
      )
      .eq('id', id)
      .order('position', { referencedTable: 'product_authenticity_scan_media' })
      .maybeSingle(),
  );
  if (!scan) return null;
  // The nested rows and the raw report are taken out, so that the result has them only as photos
  // and report. A scan without media rows falls back to its own storage_path, so photos has at
  // least one entry.
  const { product_authenticity_scan_media: media, verification_report, ...row } = scan;
  const photos = media.map(({ storage_path }) => storage_path);
  return {
    ...row,
    report: verification_report as unknown as VerificationReport | null,
    photos: photos.length > 0 ? photos : [row.storage_path],
  };
}

export type OwnScan = NonNullable<Awaited<ReturnType<typeof fetchScan>>>;

/** One's own scan with the paths of its photos; null for none of this id. */
export const authenticityScanQuery = (id: string) =>
  queryOptions({ queryKey: ['authenticity-scan', id], queryFn: () => fetchScan(id) });

async function fetchSuggestions(scanId: string) {
  // The inner joins make the filters on product and page drop the whole match, where otherwise it
  // would come back with an empty product. True sorts before false in descending order, and the
  // limit covers both groups: four of the very product leave room for at most six similar ones.
  const rows = unwrap(
    await supabase
      .from('product_authenticity_scan_matches')
      .select(`is_same, products!inner(${PRODUCT_CARD_COLUMNS}, pages!inner(subscription_tier))`)
      .eq('scan_id', scanId)
      .is('products.deleted_at', null)
      .neq('products.pages.subscription_tier', 'FREE')
      .order('is_same', { ascending: false })
      .order('similarity_score', { ascending: false })
      .limit(10),
  );
  // Lifts the product's columns to the top, so that a row can be given to ProductCard as it is,
  // with is_same beside them.
  return rows.map(({ products, is_same }) => ({ ...products, is_same }));
}

export type ScanSuggestion = Awaited<ReturnType<typeof fetchSuggestions>>[number];

/** What shops with a plan sell under the scanned product's name: the very product, then the most similar. */
export const scanSuggestionsQuery = (scanId: string) =>
  queryOptions({
    queryKey: ['scan-suggestions', scanId],
    queryFn: () => fetchSuggestions(scanId),
  });
