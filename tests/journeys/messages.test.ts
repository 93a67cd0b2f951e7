/*
 * Follows messages and notifications between people, or between a person and a shop, with both
 * sides open in the browser or one of them acting through its API client. Conversations are made
 * on the server by `openTalk` or `askShop`, or by pressing through the page, and rows read back
 * from there show what was really stored, whatever the screen says. Networks that fail are played
 * with routes: aborting a request loses it, while fetching and then aborting stores it and loses
 * the answer. Fixed waits stand where a test proves that nothing moved or changed, as there is no
 * event to wait for.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { unsubscribeLink } from '../../supabase/functions/_shared/unsubscribe.ts';
import { makePage, type Person, publishPost } from '../person.ts';
import { button, faultyControls, holdBack, openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();

/**
 * Milliseconds between press and release, long enough to open the menu of a message.
 */
const LONG_PRESS = { delay: 1000 };
const PHOTO = 'supabase/seed/media/tresses.jpg';

/**
 * Gives the address of the conversation, so tests that need its id cut off the leading slash.
 */
async function openTalk(from: Person, to: Person): Promise<string> {
  const { data } = await from.client.rpc('start_direct_conversation', {
    p_other_account_id: to.id,
  });
  return `/${data.id}`;
}

async function write(page: Page, text: string) {
  await page.getByRole('textbox', { name: 'Nouveau message' }).fill(text);
  await button(page, 'Envoyer').click();
}

test('a first message arrives while the other one looks, and is read', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob Makaya')];
  // Bob's list is open and empty before Ana writes, so her message has to turn up there without a
  // reload.
  const inbox = await place.open(bob, '/messages');
  await inbox.getByRole('heading', { name: 'Discussions' }).waitFor();
  await inbox.getByText("Aucune conversation pour l'instant.").waitFor();

  const page = await place.open(ana, '/messages');
  await button(page, 'Nouvelle conversation').first().click();
  await page.getByRole('searchbox').fill('ma');
  await page.getByRole('button', { name: /Bob Makaya/ }).click();
  await page.getByText("Aucun message pour l'instant.").waitFor();
  await write(page, ' Bonjour ');
  await page.getByRole('article').getByText('Bonjour', { exact: true }).waitFor();

  // The `s` flag lets the dot cross line breaks between the name and the text.
  const row = inbox.getByRole('button', { name: /Ana.*Bonjour/s });
  await row.waitFor();
  await inbox.getByLabel('Non lu').waitFor();
  await expect.poll(() => faultyControls(inbox)).toEqual([]);
  await row.click();
  await inbox.getByRole('article').getByText('Bonjour').waitFor();
  await button(inbox, 'Retour').last().click();
  await row.waitFor();
  await inbox.getByLabel('Non lu').waitFor({ state: 'detached' });

  await page.getByRole('article').getByText('Bonjour').click(LONG_PRESS);
  await button(page, 'Voir les détails du message').click();
  await page.getByText(/Lu à/).waitFor();
  await page.keyboard.press('Escape');

  // Eighty letters without a break: the bubble has to wrap them, or it grows out past the left
  // edge and `x` goes below 0.
  await write(page, `https://example.com/${'a'.repeat(80)}`);
  const address = page.getByRole('article').filter({ hasText: 'example.com' });
  // The message is drawn anew when the server has it.
  await expect.poll(async () => (await address.boundingBox())?.x).toBeGreaterThan(0);
});

test('what the network held up is kept, and sent once', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const page = await place.open(ana, await openTalk(ana, bob));
  await page.getByText("Aucun message pour l'instant.").waitFor();
  const sending = '**/rest/v1/messages*';
  await page.route(sending, (route) => route.abort());
  await write(page, 'Tu es là ?');
  const message = page.getByRole('article').getByText('Tu es là ?');
  await message.waitFor();
  const again = button(page, 'Réessayer');
  await again.waitFor({ timeout: 60_000 });
  // Now the message gets there, but its answer does not.
  await page.unroute(sending);
  // To the page this fails like before, though the message is stored. The next attempt must not
  // store it twice.
  await page.route(sending, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await again.click();
  await again.waitFor({ state: 'detached' });
  await expect
    .poll(async () => (await bob.client.from('messages').select('body')).data)
    .toEqual([{ body: 'Tu es là ?' }]);
  await page.unroute(sending);
  await page.reload();
  await message.waitFor();
  await again.waitFor({ state: 'detached' });
  // The stored message and the copy kept on the device must be shown as one.
  await expect.poll(() => message.count()).toBe(1);
  // Read from the table itself, past what a client is allowed to see. No columns are selected, as
  // the number of rows is what counts.
  const { rows } = await place.backend.db.query(`select from messages where body = 'Tu es là ?'`);
  expect(rows).toHaveLength(1);
});

test('a conversation opened from the list can be written in while nothing of it loads', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const talk = await openTalk(ana, bob);
  await bob.client
    .from('messages')
    .insert({ conversation_id: talk.slice(1), sender_account_id: bob.id, body: 'Tu viens ?' });
  const page = await place.open(ana, '/messages');
  const row = page.getByRole('button', { name: /Tu viens/ });
  await row.waitFor();
  // The braces cover both functions, the one for the list and the one for the thread. Sending
  // takes another path and stays open.
  const reads = '**/rpc/get_{conversations,messages}*';
  await page.route(reads, (route) => route.fulfill({ status: 400, json: { message: 'x' } }));
  // Waited for from before the click, so a quick answer isn't missed.
  const failures = ['get_conversations', 'get_messages'].map((name) =>
    page.waitForResponse((response) => response.url().includes(name)),
  );
  await row.click();
  const field = page.getByRole('textbox', { name: 'Nouveau message' });
  // Typed before both failures are known to be in, so the draft has to outlive the error being
  // shown.
  await field.fill('Oui, j’arrive');
  await Promise.all(failures);
  await button(page, 'Réessayer').waitFor();
  expect(await field.inputValue()).toBe('Oui, j’arrive');

  await page.unroute(reads);
  // 'Réessayer' is left alone: the thread has to load without it.
  await button(page, 'Envoyer').click();
  await page.getByRole('article').getByText('Tu viens ?').waitFor();
  await page.getByRole('article').getByText('Oui, j’arrive').waitFor();
});

test('what waits for the network keeps its order, and leaves when the app is opened again', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const talk = await openTalk(ana, bob);
  const page = await place.open(ana, talk);
  await page.getByText("Aucun message pour l'instant.").waitFor();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Joindre une photo').click();
  await (await choosing).setFiles(PHOTO);
  await page.getByText('Photo prête à être envoyée').waitFor();
  // Blocks the upload and the messages alike, as the photo goes by a path of its own.
  const isDown = '**/{rest,functions}/v1/{messages,media-upload}*';
  await page.route(isDown, (route) => route.abort());
  await write(page, 'La photo');
  await write(page, 'Un');
  await button(page, 'Réessayer').waitFor({ timeout: 60_000 });
  // Written after an earlier one has failed, it has to queue behind it and not go ahead.
  await write(page, 'Deux');
  await page.getByRole('article').getByText('Deux', { exact: true }).waitFor();
  // Loading another address ends the page's memory, so what waits must have been kept on the
  // device. The app is then opened at its start, with the conversation closed, and has to send
  // from there.
  await page.goto('/privacy-policy');
  await page.unroute(isDown);
  await page.goto('/');
  const sent = async () =>
    (await bob.client.from('messages').select('type, body').order('created_at')).data;
  await expect.poll(sent, { timeout: 30_000 }).toEqual([
    { type: 'IMAGE', body: 'La photo' },
    { type: 'TEXT', body: 'Un' },
    { type: 'TEXT', body: 'Deux' },
  ]);
});

/** Bob has asked Ana's shop something. */
async function askShop() {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const shop = await makePage(place.backend, ana, { name: 'Chez Awa' });
  const { data: talk } = await bob.client.rpc('start_page_conversation', { p_page_id: shop });
  await bob.client
    .from('messages')
    .insert({ conversation_id: talk, sender_account_id: bob.id, body: 'Ouvert demain ?' });
  return { ana, bob, shop, talk };
}

test('news for a Page opens its conversation, whoever its reader acts as', async () => {
  const { ana, bob, shop, talk } = await askShop();
  // Opened without the shop as third argument, so Ana acts as herself and the conversation has to
  // make her write as the shop.
  const page = await place.open(ana, `/${talk}`);
  await page.getByRole('article').getByText('Ouvert demain ?').waitFor();
  await write(page, 'Oui, dès 9 h');
  await expect
    .poll(async () => (await bob.client.from('messages').select('sender_page_id')).data)
    .toEqual([{ sender_page_id: null }, { sender_page_id: shop }]);
});

test('a Page has no new messages any more once it deleted their conversation unread', async () => {
  const { ana, shop } = await askShop();
  const page = await place.open(ana, undefined, shop);
  await button(page, 'Discussions, nouveaux messages').first().click();
  // The right button opens the menu from the list, so the conversation is deleted without having
  // been opened.
  await page.getByText('Ouvert demain ?').click({ button: 'right' });
  await button(page, 'Supprimer la discussion').click();
  await button(page, 'Supprimer').click();
  await page.getByText("Aucune conversation pour l'instant.").waitFor();
  await button(page, 'Retour').last().click();
  // With the conversation gone, the button's name loses its addition about new messages.
  await button(page, 'Discussions').first().waitFor();
});

test('a photo alone is sent, and gets one reaction', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const talk = await openTalk(ana, bob);
  const page = await place.open(ana, talk);
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Joindre une photo').click();
  await (await choosing).setFiles(PHOTO);
  await page.getByText('Photo prête à être envoyée').waitFor();
  await button(page, 'Envoyer').click();

  const other = await place.open(bob, '/messages');
  // A message without text stands in the list under this label.
  await other.getByText('📷 Photo').click();
  const photo = button(other, 'Voir la photo en taille réelle');
  await photo.waitFor();
  const badge = button(other, 'Réagir à ce message');
  // Near the corner, so the press falls on the edge of the message and not on the photo, which is
  // tried later.
  await other.getByRole('article').click({ ...LONG_PRESS, position: { x: 6, y: 6 } });
  // A message that comes before the reaction is stored has the thread read without it.
  const store = await holdBack(other, '**/rest/v1/reactions*');
  await button(other, "J'aime").click();
  await write(page, 'Alors ?');
  await other.getByRole('article').getByText('Alors ?').waitFor();
  store();
  await expect.poll(() => badge.textContent()).toBe('❤️');
  // Choosing another reaction replaces the first, and choosing the same one again further down
  // takes it away.
  await badge.click();
  await button(other, 'Haha').click();
  await expect.poll(() => badge.textContent()).toBe('😂');
  // The reload shows what was stored, not just what the page drew ahead.
  await other.reload();
  await expect.poll(() => badge.textContent()).toBe('😂');
  await badge.click();
  await button(other, 'Haha').click();
  await badge.waitFor({ state: 'detached' });
  await other.reload();
  // The photo first: a page still loading has no badge either.
  await photo.waitFor();
  await expect.poll(() => badge.count()).toBe(0);

  // With a finger on the photo itself, with a keyboard, or the right button of a mouse.
  const entry = button(other, 'Transférer ce message');
  await photo.click(LONG_PRESS);
  await entry.waitFor();
  // The menu must be shut before the next way of opening it is tried, or the old one would be
  // taken for the new.
  await other.keyboard.press('Escape');
  await entry.waitFor({ state: 'detached' });
  await other.getByRole('article').first().press('Enter');
  await entry.waitFor();
  await other.keyboard.press('Escape');
  await entry.waitFor({ state: 'detached' });
  await button(other, 'Retour').last().click();
  await other.getByText('Alors ?').first().click({ button: 'right' });
  await button(other, 'Supprimer la discussion').waitFor();
});

test('whoever reads further up stays there, and finds all of a long conversation', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const talk = await openTalk(ana, bob);
  await place.backend.db.query(
    `insert into messages (conversation_id, sender_account_id, body)
     select $1, $2, 'Message ' || n from generate_series(1, 40) n`,
    [talk.slice(1), bob.id],
  );
  const page = await place.open(ana, talk);
  await page.getByText('Message 40', { exact: true }).waitFor();
  const older = button(page, 'Charger les messages précédents');
  // Two rounds of loading: after the first press the thread can be scrolled up to Message 11,
  // after the second to Message 1.
  for (const first of ['Message 11', 'Message 1']) {
    await expect
      .poll(async () => {
        // The pointer is put over the thread so that the wheel scrolls it, and again at each try,
        // as what is drawn on the way can move the top.
        await page.getByRole('article').first().hover();
        await page.mouse.wheel(0, -3000);
        return older.isVisible();
      })
      .toBe(true);
    await older.click();
    await expect
      .poll(async () => {
        await page.getByRole('article').first().hover();
        await page.mouse.wheel(0, -3000);
        return page.getByText(first, { exact: true }).isVisible();
      })
      .toBe(true);
  }
  const top = page.getByText('Message 1', { exact: true });
  await settled(page);
  // Taken when all is still, because the box is compared exactly, in position and size.
  const before = await top.boundingBox();
  await bob.client
    .from('messages')
    .insert({ conversation_id: talk.slice(1), sender_account_id: bob.id, body: 'Encore un' });
  // Time for the message to arrive and for a jump to show, if there is one.
  await page.waitForTimeout(1000);
  await settled(page);
  expect(await top.boundingBox()).toEqual(before);

  // Nor is the reader thrown down by deleting a message up there.
  await page.getByText('Message 3', { exact: true }).click(LONG_PRESS);
  await button(page, 'Supprimer pour moi').click();
  await button(page, 'Supprimer').click();
  await page.getByText('Message 3', { exact: true }).waitFor({ state: 'detached' });
  await page.waitForTimeout(1000);
  expect(await page.getByText('Message 2', { exact: true }).isVisible()).toBe(true);
  await expect.poll(() => top.isVisible()).toBe(true);
});

test('a finger that opens a menu low on the screen presses nothing in it as it is lifted', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const talk = await openTalk(ana, bob);
  await place.backend.db.query(
    `insert into messages (conversation_id, sender_account_id, body)
     select $1, $2, 'Message ' || n from generate_series(1, 20) n`,
    [talk.slice(1), bob.id],
  );
  // A device of its own, as touch is chosen when it is made; the session is put in afterwards.
  const page = await place.device({ hasTouch: true, isMobile: true });
  await rememberSession(page, ana, talk);
  const last = page.getByText('Message 20', { exact: true });
  await last.waitFor();
  await settled(page);
  const { x, y } = (await last.boundingBox())!;
  // A tap would press and lift at once. The browser's own protocol lets the two halves be sent
  // apart, with the menu opening in between.
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [{ x: x + 5, y: y + 5 }]);
  const details = button(page, 'Voir les détails du message');
  await details.waitFor();
  await page.waitForTimeout(500);
  // An end lists the touches that remain, and none do.
  await touch('touchEnd', []);
  await page.waitForTimeout(500);
  expect(await details.isVisible()).toBe(true);
  // The next press counts.
  await details.tap();
  await page.getByText(/^Envoyé le/).waitFor();
});

test('a request to write is accepted, and makes friends', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob Loukaya')];
  const cara = await place.member('Cara');
  // Bob takes messages from friends alone, so Ana's press makes a request and no conversation.
  await place.backend.db.query(
    `update account_settings set allow_messages_from = 'FRIENDS_ONLY' where account_id = $1`,
    [bob.id],
  );
  const page = await place.open(ana, `/account/${bob.id}`);
  await button(page, 'Message').click();
  await page.getByText('Demande envoyée').waitFor();
  // Somebody else's answer changes nothing here.
  await settled(page);
  // Another request of Ana's is made and declined while she looks at Bob's account: a change to a
  // row that is hers but not about him.
  await place.backend.db.query(
    'insert into message_requests (from_account_id, to_account_id) values ($1, $2)',
    [ana.id, cara.id],
  );
  await place.backend.db.query(
    `update message_requests set status = 'DECLINED' where to_account_id = $1`,
    [cara.id],
  );
  await page.waitForTimeout(1000);
  expect(await page.getByText('Demande envoyée').count()).toBe(1);
  // Asking again makes no second request.
  await page.goto('/new');
  await page.getByRole('searchbox').fill('loukaya');
  await page.getByRole('button', { name: /Bob Loukaya/ }).click();
  await page.getByText('Demande envoyée').waitFor();

  const other = await place.open(bob, '/messages');
  const requests = button(other, 'Demandes de message | Ami·es');
  // The number follows the label without a space. It is 1, though Ana asked twice.
  await expect.poll(() => requests.textContent()).toMatch(/Ami·es1/);
  await requests.click();
  await button(other, 'Accepter').click();
  await other.getByText("Aucun message pour l'instant.").waitFor();
  await page.goto('/notifications');
  const news = page.getByText(
    'Bob Loukaya a accepté votre demande de message — vous êtes maintenant ami·es',
  );
  await news.click();
  await page.getByText("Aucun message pour l'instant.").waitFor();
  await settled(page);
  await button(page, 'Retour').last().click();
  // The mark goes because the news was opened, and opening it again still leads to the
  // conversation.
  await page.getByLabel('Non lue').waitFor({ state: 'detached' });
  await news.click();
  await write(page, 'Merci !');
  await other.getByRole('article').getByText('Merci !').waitFor();
  // Accepting has to make the friendship on both sides. `as const` keeps a pair as a page and a
  // person, where a plain array would mix the types.
  for (const [device, friend] of [
    [page, bob],
    [other, ana],
  ] as const) {
    await device.goto(`/account/${friend.id}`);
    await button(device, 'Retirer cet ami').getByText('Ami·e', { exact: true }).waitFor();
  }
});

test('news is seen by looking, and read by opening it', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const shop = await makePage(place.backend, ana, { name: 'Chez Awa' });
  const post = await publishPost(ana, 'Mon huile préférée');
  await bob.client
    .from('comments')
    .insert({ post_id: post, author_account_id: bob.id, body: 'Laquelle ?' });
  const page = await place.open(ana);
  const bell = button(page, 'Notifications');
  // The number stands beside the button, so it is read from their common parent.
  const unseen = bell.locator('..');
  await expect.poll(() => unseen.textContent()).toMatch(/1$/);
  await bell.click();
  const row = page.getByRole('button', { name: /Bob a commenté votre publication/ });
  await row.waitFor();
  await page.getByLabel('Non lue').waitFor();
  // Opening the list marks the news as seen and leaves it unread, which is why the number goes and
  // the mark stays.
  await expect
    .poll(async () => {
      const { data } = await ana.client.from('notifications').select('seen_at, read_at');
      return data;
    })
    .toEqual([{ seen_at: expect.any(String), read_at: null }]);
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await button(page, 'Retour').last().click();
  await expect.poll(() => unseen.textContent()).not.toMatch(/1$/);
  await bell.click();
  await page.getByLabel('Non lue').waitFor();
  await row.click();
  await page.getByText('Laquelle ?').waitFor();
  await button(page, 'Retour').last().click();
  await row.waitFor();
  // The one unread entry was just opened, so there is nothing left to mark.
  await button(page, 'Tout marquer comme lu').waitFor({ state: 'detached' });

  // Her shop has news of its own.
  await bob.client.from('follows').insert({ follower_account_id: bob.id, target_page_id: shop });
  // The follow was for the shop: acting as the shop has to show that news and hide Ana's own.
  await page.goto('/switch-profile');
  await page.getByRole('button', { name: /Chez Awa/ }).click();
  await page.getByRole('button', { name: /Notifications/ }).click();
  await page.getByText('Notifications de « Chez Awa »').waitFor();
  await page.getByText('Bob a commencé à vous suivre').waitFor();
  await row.waitFor({ state: 'detached' });

  // Without a plan it writes to nobody first, and its reader is still among the conversations.
  await page.goto('/messages');
  await button(page, 'Nouvelle conversation').first().click();
  await button(page, 'Continuer avec ma Page').click();
  await page.getByRole('heading', { name: 'Chez Awa' }).waitFor();
  await button(page, 'Retour').last().click();
  await page.getByRole('heading', { name: 'Discussions' }).waitFor();
});

test('announcement e-mails are ended without signing in', async () => {
  const ana = await place.member('Ana');
  const { url, unsubscribeSecret, db } = place.backend;
  const page = await place.device();
  // Collects the requests to the function, to tell a refusal by the page from one by the server.
  const calls: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('email-unsubscribe')) calls.push(request.url());
  });
  const link = await unsubscribeLink(url, ana.id, unsubscribeSecret);
  // Cuts off the parameter `t` and what follows it. Without it the page refuses by itself, so no
  // request is made.
  await page.goto(link.replace(/&t=.*/, ''));
  await page.getByText('Lien invalide').waitFor();
  expect(calls).toEqual([]);
  // Still has a `t`, but with another first character, and the link is one character longer. That
  // looks complete to the page, so the button is offered and the refusal comes after it is
  // pressed.
  await page.goto(`${link}0`.replace(/t=./, 't=x'));
  await button(page, 'Me désabonner').click();
  await page.getByText('Lien invalide').waitFor();
  await page.goto(link);
  await button(page, 'Me désabonner').click();
  await page.getByText("C'est fait").waitFor();
  // No id is asked for: Ana being the sole row shows that the announcements of nobody else were
  // ended.
  const { rows } = await db.query(
    `select account_id from account_settings where not email_announcements`,
  );
  expect(rows).toEqual([{ account_id: ana.id }]);
});
