import type { ActiveActor } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** Lets the shop know that the acting identity is interested in a product. */
export async function contactSeller(
  actor: ActiveActor,
  productId: string,
  /** The control it came from. */
  source: string,
): Promise<void> {
  const buyer =
    actor.kind === 'PAGE' ? { buyer_page_id: actor.pageId } : { buyer_account_id: actor.accountId };
  unwrap(
    await supabase.from('seller_contacts').insert({ ...buyer, product_id: productId, source }),
  );
}
