/*
 * Drives the app through a browser page, from photo analysis to the assistant chat, and checks the
 * outcome on screen, in the database and in storage. The tests share one place; most take their
 * member from makeSubscriber, which sets tier, question limit and balance before a page is opened.
 * Where timing matters, a route on the assistant function holds, fails or loses the answer, so
 * that the screen can be checked in between. Steps find controls by their displayed wording, so a
 * changed text breaks them. Absence checks with count() don't wait, so they follow a wait for
 * something that proves the screen is there.
 */
import { expect, test } from 'vitest';
import englishTexts from '#/i18n/en/later';
import frenchTexts from '#/i18n/fr/later';
import { runTimedWork } from '../../local/timers.ts';
import { makePage, type Person } from '../person.ts';
import { faultyControls, holdBack, openPlace, press } from './browser.ts';
import { rememberSession } from './device.ts';
import { addPhotos, photoOf, seen, setBalance } from './scans.ts';

// Tells the database where its server functions are.
const place = openPlace(runTimedWork);

/** Somebody who can pay an analysis, and ask two questions a day. */
async function makeSubscriber(): Promise<Person> {
  const person = await place.member('Awa');
  const { db } = place.backend;
  await db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [person.id]);
  // This row is found by its limit key, not by person, so the change reaches beyond the member
  // made here. PREMIUM gets 3, which the chat then counts down: 3, 2, 1, used up.
  await db.query(`update tier_limits set "values" = '{"FREE": 0, "PREMIUM": 3}'
    where limit_key = 'ASSISTANT_QUESTIONS_PER_DAY_PROFILE'`);
  await setBalance(place.backend, person, 5);
  return person;
}

test('a face is analysed, talked over with the assistant, and forgotten', async () => {
  const person = await makeSubscriber();
  const page = await place.open(person, '/hub');
  // Reading the clipboard back needs the browser's permission, which has to be granted before the
  // copy is checked.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await press(page, 'Analyser ma peau');
  await addPhotos(page, [photoOf('ornella')]);
  await seen(page, '1/6 photos');
  await press(page, 'Analyser');
  await press(page, 'Oui, mes photos sont bonnes');

  await seen(page, 'Ton analyse');
  for (const title of ['Diagnostic de la peau', 'Routine recommandée']) await seen(page, title);
  // The AI named it.
  expect(await page.getByText(/hydroquinone/i).count()).toBe(0);
  await press(page, 'Copier le message');
  await seen(page, 'Copié !');
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^Bonjour Docteur/);
  await expect.poll(() => faultyControls(page)).toEqual([]);

  // Kept because the test leaves for the chat and comes back to this result twice, to reopen the
  // conversation and to delete the analysis.
  const result = page.url();
  const openChat = () => page.getByRole('button', { name: /Clique ici pour discuter/ }).click();
  const ask = async (question: string) => {
    await page.getByRole('textbox', { name: 'Pose ta question…' }).fill(question);
    await press(page, 'Envoyer');
  };
  await openChat();
  await seen(page, '3 questions incluses aujourd’hui');
  // Must be in place before the question is sent; otherwise the answer could come before the
  // waiting text is seen. Calling answer() lets it through.
  const answer = await holdBack(page, '**/functions/v1/beauty-assistant');
  await ask('Que faire de mes taches ?');
  await seen(page, 'Un instant, je réfléchis…');
  answer();
  await seen(page, /d’après ton analyse/);
  await seen(page, 'Nettoie ta peau avec un gel doux, matin et soir.');
  await seen(page, 'Une peau hydratée chaque jour se défend mieux.');
  await seen(page, '2 questions incluses aujourd’hui');
  // Bold, lists and quotes are shown as such, not as they are written.
  const bold = page.getByText('quelques gestes simples', { exact: true });
  // An exact match on the words without asterisks finds the formatted element, and 700 is the
  // computed form of bold.
  expect(await bold.evaluate((it) => getComputedStyle(it).fontWeight)).toBe('700');
  expect(await page.getByText(/\*\*|^[>#-] /).count()).toBe(0);
  expect(await page.getByText(/cortisone/).count()).toBe(0);
  await expect.poll(() => faultyControls(page)).toEqual([]);

  // Loading the result afresh empties the page's memory, so the first question can only reappear
  // if the conversation was stored.
  await page.goto(result);
  await openChat();
  await seen(page, 'Que faire de mes taches ?');
  await ask('Pour qui voter aux élections ?');
  await seen(page, /^Je réponds uniquement aux questions de beauté/);

  // The path is read before the deletion, while the row can still be found.
  const [photo] = (await person.client.from('skin_analyses').select('storage_path')).data!;
  // A function, because the same link is asked for twice. The first call has to succeed, or the
  // error after the deletion would prove nothing.
  const sign = () =>
    person.client.storage.from('scanner-media').createSignedUrl(photo!.storage_path, 60);
  expect((await sign()).error).toBeNull();
  await page.goto(result);
  await press(page, 'Supprimer');
  await seen(page, "Supprimer cet élément de l'historique ? Cette action est définitive.");
  // Limited to the dialog, since the button that opened it bears the same name.
  await page.getByRole('dialog').getByRole('button', { name: 'Supprimer' }).click();
  await page.waitForURL(/hub$/);
  // The stored photo is checked after the timed work has run, not right after the deletion on
  // screen.
  await runTimedWork(place.backend);
  expect((await sign()).error).not.toBeNull();
});

test('a late answer stays in its conversation, and a failed question can be sent again', async () => {
  const page = await place.open(await makeSubscriber(), '/assistant/chat');
  const box = page.getByRole('textbox', { name: 'Pose ta question…' });
  // Holds one release function per request in order of arrival, so answers[0] belongs to the first
  // question.
  const answers: (() => void)[] = [];
  await page.route('**/functions/v1/beauty-assistant', async (route) => {
    await new Promise<void>((resolve) => answers.push(resolve));
    await route.continue();
  });
  await box.fill('Comment calmer ma peau ?');
  await press(page, 'Envoyer');
  await seen(page, 'Un instant, je réfléchis…');
  await press(page, 'Afficher les discussions');
  await press(page, 'Nouvelle discussion');
  await seen(page, 'Comment puis-je t’aider ?');
  // Waits until the request has reached the handler; before that there is nothing to release.
  await expect.poll(() => answers.length).toBe(1);
  answers[0]!();
  // The drop from 3 to 2 shows that the answer has been dealt with. Without this wait, the missing
  // routine below could just mean that it was too early.
  await seen(page, '2 questions incluses aujourd’hui');
  await seen(page, 'Comment puis-je t’aider ?');
  expect(await page.getByText('Ta routine').count()).toBe(0);
  await press(page, 'Afficher les discussions');
  await page.getByRole('button', { name: /Comment calmer ma peau/ }).click();
  await seen(page, 'Ta routine');

  // Called without a handler, unroute drops what was set for this pattern, so the next question is
  // not held back but meets the 503.
  await page.unroute('**/functions/v1/beauty-assistant');
  await page.route('**/functions/v1/beauty-assistant', (route) =>
    route.fulfill({ status: 503, json: { ok: false, error: { message: 'out of order' } } }),
  );
  await box.fill('Et le soir ?');
  await press(page, 'Envoyer');
  await seen(page, /^L’assistant n’a pas pu répondre/);
  await expect.poll(() => box.inputValue()).toBe('Et le soir ?');
  await page.unroute('**/functions/v1/beauty-assistant');
  await press(page, 'Envoyer');
  // The 503 was made up in the browser and the function was not reached, so the failed try cost
  // nothing: 2 left, minus this one, gives 1.
  await seen(page, '1 question incluse aujourd’hui');
  await expect.poll(() => page.getByText('Et le soir ?').count()).toBe(1);

  // The last question is counted, but its answer gets lost on the way.
  await page.route('**/functions/v1/beauty-assistant', async (route) => {
    // fetch carries the request to the server, which counts it, and abort then shows the page a
    // broken connection. Swapped, the question would not be counted.
    await route.fetch();
    await route.abort();
  });
  await box.fill('Et demain ?');
  await press(page, 'Envoyer');
  await seen(page, /^Impossible de joindre/);
  await page.unroute('**/functions/v1/beauty-assistant');
  await press(page, 'Envoyer');
  await seen(page, /^Tu as utilisé les questions incluses/);
  await expect.poll(() => page.getByText('Et demain ?').count()).toBe(1);
  // One routine for each of the three counted questions, so the answer lost on the way has turned
  // up in the conversation too.
  await expect.poll(() => page.getByText('Ta routine').count()).toBe(3);
});

/**
 * Catalog texts and screen lines may differ in line breaks or no-break spaces, which \s matches as
 * well; both sides pass through here before they are compared.
 */
const plainBlanks = (text: string) => text.replace(/\s+/g, ' ').trim();

/**
 * Walks nested objects and arrays down to their strings. A number or a function has no values to
 * list and adds nothing, but a null would throw.
 */
function textsOf(catalog: object): string[] {
  return Object.values(catalog).flatMap((it) =>
    typeof it === 'string' ? plainBlanks(it) : textsOf(it),
  );
}

test('in English nothing but the report is French', async () => {
  const english = new Set(textsOf(englishTexts));
  // Words spelled alike in both languages are taken out, or correct English screens would be
  // reported as French.
  const french = new Set(textsOf(frenchTexts).filter((text) => !english.has(text)));
  // Compares whole lines, so a French text is caught when it fills a line by itself, not when it
  // is part of a longer one or has a value filled in. It uses the page declared further down, and
  // so may be called only after that.
  const expectNoFrench = async () => {
    const lines = (await page.locator('body').innerText()).split('\n');
    expect(lines.filter((line) => french.has(plainBlanks(line)))).toEqual([]);
  };
  const person = await makeSubscriber();
  const page = await place.device({ locale: 'en-US' });
  await rememberSession(page, person, '/skin-analysis/capture');
  await seen(page, 'Add a photo to continue');
  await expectNoFrench();
  await addPhotos(page, [photoOf('christelle')], 'Import a photo');
  await press(page, 'Analyse');
  await press(page, 'Yes, my photos are good');
  await seen(page, 'Your analysis');
  await seen(page, 'Skin diagnosis');
  await expectNoFrench();
  await page.getByRole('button', { name: /Tap here to chat/ }).click();
  await page.getByRole('textbox', { name: 'Ask your question…' }).fill('Is my skin dry?');
  await press(page, 'Send');
  await seen(page, 'Your routine');
  await expectNoFrench();
});

test('questions are bought in packs, by a Page for itself', async () => {
  const owner = await place.member('Awa');
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  const page = await place.open(owner, `/assistant/chat?pageId=${shop}`);
  const isUsedUp = page.getByText(/incluses dans les formules payantes/);
  await isUsedUp.waitFor();
  // Inserted while the chat is open: the purchased question has to appear without a reload.
  await place.backend.db.query(
    `insert into assistant_question_lots (page_id, quality, questions, remaining, expires_at)
     values ($1, 'GO', 1, 1, now() + interval '1 day')`,
    [shop],
  );
  await seen(page, '1 question achetée');
  let answer = () => {};
  await page.route('**/functions/v1/beauty-assistant', async (route) => {
    // The real request goes first and its response is then kept, so the database already shows the
    // question as spent while the page still waits.
    const response = await route.fetch();
    await new Promise<void>((resolve) => {
      answer = resolve;
    });
    await route.fulfill({ response });
  });
  await page.getByRole('textbox', { name: 'Pose ta question…' }).fill('Et le soir ?');
  await press(page, 'Envoyer');
  // The query has no filter, so this expects exactly one lot in the table.
  await expect
    .poll(
      async () =>
        (await place.backend.db.query('select remaining from assistant_question_lots')).rows,
    )
    .toEqual([{ remaining: 0 }]);
  // Long enough for the screen to hear of it: nothing is for sale before the answer is there.
  await page.waitForTimeout(1500);
  expect(await isUsedUp.count()).toBe(0);
  answer();
  await press(page, 'Acheter des questions');
  await seen(page, 'Questions achetées : 0');
  await press(page, '10 questions — 500 FCFA');
  // The pattern wants pageId before assistantPack, so a changed order of parameters fails here.
  await page.waitForURL(new RegExp(`mobile-money\\?.*pageId=${shop}.*assistantPack=QUESTIONS_10`));
});

test('results without a full report show what they have', async () => {
  const person = await makeSubscriber();
  const page = await place.open(person);
  // Puts a finished analysis straight into the table, without photo or AI, and opens it. 0.875 is
  // 87.5 percent, shown rounded as 88. Waiting for that line makes sure the new result is on
  // screen before the caller counts what should be absent.
  const show = async (decision: string, template: string | null, report: object | null) => {
    const { rows } = await place.backend.db.query<{ id: string }>(
      `insert into skin_analyses
         (account_id, zone, storage_path, decision, confidence, quality, template_code, report)
       values ($1, 'BODY', 'none.jpg', $2, 0.875, 'GO', $3, $4) returning id`,
      [person.id, decision, template, report],
    );
    await page.goto(`/skin-analysis/${rows[0]!.id}`);
    await seen(page, "Confiance de l'analyse : 88 %");
  };
  const chat = page.getByRole('button', { name: /Clique ici pour discuter/ });

  await show('INSUFFICIENT', null, { insufficientReason: 'Photo trop sombre.' });
  await seen(page, 'Photo trop sombre.');
  expect(await page.getByText('Partager ce résultat').count()).toBe(0);

  // With a template code but no report, the text comes from the template and the chat is not
  // offered.
  await show('ANALYZED', 'S1_T2', null);
  await seen(page, 'La peau est sèche aux points de frottement.');
  await seen(page, 'Partager ce résultat');
  expect(await chat.count()).toBe(0);

  // A report with two of its fields: these are shown, and a field it lacks leaves no empty
  // heading.
  await show('ANALYZED', null, { hydration: 'Bonne.', advice: 'Hydrate.' });
  await seen(page, 'Hydrate.');
  expect(await page.getByText('Texture').count()).toBe(0);
  await chat.waitFor();

  // A fresh random id matches no analysis, which leads to the error screen and its way back.
  await page.goto(`/skin-analysis/${crypto.randomUUID()}`);
  await seen(page, 'Une erreur est survenue. Réessaie dans un instant.');
  await press(page, 'Retour');
  await page.waitForURL(/hub$/);
});
