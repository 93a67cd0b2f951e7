/*
 * Follows posts from the composer to the feed and the database, mostly along the paths where
 * something goes wrong. Tests intercept the photo upload, the publish_post call or the reading of
 * the feed, to drop, delay or let through a request at a chosen moment, and then check what the
 * writer sees. Where the number or content of posts matters, postsOf reads the rows directly,
 * because the screen alone cannot show that a retry made no second post. The later tests add
 * Pages: drafts kept per identity, a writer taken off a team, and a shop selling a product.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { joinTeam, makePage, type Person, publishPost } from '../person.ts';
import { button, drawPhotos, faultyControls, holdBack, openPlace } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

async function openComposer(person: Person): Promise<Page> {
  const page = await place.open(person);
  await page.getByRole('button', { name: 'Publier' }).click();
  return page;
}

const text = (page: Page) => page.getByRole('textbox', { name: 'Contenu de la publication' });
/**
 * More than one button can be called "Publier"; the last in page order is the one that sends the
 * post.
 */
const publish = (page: Page) => button(page, 'Publier').last().click();

async function postsOf(author: string) {
  // Compares with author_id, so it takes a member's id or a Page's. A post without photos gives an
  // empty array, not null, and oldest first lets callers unpack the rows in the order of
  // publishing.
  const { rows } = await place.backend.db.query<Record<string, unknown>>(
    `select p.id, type, body, visibility, cta_type, cta_product_id,
       array(select url from post_media where post_id = p.id order by position) as photos
     from posts p where author_id = $1 order by created_at`,
    [author],
  );
  return rows;
}

async function addPhotos(page: Page, files: Awaited<ReturnType<typeof drawPhotos>>) {
  // The wait starts before the click and is awaited after it. Awaiting it first would block for
  // ever, and starting it later could miss the event.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Ajouter une photo').click();
  await (await chooser).setFiles(files);
}

test('a text and then photos come out on top of the feed', async () => {
  const [writer, other] = [await place.member(), await place.member()];
  // Twelve posts by somebody else fill the feed, so that coming out on top means something.
  await place.backend.db.query(
    `insert into posts (author_account_id, type, visibility, body)
     select $1, 'TEXT', 'MEMBERS', 'Bonjour ' || n from generate_series(1, 12) n`,
    [other.id],
  );
  const page = await openComposer(writer);
  await text(page).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  // 9 × 20 characters plus 20 make exactly 200, the limit. The caret goes to the end and "plus" is
  // typed key by key; the counter must still say 200/200.
  await text(page).fill('Ma routine du soir. '.repeat(9) + 'x'.repeat(20));
  await text(page).press('End');
  await text(page).pressSequentially('plus');
  await page.getByText('200/200').waitFor();
  await publish(page);
  await page.getByText(/^Ma routine du soir/).waitFor();
  // The composer has to be gone before "Publier" is pressed again to open a new one.
  await expect.poll(() => text(page).count()).toBe(0);

  await button(page, 'Publier').click();
  await page.getByRole('tab', { name: 'Photo' }).click();
  const [first, ...photos] = await drawPhotos(page, 4);
  const gif = { name: 'a.gif', mimeType: 'image/gif', buffer: Buffer.from('GIF89a') };
  // Five files are offered with the GIF in second place. It is left out and the four others stay,
  // hence 4/6 and the notice.
  await addPhotos(page, [first!, gif, ...photos]);
  await page.getByText('4/6 photos').waitFor();
  await page.getByText('Certaines images ont été ignorées').waitFor();
  // 15 × 14 makes 210 characters, past the 200 at which the text post stopped.
  await text(page).fill('Avant, après. '.repeat(15));
  await publish(page);
  await button(page, 'Accueil').waitFor();
  const caption = page.getByText('Avant, après.');
  await caption.waitFor();
  // The news of one's own post comes in, too.
  await settled(page);
  // The position is measured from the top of the visible screen, so the range from 100 to 400
  // holds only if the new post is near the top and already scrolled into view.
  const { y } = (await caption.boundingBox())!;
  expect(y).toBeGreaterThan(100);
  expect(y).toBeLessThan(400);
  // One's own post must not be announced as news to reload. The count is read once, which is why
  // the page had to settle before.
  expect(await button(page, 'Recharger...').count()).toBe(0);
  await button(page, 'Voir plus').first().click();
  await expect.poll(() => page.getByLabel('Image jointe à la publication').count()).toBe(4);

  const [words, pictures] = await postsOf(writer.id);
  expect(words).toMatchObject({ type: 'TEXT', visibility: 'MEMBERS', photos: [] });
  expect(pictures).toMatchObject({ type: 'IMAGE', cta_type: null });
  expect(pictures!.photos).toHaveLength(4);
});

test('another try sends only what is missing, and makes no second post', async () => {
  const writer = await place.member();
  const page = await openComposer(writer);
  let uploads = 0;
  let letGo = () => {};
  const slow = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  await page.route('**/functions/v1/media-upload', async (route) => {
    // Numbers the uploads, and hides the outer `place` inside this handler. The first goes
    // through, the second fails, the third hangs until letGo, and the fourth is the retry.
    const place = ++uploads;
    if (place === 2) return route.abort();
    if (place === 3) await slow;
    return route.continue();
  });
  // The post arrives, but its answer is lost.
  let inserts = 0;
  // route.fetch really sends the first call, so the post is stored, and the abort then hides the
  // answer from the page. Later calls pass untouched.
  await page.route('**/rest/v1/rpc/publish_post', async (route) => {
    if (++inserts > 1) return route.continue();
    await route.fetch();
    await route.abort();
  });
  await page.getByRole('tab', { name: 'Photo' }).click();
  await addPhotos(page, await drawPhotos(page, 3));
  await text(page).fill('Trois teintes');

  await publish(page);
  await page.getByText('Pas encore publié. Tout est gardé ici.').waitFor();
  // With a photo missing, the post itself must not have been sent.
  expect(await postsOf(writer.id)).toHaveLength(0);
  // A photo that arrives after the failure brings nobody back to waiting.
  const arrival = page.waitForResponse('**/functions/v1/media-upload');
  // The wait for the response is set up before the upload is let go, so that a quick answer is not
  // missed.
  letGo();
  await (await arrival).finished();
  await settled(page);
  await button(page, 'Réessayer').click();
  // The feed comes up although the answer to publish_post was lost and nobody pressed again: the
  // page has to recover by itself.
  await button(page, 'Accueil').waitFor();

  // Three uploads at first and one for the photo that failed. Sending all three again would give
  // six.
  expect(uploads).toBe(4);
  const posts = await postsOf(writer.id);
  expect(posts).toHaveLength(1);
  expect(posts[0]!.photos).toHaveLength(3);
});

test('a feed that cannot be read after publishing stays as it was', async () => {
  const [writer, other] = [await place.member(), await place.member()];
  await publishPost(other, 'Lu avant');
  const page = await place.open(writer);
  await page.getByText('Lu avant').waitFor();
  await button(page, 'Publier').click();
  // Broken only after the feed has been read once, so that there is an earlier feed to keep.
  await page.route('**/rest/v1/rpc/get_feed_page', (route) => route.abort());
  await text(page).fill('Écrit dans le tunnel');
  await publish(page);
  await page.getByText('Impossible de joindre notre serveur', { exact: false }).waitFor();
  await page.getByText('Lu avant').waitFor();
  // With the route gone, pressing "Accueil" reads the feed again and brings the new post.
  await page.unroute('**/rest/v1/rpc/get_feed_page');
  await button(page, 'Accueil').click();
  await page.getByText('Écrit dans le tunnel').waitFor();
});

test('a post changed after a lost answer replaces the first one', async () => {
  const writer = await place.member();
  const page = await openComposer(writer);
  let isLost = false;
  // The first call is stored on the server but looks failed to the page; the flag lets those after
  // it through.
  await page.route('**/rest/v1/rpc/publish_post', async (route) => {
    if (isLost) return route.continue();
    isLost = true;
    await route.fetch();
    await route.abort();
  });
  // The page cannot look up its post either, so it can only say that it may be published.
  await page.route('**/rest/v1/posts?*', (route) => route.abort());
  await text(page).fill('Premier jet');
  await publish(page);
  await page.getByText('Peut-être publié').waitFor();
  await text(page).fill('Second jet');
  await publish(page);
  await button(page, 'Accueil').waitFor();
  // One row with the second text: the retry changed the stored post instead of adding another.
  expect((await postsOf(writer.id)).map(({ body }) => body)).toEqual(['Second jet']);
});

test('whoever leaves meanwhile is not disturbed, and finds a failed post again', async () => {
  const writer = await place.member();
  const page = await openComposer(writer);
  // Holds one release function for each publish_post call under way. Popping it and calling it
  // lets that call go on.
  const held: (() => void)[] = [];
  let isBroken = true;
  await page.route('**/rest/v1/rpc/publish_post', async (route) => {
    await new Promise<void>((resolve) => held.push(resolve));
    // isBroken is read after the release, so the outcome depends on its value at that moment, not
    // when the call was made.
    await (isBroken ? route.abort() : route.continue());
  });
  // Leaves the composer while its post is still under way. Waiting for one held call makes sure
  // that the request has started; the count is back at 0 after each pop, so this works a second
  // time.
  const leaveFor = async (words: string) => {
    await publish(page);
    await expect.poll(() => held.length).toBe(1);
    await button(page, 'Annuler').click();
    await button(page, words).click();
  };
  await text(page).fill('Un avis qui a pris du temps');
  await leaveFor('Publier');
  await text(page).fill('Déjà la suite');
  held.pop()!();
  await page.getByText("Ta publication n'est pas partie.").waitFor();
  // The failure must not overwrite the text that is being written now.
  await expect.poll(() => text(page).inputValue()).toBe('Déjà la suite');

  await button(page, 'Annuler').click();
  await button(page, 'Publier').click();
  // Opened again, the composer brings back the failed post rather than the newer "Déjà la suite".
  await expect.poll(() => text(page).inputValue()).toBe('Un avis qui a pris du temps');
  // Its message would cover the buttons.
  await expect.poll(() => page.getByText("Ta publication n'est pas partie.").count()).toBe(0);
  isBroken = false;
  await leaveFor('Publier');
  await text(page).fill('Encore une');
  held.pop()!();
  await page.getByText('Ta publication est en ligne.').waitFor();
  await expect.poll(() => text(page).inputValue()).toBe('Encore une');
  // The first attempt was aborted before it reached the server, so only the second left a row.
  expect(await postsOf(writer.id)).toHaveLength(1);
});

test('what one wrote waits for each identity, and can be copied when one is taken off a team', async () => {
  const [owner, writer] = [await place.member(), await place.member()];
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  await joinTeam(place.backend, shop, writer, 'EDITOR');
  const page = await openComposer(writer);
  await page.route('**/rest/v1/rpc/publish_post', async (route) => {
    // Holds the call until the writer is back among the main buttons, so the failure comes after
    // they left the composer.
    await page.getByRole('button', { name: 'Accueil' }).waitFor();
    await route.abort();
  });
  await text(page).fill('En mon nom');
  await publish(page);
  await button(page, 'Annuler').click();
  await page.getByText("Ta publication n'est pas partie.").waitFor();
  const actAs = async (name: RegExp) => {
    await button(page, 'Profil').click();
    await button(page, 'Changer de profil').click();
    await page.getByRole('button', { name }).click();
  };
  await actAs(/Chez Awa/);
  await button(page, 'Publier').click();
  // The text kept under the member's own name must not show up when they write as the Page.
  await expect.poll(() => text(page).inputValue()).toBe('');
  await text(page).fill('Au nom de la boutique');
  await settled(page);
  await place.backend.db.query('delete from page_members where page_id = $1 and account_id = $2', [
    shop,
    writer.id,
  ]);
  await place.backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    writer.id,
  ]);
  // The Page's draft can no longer be published by this writer, so its words are shown in a dialog
  // before they are lost.
  const lost = page.getByRole('dialog', { name: 'Garde ce que tu écrivais' });
  await lost.getByText('Au nom de la boutique').waitFor();
  await button(page, 'Fermer').click();
  // Back under their own name, the writer finds the draft that failed at the start.
  await expect.poll(() => text(page).inputValue()).toBe('En mon nom');
});

test('a post that was on its way when its writer lost the Page waits under their own name', async () => {
  const [owner, writer] = [await place.member(), await place.member()];
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  await joinTeam(place.backend, shop, writer, 'EDITOR');
  const page = await place.open(writer, '/', shop);
  await button(page, 'Publier').click();
  await text(page).fill('Au nom de la boutique');
  // The post is held on its way, so that the membership can be removed between sending and
  // arrival.
  const letGo = await holdBack(page, '**/rest/v1/rpc/publish_post');
  await publish(page);
  await button(page, 'Annuler').click();
  await button(page, 'Accueil').waitFor();
  await place.backend.db.query('delete from page_members where page_id = $1 and account_id = $2', [
    shop,
    writer.id,
  ]);
  await page.getByText(/Tu ne fais plus partie de l'équipe/).waitFor();
  // Let go only once the page has told the writer that they left the team; the call then fails,
  // and the text must turn up in their own composer.
  letGo();
  await page.getByText("Ta publication n'est pas partie.").waitFor();
  await button(page, 'Publier').click();
  await expect.poll(() => text(page).inputValue()).toBe('Au nom de la boutique');
});

test('a shop with a plan sells a product with its own photo', async () => {
  const owner = await place.member();
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  const { db } = place.backend;
  // Makes Savon 01 to Savon 11 and gives a photo to the last one. PostgreSQL runs the `photo`
  // insert although the final select does not read from it.
  const { rows } = await db.query<{ id: string }>(
    `with made as (
       insert into products (page_id, name)
       select $1, 'Savon ' || to_char(n, 'FM00') from generate_series(1, 11) n returning id, name),
     photo as (
       insert into product_media (product_id, url)
       select id, 'product-media/savon.jpg' from made where name = 'Savon 11')
     select id from made where name = 'Savon 11'`,
    [shop],
  );
  const page = await place.open(owner);
  // Writes the active identity into the browser's storage; the full load of /post that follows
  // starts with the shop as author.
  await page.evaluate(
    (pageId) =>
      localStorage.setItem(
        'dedevav:activeIdentity',
        JSON.stringify({ type: 'PAGE', pageId, pageName: 'Chez Awa', pageAvatarUrl: null }),
      ),
    shop,
  );
  await page.goto('/post');
  // Without a plan the button carries "Premium" in its name, and pressing it explains why instead
  // of choosing it.
  await button(page, 'Achète maintenant – Premium').click();
  await page.getByText('Réservée pour les pages avec un abonnement').waitFor();

  await db.query(`update pages set subscription_tier = 'PRO' where id = $1`, [shop]);
  await page.reload();
  await button(page, 'Achète maintenant').click();
  await text(page).fill('Le savon de la semaine');
  // Text alone is not enough for this kind of post: a product has to be chosen first.
  await expect.poll(() => button(page, 'Publier').isDisabled()).toBe(true);
  await button(page, 'Charger plus de produits').click();
  await button(page, 'Savon 11').click();
  // Savon 11 came with the further products; with none left to fetch, the button must go.
  await expect.poll(() => button(page, 'Charger plus de produits').count()).toBe(0);
  await page.getByRole('switch', { name: 'Utiliser la photo du produit' }).click();
  await page.getByText('La ou les photo(s) déjà en boutique').waitFor();
  await publish(page);
  await button(page, 'Accueil').waitFor();
  await page.getByText('Le savon de la semaine').waitFor();
  // Matching against an array also checks its length, so there is exactly one post. Its photo has
  // the address of the product's own, so nothing was uploaded again.
  expect(await postsOf(shop)).toMatchObject([
    {
      type: 'IMAGE',
      visibility: 'PUBLIC',
      cta_type: 'BUY_NOW',
      cta_product_id: rows[0]!.id,
      photos: ['product-media/savon.jpg'],
    },
  ]);

  const buyer = await place.open(await place.member());
  await button(buyer, 'Achète maintenant').click();
  await expect.poll(() => new URL(buyer.url()).pathname).toBe(`/produit/${rows[0]!.id}`);
  await buyer.goBack();
  // Suspended after the buyer's feed was shown, so pressing the button has to lead to the notice
  // even from a post already on screen.
  await db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [shop]);
  await button(buyer, 'Achète maintenant').click();
  await button(buyer, 'Boutique suspendue').waitFor();
});
