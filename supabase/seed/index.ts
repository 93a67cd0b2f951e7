/*
 * Fills a backend with linked demo data in a fixed order. Pictures are stored first, because later
 * steps look them up; then one database run adds people, Pages, products and their activity, and
 * the remaining steps work on the backend directly. The shared ids map carries identifiers from
 * step to step, so a step that reads a key must come after the one that sets it.
 */
import type { Backend } from '../../local/backend.ts';
import { addPaymentToCheck, addPlans } from './billing.ts';
import { addBroadcasts } from './broadcasts.ts';
import { addCases } from './cases.ts';
import { addConversations } from './conversations.ts';
import { addPageLife } from './insights.ts';
import { addBlocks, addFriends, addPages, addPeople, addProducts, type Ids } from './members.ts';
import { addModeration, addSeenPictures } from './moderation.ts';
import { storePictures } from './pictures.ts';
import { addPlatformLife } from './platform.ts';
import { addPrompts } from './prompts.ts';
import { addScans } from './scans.ts';
import { fillShops } from './shops.ts';
import { addSkinAnalyses } from './skin.ts';
import { addTickets } from './support.ts';
import { addPosts, settleNotifications } from './talk.ts';
import { addPapers, addVerifications } from './verifications.ts';

export const DEMO_PASSWORD = 'karite-2026';

/** Whom to sign in as. */
export const DEMO_LOGINS = [
  { email: 'ornella@demo.example', about: 'une membre, ses amis et sa coiffeuse' },
  { email: 'christelle@demo.example', about: 'un Profil Premium, admin d’une marque' },
  { email: 'aminata@demo.example', about: 'la propriétaire d’une boutique' },
  { email: 'clarisse@demo.example', about: 'l’équipe, avec la console d’administration' },
];

/** Fills a new backend with a living place: people, Pages, products, and what they talk about. */
export async function seedDemo(backend: Backend): Promise<void> {
  const pictures = await storePictures(backend);
  // Starts empty and is handed to the steps by reference; addPageLife, for one, reads Page and
  // account keys from it.
  const ids: Ids = new Map();
  await backend.db.run(null, async (tx) => {
    await addPeople(tx, ids, pictures, DEMO_PASSWORD);
    await addFriends(tx, ids);
    await addPages(tx, ids, pictures);
    await addPlans(tx);
    await addPaymentToCheck(tx, ids);
    await addVerifications(tx, ids);
    // The returned products feed shops, posts, cases and conversations, so this has to precede
    // them.
    const products = await addProducts(tx, ids, pictures);
    const photoOf = (name: string) => pictures('product-media', name).url;
    await fillShops({ tx, ids, products, photoOf });
    await addPageLife(tx, ids);
    await addPosts(tx, ids, products, pictures);
    await addBlocks(tx, ids);
    await settleNotifications(tx);
    await addModeration(tx, ids);
    await addCases(tx, ids, products, pictures);
    await addConversations(tx, ids, products, pictures);
    await addBroadcasts(tx, ids);
    await addPlatformLife(tx, ids);
  });
  // From here on the steps take the backend instead of tx, so they wait until the run above has
  // resolved.
  await addScans(backend, ids);
  await addSkinAnalyses(backend, ids);
  await addTickets(backend, ids);
  await addSeenPictures(backend, ids);
  await addPrompts(backend, ids);
  // Counts after the posts and other activity are in, with the current time as its argument.
  await backend.db.query('select jobs.count_popularity(now())');
  await addPapers(backend, ids);
}
