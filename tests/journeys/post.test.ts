import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { joinTeam, makePage, publishPost } from '../person.ts';
import { makeAccount, signInHere } from './accounts.ts';
import { button, faultyControls, holdBack, openPlace } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();
const query = async <T>(sql: string, values: unknown[] = []) =>
  (await place.backend.db.query<T>(sql, values)).rows;

const QUESTION = 'Qui connaît un bon salon ? ';

const comment = (page: Page) => page.getByRole('textbox', { name: 'Nouveau commentaire' });
const postEditor = (page: Page) => page.getByRole('textbox', { name: 'Modifier la publication' });
/** Opens the author's post from the texts of her profile. */
async function openText(page: Page) {
  await page.getByText('Texte', { exact: true }).filter({ visible: true }).click();
  await page.getByText('Qui connaît un bon salon ?').filter({ visible: true }).click();
}

test('reactions and answers show on the author’s screen as they are given', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  // Long enough for the discussion to begin below the screen.
  const address = `/post/${await publishPost(anna, QUESTION.repeat(60), { type: 'IMAGE' })}`;
  const [hers, mine] = [await place.open(bea, address), await place.open(anna, address)];
  await mine.getByText("Aucun commentaire pour l'instant — sois la première.").waitFor();
  await settled(mine);

  await button(hers, 'Aimer').click();
  await expect.poll(() => button(mine, 'Aimer').first().textContent()).toContain('1');
  await button(hers, 'Retirer ma réaction').click({ delay: 800 });
  await button(hers, 'Ça me met en colère').click();
  await expect.poll(() => button(hers, 'Retirer ma réaction').textContent()).toBe('😠0');
  await expect.poll(() => button(mine, 'Aimer').first().textContent()).toContain('0');

  // What Anna is typing outlives the news that come meanwhile.
  await comment(mine).fill('Je cherche surtout');
  await comment(hers).fill('Celui de la place');
  await button(hers, 'Envoyer').click();
  await mine.getByText('Celui de la place').waitFor();
  await expect.poll(() => comment(mine).inputValue()).toBe('Je cherche surtout');

  await button(mine, 'Répondre').click();
  await mine.getByText('Réponse à Bea').waitFor();
  await comment(mine).fill('Merci, ils ouvrent quand ?');
  await button(mine, 'Envoyer').click();
  const [answer, field] = [mine.getByText('Merci, ils ouvrent quand ?'), comment(mine)];
  await answer.waitFor();
  await expect
    .poll(async () => (await answer.boundingBox())!.y - (await field.boundingBox())!.y)
    .toBeLessThan(-20);
  await button(hers, 'Afficher 1 réponse').click();
  await hers.getByText('@bea.').waitFor();
  await expect.poll(() => faultyControls(hers)).toEqual([]);
});

test('a comment or a share that could not be sent stays, and is sent once', async () => {
  const anna = await place.member('Anna');
  const post = await publishPost(anna, QUESTION);
  const page = await place.open(anna, `/post/${post}`);
  await button(page, 'Envoyer').click();
  await page.getByText("Écris quelque chose avant d'envoyer").waitFor();

  await comment(page).fill('Le réseau est capricieux');
  let arrives = false;
  await page.route('**/rest/v1/comments*', async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    if (arrives) await route.fetch();
    await route.abort();
  });
  await button(page, 'Envoyer').click();
  const failure = page.getByText('Impossible de joindre notre serveur', { exact: false });
  await failure.waitFor();
  await expect.poll(() => comment(page).inputValue()).toBe('Le réseau est capricieux');
  // Now the comment arrives, and its answer does not: it shows, and nothing says that it failed.
  arrives = true;
  await button(page, 'Envoyer').click();
  await expect.poll(() => comment(page).inputValue()).toBe('');
  await failure.waitFor({ state: 'detached' });
  await page.unroute('**/rest/v1/comments*');
  expect(await query('select body from comments where post_id = $1', [post])).toHaveLength(1);

  await page.route('**/rest/v1/shares*', async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    await route.fetch();
    await route.abort();
  });
  await button(page, 'Partager').click();
  const words = page.getByRole('textbox', { name: 'Commentaire de partage' });
  await words.fill('À lire');
  await button(page, 'Partager').last().click();
  await page.getByText('Impossible de joindre notre serveur', { exact: false }).waitFor();
  await page.unroute('**/rest/v1/shares*');
  await button(page, 'Partager').last().click();
  await expect.poll(() => words.count()).toBe(0);
  expect(await query('select comment from shares where post_id = $1', [post])).toHaveLength(1);
});

test('authors change and delete what they wrote; a post that is gone says so', async () => {
  const [anna, bea] = [await place.member('Annabelle'), await place.member('Bea')];
  const post = await publishPost(anna, QUESTION);
  await anna.client
    .from('comments')
    .insert({ post_id: post, author_account_id: anna.id, body: 'Une faute' });
  const gone = await publishPost(anna, 'Déjà supprimée');
  const page = await place.open(anna, '/');
  const text = postEditor(page);
  // Somebody else of a Page, or she on another device, may have changed what is still shown here.
  const correct = (body: string) => query('update posts set body = $2 where id = $1', [post, body]);
  await page.getByText('Déjà supprimée').waitFor();
  await query('delete from posts where id = $1', [gone]);
  await button(page, "Plus d'options").first().click();
  await button(page, 'Modifier').click();
  await page.getByText("Cette publication n'existe pas ou n'est plus disponible.").waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => page.getByText('Déjà supprimée').count()).toBe(0);
  await correct(`${QUESTION}Merci`);
  await button(page, "Plus d'options").first().click();
  await button(page, 'Modifier').click();
  await expect.poll(() => text.inputValue()).toBe(`${QUESTION}Merci`);
  await button(page, 'Enregistrer').click();
  await page.getByText(`${QUESTION}Merci`).waitFor();
  await page.getByText('Annabelle', { exact: true }).click();
  await openText(page);
  await page.getByText('Une faute').waitFor();
  await button(page, "Plus d'options").last().click();
  await button(page, 'Modifier').click();
  const editor = page.getByRole('textbox', { name: 'Modifier le commentaire' });
  await expect.poll(() => editor.evaluate((field) => field === document.activeElement)).toBe(true);
  await editor.fill('Sans faute');
  await button(page, 'Enregistrer').click();
  await editor.waitFor({ state: 'detached' });
  // Held, a comment opens its menu, too.
  await page.getByText('Sans faute').click({ delay: 1000 });
  await button(page, 'Supprimer').click();
  await button(page, 'Supprimer').click();
  await page.getByText("Aucun commentaire pour l'instant — sois la première.").waitFor();

  const postMenu = page.getByRole('button', { name: "Plus d'options" }).last();
  await postMenu.click();
  await correct('Trouvé !');
  await button(page, 'Modifier').click();
  await expect.poll(() => text.inputValue()).toBe('Trouvé !');
  // Nothing was typed here that could undo what is corrected meanwhile.
  await correct('Trouvé.');
  await button(page, 'Enregistrer').click();
  await text.waitFor({ state: 'detached' });
  await postMenu.click();
  await button(page, 'Modifier').click();
  await expect.poll(() => text.inputValue()).toBe('Trouvé.');
  await text.fill('Trouvé, merci !');
  await button(page, 'Enregistrer').click();
  await text.waitFor({ state: 'detached' });
  await page.getByText('Trouvé, merci !').last().waitFor();
  const hers = await place.open(bea, `/post/${post}`);
  await hers.getByText("Aucun commentaire pour l'instant — sois la première.").waitFor();
  // Live updates connect, and read the post once more.
  await settled(hers);
  const remove = async () => {
    await postMenu.click();
    await button(page, 'Supprimer la publication').click();
    await button(page, 'Supprimer').click();
    await expect.poll(() => new URL(page.url()).pathname).toBe('/');
  };
  await remove();
  await expect.poll(() => page.getByText('Trouvé, merci !').count()).toBe(0);
  const feeds = page.getByRole('button', { name: 'Accueil', exact: true, includeHidden: true });
  expect(await feeds.count()).toBe(1);
  // Where the app was opened on the profile, that is what lies behind.
  await publishPost(anna, QUESTION);
  await page.goto('/profile');
  await openText(page);
  await remove();
  await settled(page);
  await page.goBack();
  await expect.poll(() => new URL(page.url()).pathname).toBe('/profile');

  await comment(hers).fill('Trop tard ?');
  await button(hers, 'Envoyer').click();
  await hers.getByText("Cette publication ou ce commentaire n'existe plus.").waitFor();
  await hers.reload();
  await hers.getByText("Cette publication n'existe pas ou n'est plus disponible.").waitFor();
});

test('the feed follows a deleted post whose link led by the sign-in', async () => {
  const id = await makeAccount(place.backend, 'awa@example.com');
  const [post] = await query<{ id: string }>(
    `insert into posts (author_account_id, body, type, visibility) values ($1, 'Un essai', 'TEXT', 'MEMBERS') returning id`,
    [id],
  );
  const page = await place.device();
  await page.goto(`/post/${post!.id}`);
  await signInHere(page, 'awa@example.com');
  await page.getByText('Un essai').waitFor();
  await settled(page);
  await page.getByRole('button', { name: "Plus d'options" }).last().click();
  await button(page, 'Supprimer la publication').click();
  await button(page, 'Supprimer').click();
  await page.waitForURL((url) => url.pathname === '/');
});

test('what is being typed is not lost with the post', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  const post = await publishPost(anna, QUESTION);
  await anna.client
    .from('comments')
    .insert({ post_id: post, author_account_id: anna.id, body: 'Personne ?' });
  const page = await place.open(bea, `/post/${post}`);
  await page.getByText('Personne ?').waitFor();
  await comment(page).fill('Celui de la place');
  const hers = await place.open(anna, `/post/${post}`);
  await button(hers, "Plus d'options").first().click();
  await button(hers, 'Modifier').click();
  await postEditor(hers).fill('Qui connaît un salon ouvert le lundi ?');
  await Promise.all([settled(page), settled(hers)]);
  await anna.client.rpc('delete_post', { p_post_id: post });
  await page.getByText("Cette publication n'existe pas ou n'est plus disponible.").waitFor();
  await page.getByText('Celui de la place').waitFor();
  await button(page, 'Copier').waitFor();
  await hers.getByText("Cette publication n'existe pas ou n'est plus disponible.").waitFor();
  await button(hers, 'Enregistrer').click();
  await hers.getByText("n'existe plus", { exact: false }).waitFor();
  expect(await postEditor(hers).inputValue()).toBe('Qui connaît un salon ouvert le lundi ?');
});

test('a reply begun while a comment is on its way is a reply', async () => {
  const anna = await place.member('Anna');
  const post = await publishPost(anna, QUESTION);
  const address = `/post/${post}`;
  const page = await place.open(anna, address);
  await comment(page).fill('Celui de la place');
  await button(page, 'Envoyer').click();
  await page.getByText('Celui de la place').waitFor();
  await expect.poll(() => comment(page).inputValue()).toBe('');

  const letGo = await holdBack(page, '**/rest/v1/comments');
  await comment(page).fill('Ou celui du marché');
  await button(page, 'Envoyer').click();
  await button(page, 'Répondre').click();
  await comment(page).fill('Il ferme à midi');
  letGo();
  await page.getByText('Ou celui du marché').waitFor();
  await button(page, 'Envoyer').click();
  await button(page, 'Masquer les réponses').waitFor();
  expect(
    await query('select body from comments where post_id = $1 and parent_comment_id is not null', [
      post,
    ]),
  ).toHaveLength(1);
});

test('a comment that is being typed outlives a change of who acts', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  const shop = await makePage(place.backend, anna, { name: 'Maison Anna' });
  await joinTeam(place.backend, shop, bea, 'EDITOR');
  const post = await publishPost(anna, QUESTION);
  const page = await place.open(bea, '/switch-profile');
  await page.getByRole('button', { name: /Maison Anna/ }).click();
  await page.getByText('Qui connaît un bon salon ?').first().click();
  await comment(page).fill('Chez nous, bien sûr');
  await settled(page);
  await query('delete from page_members where page_id = $1 and account_id = $2', [shop, bea.id]);
  await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [bea.id]);
  await page.getByText(/Tu ne fais plus partie de l'équipe/).waitFor();
  await expect.poll(() => comment(page).inputValue()).toBe('Chez nous, bien sûr');
  await button(page, 'Envoyer').click();
  await expect.poll(() => comment(page).inputValue()).toBe('');
  expect(await query('select author_account_id from comments where post_id = $1', [post])).toEqual([
    { author_account_id: bea.id },
  ]);
});

test('a shop’s buttons lead to the product, to nothing while it is suspended, and to a talk', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  const shop = await makePage(place.backend, anna, { name: 'Maison Anna', tier: 'BUSINESS' });
  const [product] = await query<{ id: string }>(
    `insert into products (page_id, name) values ($1, 'Savon') returning id`,
    [shop],
  );
  const asShop = { author_account_id: null, author_page_id: shop, visibility: 'PUBLIC' };
  const sale = await publishPost(anna, QUESTION, {
    ...asShop,
    cta_type: 'BUY_NOW',
    cta_product_id: product!.id,
  });
  const talk = await publishPost(anna, QUESTION, { ...asShop, cta_type: 'MESSAGE' });

  const page = await place.open(bea, `/post/${sale}`);
  await button(page, 'Achète maintenant').click();
  await expect.poll(() => new URL(page.url()).pathname).toBe(`/produit/${product!.id}`);
  await query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [shop]);
  await page.goto(`/post/${sale}`);
  await button(page, 'Achète maintenant').click();
  await button(page, 'Boutique suspendue').waitFor();
  expect(new URL(page.url()).pathname).toBe(`/post/${sale}`);
  expect(await query('select cta_type, account_id from post_cta_clicks')).toEqual([
    { cta_type: 'BUY_NOW', account_id: bea.id },
  ]);

  await query(`update pages set verification_status = 'VERIFIED' where id = $1`, [shop]);
  await page.goto(`/post/${talk}`);
  await button(page, 'Message').click();
  await page.getByRole('textbox', { name: 'Écris ton message…' }).fill('Vous livrez à Dolisie ?');
  await button(page, 'Envoyer').last().click();
  await expect.poll(() => new URL(page.url()).pathname).not.toBe(`/post/${talk}`);
  const [sent] = await query<{ conversation_id: string }>(
    'select conversation_id, source_post_id, sender_account_id from messages',
  );
  expect(sent).toMatchObject({ source_post_id: talk, sender_account_id: bea.id });
  expect(new URL(page.url()).pathname).toContain(sent!.conversation_id);
});

test('statistics count each reader once, and are the author’s alone', async () => {
  const [anna, bea, chloe] = [
    await place.member('Anna'),
    await place.member('Bea'),
    await place.member('Chloe'),
  ];
  const post = await publishPost(anna, QUESTION);
  for (const reader of [bea, chloe]) {
    const page = await place.open(reader, `/post/${post}`);
    await page.getByText('Qui connaît un bon salon ?').first().waitFor();
    await page.reload();
    await comment(page).waitFor();
  }
  const hers = await place.open(bea, `/post/stats/${post}`);
  await hers.getByText('Statistiques indisponibles pour ce compte.').waitFor();

  const mine = await place.open(anna, `/post/${post}`);
  await mine.getByText('Statistiques…').click();
  const views = mine.getByText('Vues', { exact: true }).locator('..');
  await expect.poll(() => views.textContent()).toBe('2Vues');
  expect(await mine.getByText('Interactions totales').count()).toBe(0);

  await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [anna.id]);
  await mine.reload();
  for (const part of ['Partages', 'Villes les plus représentées', 'Personnes ayant partagé']) {
    await mine.getByText(part, { exact: true }).waitFor();
  }
});
