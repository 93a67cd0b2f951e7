/*
 * Plays the member's side of moderation in a browser, against a database that the tests write to
 * directly. `decide` records a decision, further SQL sets the status or sanction that goes with
 * it, and the page is then read as that person would see it. The rationale is the same in all
 * decisions, so finding 'Publicité répétée' on a screen shows that the decision itself reached it.
 * The tests share `place` but create their own member, which keeps their rows apart.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage, type Person } from '../person.ts';
import { button, faultyControls, openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

/**
 * Finds or opens the case of a target, then adds a decision to it, in one statement. The update on
 * conflict changes nothing; it is there because `do nothing` would return no id for an existing
 * case, and the decision would then not be inserted. The id returned is what
 * `sanctions.decision_id` needs.
 */
async function decide(person: Person, action: string, type: string, target: string) {
  const { rows } = await place.backend.db.query<{ id: string }>(
    `with opened as (
       insert into moderation_cases (target_type, target_id) values ($1, $2)
       on conflict (target_type, target_id) do update set target_id = $2 returning id)
     insert into moderation_decisions (case_id, account_id, action, rationale)
     select id, $3, $4, 'Publicité répétée' from opened returning id`,
    [type, target, person.id, action],
  );
  return rows[0]!.id;
}

/**
 * Works as an assertion, since `waitFor` throws when the text does not appear in time. `first()`
 * allows a text that stands on the page more than once, which a strict locator would refuse.
 */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();

test('a notification of removed content leads to what was removed, and why', async () => {
  const person = await place.member();
  const { data: post } = await person.client
    .from('posts')
    .insert({ author_account_id: person.id, type: 'TEXT', body: 'Promo !', visibility: 'MEMBERS' })
    .select('id')
    .single();
  // `decide` only records the decision, so the post has its status set here.
  await place.backend.db.query(`update posts set status = 'REMOVED' where id = $1`, [post!.id]);
  await decide(person, 'REMOVE_CONTENT', 'post', post!.id);
  // A second target, the account, so that the list has a warning to open after the removed post.
  await decide(person, 'WARN', 'account', person.id);

  const page = await place.open(person, '/notifications');
  await page.getByRole('button', { name: /Une de tes publications a été retirée/ }).click();
  await shown(page, '“Promo !”');
  await shown(page, 'Publicité répétée');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await press(page, 'Retour');
  await page.getByRole('button', { name: /avertissement/i }).click();
  await page.getByRole('heading', { name: 'Avertissement' }).waitFor();
  await shown(page, 'Publicité répétée');
});

test('a suspended person reads why and until when, appeals once, and can keep their account', async () => {
  const person = await place.member();
  await place.backend.db.query(
    `update accounts set status = 'DELETION_REQUESTED', deletion_requested_at = now() where id = $1`,
    [person.id],
  );
  const decision = await decide(person, 'SUSPEND', 'account', person.id);
  // The end is far enough away not to pass during a run. 10:00 UTC falls on 15 January from UTC−10
  // to UTC+13, so the date expected below holds in those time zones.
  await place.backend.db.query(
    `insert into sanctions (account_id, type, decision_id, ends_at)
     values ($1, 'SUSPEND', $2, '2100-01-15T10:00:00Z')`,
    [person.id, decision],
  );
  // Asks for the cart, but the suspension has to appear in its place.
  const page = await place.open(person, '/cart');
  await shown(page, /Suspension jusqu'au 2100-01-15/);
  await press(page, 'Annuler la suppression');
  await page.getByText('Suppression en attente').waitFor({ state: 'detached' });
  await press(page, 'Voir la décision et contester');
  await shown(page, 'Publicité répétée');
  await press(page, 'Contester cette décision');
  const argument = page.getByLabel('Argument de la contestation');
  // Five characters with five spaces around them. The form has to answer with its request for more
  // and stay open for the second try.
  await argument.fill('  Non !   ');
  await press(page, 'Envoyer la contestation');
  await shown(page, 'Explique ta contestation en quelques phrases.');
  await argument.fill('Je n’ai publié cette annonce qu’une fois.');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await press(page, 'Envoyer la contestation');
  await press(page, 'Continuer');
  await page.getByRole('heading', { name: 'Compte suspendu' }).waitFor();
  await settled(page);
  await page.goBack();
  // Long enough for the form to be back.
  await page.waitForTimeout(500);
  // `count()` answers at once and does not wait, so without the pause a form that comes back
  // slowly would go unnoticed.
  expect(await argument.count()).toBe(0);

  await press(page, 'Voir la décision et contester');
  await shown(page, "Tu as déjà contesté cette décision — en attente d'examen.");
  await expect.poll(() => button(page, 'Contester cette décision').isDisabled()).toBe(true);
});

test('whoever acts as a suspended Page reads the decision, and cannot go around it', async () => {
  const person = await place.member();
  const pageId = await makePage(place.backend, person, { name: 'Maison Nia' });
  const decision = await decide(person, 'SUSPEND', 'page', pageId);
  const page = await place.open(person, '/cart', pageId);
  // The decision exists already, but no sanction does, so the cart still opens. The suspension
  // seen later therefore comes from the row inserted next.
  await page.getByRole('heading', { name: 'Panier' }).waitFor();
  // Tied to `page_id`, not `account_id`: it is the Page that is suspended, not the person acting
  // as it.
  await place.backend.db.query(
    `insert into sanctions (page_id, type, decision_id, ends_at)
     values ($1, 'SUSPEND', $2, '2100-01-15T10:00:00Z')`,
    [pageId, decision],
  );
  await page.reload();
  await shown(page, /Suspension jusqu'au 2100-01-15/);
  await press(page, 'Voir la décision et contester');
  await shown(page, 'Publicité répétée');
  await press(page, 'Retour');
  await shown(page, /Suspension jusqu'au 2100-01-15/);
  await settled(page);
  // The suspension text is on screen before this step, so a check made right after it could pass
  // on the old view. Hence the pause.
  await page.goBack();
  // Long enough for it to have left.
  await page.waitForTimeout(500);
  await shown(page, /Suspension jusqu'au 2100-01-15/);
});
