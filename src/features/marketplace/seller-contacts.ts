import { type ActiveActor, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { insertOnce } from '#/core/sending-ids';

/** Lets the shop know that the acting identity is interested in a product. */
export async function contactSeller(
  actor: ActiveActor,
  productId: string,
  /** The control it came from. */
  source: string,
  /** The same for every try of one contact. */
  id: string,
): Promise<void> {
  const buyer = idColumns(actor, 'buyer_');
  await insertOnce('seller_contacts', { id, ...buyer, product_id: productId, source });
}

/** The Page that sells a product. */
export async function sellerOf(productId: string): Promise<string> {
  const product = unwrap(
    await supabase.from('products').select('page_id').eq('id', productId).single(),
  );
  return product.page_id;
}
