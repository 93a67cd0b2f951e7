/*
 * Plays both sides of moderation at once: staff in a wide console window, members in the app, on
 * one shared backend. Cases come about through real reports and removals where the path itself is
 * tested, and through direct inserts where just the appeal matters. Decisions made on one side are
 * then awaited on the other, often without a reload, so those steps rely on live updates. Roles
 * given to openConsole decide which buttons a screen offers, and a missing button is counted after
 * something else on that screen has appeared.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { giveRole, makeStaff, publishPost } from '../person.ts';
import { button, faultyControls, openPlace, press, WIDE } from './browser.ts';
import { rememberSession } from './device.ts';

const place = openPlace();

/**
 * Hidden copies of a text are skipped and the first visible one is enough, since Playwright
 * refuses to wait on a locator that matches several elements.
 */
const see = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** The console at a desk, where the navigation stands beside each screen. */
async function openConsole(address: string, role?: string) {
  const page = await place.device({ viewport: WIDE });
  await rememberSession(page, await makeStaff(place.backend, role), address);
  return page;
}

test('a reported post leads to a suspension, and an appeal out of it, while both look on', async () => {
  const author = await place.member('Nina');
  const post = await publishPost(author, 'Crème sans étiquette, teint clair en trois jours');
  const staff = await openConsole('/support/queue', 'MODERATION_LEAD');
  const queue = button(staff, 'File de modération');
  await queue.waitFor();
  // Read anew on each call, so that it can be polled; null means there is no news.
  const news = () => queue.getAttribute('aria-description');
  expect(await news()).toBeNull();

  const reporter = await place.open(await place.member('Awa'), `/post/${post}`);
  await press(reporter, "Plus d'options");
  await press(reporter, 'Signaler la publication');
  await reporter.getByText('Produit dangereux ou non conforme').click();
  await see(reporter, /signalement/i);

  // The console has not been touched since the report, so the mark must arrive by itself. Opening
  // the queue clears it again.
  await expect.poll(news).toBe('Du nouveau');
  await queue.click();
  await see(staff, 'Publication — 1 signalement(s)');
  await expect.poll(news).toBeNull();

  // Opened before the decision, so that the author's running app has to learn of the suspension.
  const app = await place.open(author, '/');
  await press(staff, 'Dossier Publication');
  await see(staff, 'Crème sans étiquette, teint clair en trois jours');
  await see(staff, 'DANGEROUS_PRODUCT');
  await expect.poll(() => faultyControls(staff)).toEqual([]);
  // Neither sanction goes through without its detail: a warning needs a severity, a suspension a
  // number of days.
  await press(staff, 'Avertir');
  await see(staff, "Choisis un niveau de gravité avant d'avertir.");
  await press(staff, 'Suspendre');
  await see(staff, 'Indique une durée de suspension en jours avant de confirmer.');
  // Typed with a unit on purpose; the confirmation below must have read it as 3 days.
  await staff.getByLabel('Durée de la suspension (jours)').fill('3 j');
  await press(staff, 'Suspendre');
  await see(staff, 'Confirmer la suspension pour 3 jour(s) ?');
  await press(staff, 'Confirmer');
  await see(staff, 'Décision enregistrée.');

  await press(app, 'Voir la décision et contester');
  await press(app, 'Contester cette décision');
  await app.getByLabel('Argument de la contestation').fill('C’est mon beurre de karité.');
  await press(app, 'Envoyer la contestation');
  await press(app, 'Continuer');
  // Sending an appeal lifts nothing; the account stays suspended until staff accept it.
  await see(app, 'Compte suspendu');

  await press(staff, 'Retour');
  await see(staff, 'Aucun dossier ouvert.');
  await press(staff, 'Contestations');
  // The button names the appellant by display name and a handle ending in the first eight
  // characters of the account id.
  await press(staff, `Contestation de Nina — @nina.${author.id.slice(0, 8)}`);
  await see(staff, 'C’est mon beurre de karité.');
  await press(staff, 'Accepter — lever la sanction');
  await see(staff, 'Contestation acceptée — la sanction associée a été levée.');
  // The keyboard goes on from where the pressed button was.
  expect(await staff.evaluate(() => document.activeElement === document.body)).toBe(false);
  // Nobody presses anything in the app here: it has to leave the suspension screen by itself once
  // the sanction is lifted.
  await app.waitForURL(({ pathname }) => pathname === '/');
  await press(staff, 'Retour');
  // nth counts from zero, so this waits until the word stands there twice.
  await staff.getByText('Tranchée', { exact: true }).nth(1).waitFor();
});

test('a moderator goes through the cases by keyboard', async () => {
  const author = await place.member('Rita');
  for (const body of ['Un', 'Deux', 'Trois']) {
    const target = await publishPost(author, body);
    // Sent through the author's own client, so the access rules apply as they do in the app. A
    // refused insert comes back as an error value and doesn't throw, hence the check below.
    const { error } = await author.client.from('reports').insert({
      reporter_account_id: author.id,
      target_type: 'post',
      target_id: target,
      reason_code: 'SPAM',
    });
    expect(error).toBeNull();
  }
  const staff = await openConsole('/moderation/queue', 'MODERATOR');
  await button(staff, 'Dossier Publication').first().press('Enter');
  // The reverse of the order of publishing: the case opened first is that of the last post.
  for (const body of ['Trois', 'Deux', 'Un']) {
    await staff.getByText(body, { exact: true }).waitFor();
    // Typed without clicking a field, so opening a case must already have put the focus where the
    // note goes.
    await staff.keyboard.type('Rien à redire');
    // Past the duration and the three severities.
    for (let stop = 0; stop < 5; stop++) await staff.keyboard.press('Tab');
    await staff.keyboard.press('Enter');
    await see(staff, 'Décision enregistrée.');
    if (body === 'Un') break;
    // After a decision the focus must have moved to the next case, or the Enter below would press
    // something else. The last case has no next one, so the loop ends before this.
    await expect
      .poll(() => staff.evaluate(() => document.activeElement?.getAttribute('aria-label')))
      .toBe('Dossier suivant');
    await staff.keyboard.press('Enter');
  }
  expect(await button(staff, 'Dossier suivant').count()).toBe(0);
});

test('staff are offered only what they may answer, and see no empty list where they may see none', async () => {
  const author = await place.member('Ida');
  // Builds case, decision and appeal in one statement, each step taking the id returned by the one
  // before. The account is both the target and the person concerned, hence $1 throughout.
  const { rows } = await place.backend.db.query<{ id: string }>(
    `with opened as (
       insert into moderation_cases (target_type, target_id, account_id) values ('account', $1, $1) returning id),
     decided as (
       insert into moderation_decisions (case_id, account_id, action) select id, $1, 'DELETE' from opened returning id)
     insert into ai_appeals (decision_id, account_id, argument)
     select id, $1, 'Rendez-moi mon compte.' from decided returning id`,
    [author.id],
  );
  const address = `/moderation/appeal/${rows[0]!.id}`;
  const lead = await openConsole(address, 'MODERATION_LEAD');
  await see(lead, /^Une suppression définitive ne se lève pas/);
  // Rejecting remains possible; waiting for it shows that the choices are drawn before the missing
  // one is counted.
  await button(lead, 'Rejeter').waitFor();
  expect(await button(lead, 'Accepter — lever la sanction').count()).toBe(0);

  const moderator = await openConsole(address, 'MODERATOR');
  await see(moderator, "Tu n'as pas la permission de trancher les contestations.");
  expect(await button(moderator, 'Rejeter').count()).toBe(0);
  const support = await openConsole('/moderation/queue', 'SUPPORT');
  await see(support, /^Tu n'as pas la permission/);

  await moderator.goto('/dashboard');
  // The word is visible on the dashboard, but not as a button, so a moderator cannot open the list
  // from there.
  await see(moderator, 'Contestations');
  expect(await button(moderator, 'Contestations').count()).toBe(0);

  // Takes away the roles of all staff at once, so it has to come after the other checks. The open
  // page still offers the queue, and the click must end at a page that is not found.
  await place.backend.db.query('delete from admin_role_assignments');
  const places = moderator.getByRole('navigation');
  await places.getByRole('button', { name: 'File de modération' }).click();
  await see(moderator, 'Page introuvable');
});

test('who may not give a role back learns why the appeal of a suspended colleague stays open', async () => {
  const colleague = await place.member('Léa');
  await giveRole(place.backend, colleague);
  // The sanction is written by a step that nothing later reads; PostgreSQL still carries out such
  // an insert. Without that row there would be a decision to suspend but no suspension in force.
  const { rows } = await place.backend.db.query<{ id: string }>(
    `with opened as (
       insert into moderation_cases (target_type, target_id, account_id) values ('account', $1, $1) returning id),
     decided as (
       insert into moderation_decisions (case_id, account_id, action, duration_days)
       select id, $1, 'SUSPEND', 3 from opened returning id),
     suspended as (insert into sanctions (account_id, type, decision_id) select $1, 'SUSPEND', id from decided)
     insert into ai_appeals (decision_id, account_id, argument)
     select id, $1, 'Je n’ai rien fait de mal.' from decided returning id`,
    [colleague.id],
  );
  const app = await place.open(colleague);
  await see(app, 'Compte suspendu');
  const lead = await openConsole(`/moderation/appeal/${rows[0]!.id}`, 'MODERATION_LEAD');
  // The button is offered here, unlike for a deletion, and the refusal comes after the press, with
  // its reason. The appeal stays open, as rejecting is still possible.
  await press(lead, 'Accepter — lever la sanction');
  await see(lead, /^Cette personne a un rôle dans la console/);
  await button(lead, 'Rejeter').waitFor();
  await lead.goto(`/accounts/${colleague.id}`);
  // Shows that the account screen has loaded, so that the count of zero below means the button is
  // withheld and not late.
  await button(lead, "Envoyer l'avertissement").waitFor();
  expect(await button(lead, 'Lever la suspension').count()).toBe(0);

  // Opened without naming a role, unlike the lead above; this account may lift the suspension of
  // somebody who has a role.
  const chief = await openConsole(`/accounts/${colleague.id}`);
  await press(chief, 'Lever la suspension');
  await press(chief, 'Confirmer');
  await expect.poll(() => app.getByText('Compte suspendu').count()).toBe(0);
});

test('an answer to an appeal that somebody else gave meanwhile changes nothing', async () => {
  const author = await place.member('Zoé');
  // Both ids are needed: the author's screen is addressed by the decision, the staff screen by the
  // appeal.
  const { rows } = await place.backend.db.query<{ id: string; decision_id: string }>(
    `with opened as (
       insert into moderation_cases (target_type, target_id, account_id) values ('account', $1, $1) returning id),
     decided as (
       insert into moderation_decisions (case_id, account_id, action, severity)
       select id, $1, 'WARN', 'LOW' from opened returning id)
     insert into ai_appeals (decision_id, account_id, argument)
     select id, $1, 'Je conteste cet avis.' from decided returning id, decision_id`,
    [author.id],
  );
  const app = await place.open(author, `/moderation/decision/${rows[0]!.decision_id}`);
  await see(app, /en attente d'examen/);
  const staff = await openConsole(`/moderation/appeal/${rows[0]!.id}`);
  // Settles the appeal between the press and the server call. The screen still took it for open
  // when the button was pressed, so the call arrives second and must not overturn the rejection.
  await staff.route('**/rpc/admin_resolve_appeal', async (route) => {
    await place.backend.db.query(
      `update ai_appeals set status = 'RESOLVED', outcome = 'REJECTED' where id = $1`,
      [rows[0]!.id],
    );
    await route.continue();
  });
  await press(staff, 'Accepter — lever la sanction');
  await see(staff, 'Cette contestation a déjà été tranchée.');
  // The screen moves on to the outcome that was stored first, and the author is shown the same
  // one.
  await see(staff, 'Contestation rejetée — la décision initiale reste appliquée.');
  await see(app, /contestation rejetée/);
});

test('what nobody reported is found and removed, and comes back after an appeal', async () => {
  const author = await place.member('Lou');
  const post = await publishPost(author, 'Gagne un téléphone en deux clics');
  const staff = await openConsole('/search');
  await staff.getByRole('tab', { name: 'Publications' }).click();
  // Typed without accents, while the post says "téléphone", so the search has to ignore them.
  await staff.getByRole('searchbox').fill('telephone');
  await staff.getByRole('button', { name: /Lou/ }).click();
  // This post was found by searching, so its case opens without a report and can still be decided.
  await see(staff, 'Aucun signalement associé.');
  await press(staff, 'Retirer le contenu');
  await see(staff, 'Décision enregistrée.');
  // The case stays on screen after the decision and now says that the content is gone.
  await see(staff, /Ce contenu a déjà été retiré/);

  const app = await place.open(author, '/notifications');
  // The author gets to the decision through the notification, so the removal must have produced
  // one.
  await app.getByRole('button', { name: /Une de tes publications a été retirée/ }).click();
  await see(app, '“Gagne un téléphone en deux clics”');
  await press(app, 'Contester cette décision');
  await app.getByLabel('Argument de la contestation').fill('C’est la tombola de mon salon.');
  await press(app, 'Envoyer la contestation');
  await press(app, 'Continuer');

  await press(staff, 'Retour');
  await press(staff, 'Contestations');
  await press(staff, `Contestation de Lou — @lou.${author.id.slice(0, 8)}`);
  await press(staff, 'Accepter — rétablir le contenu');
  await see(staff, 'Contestation acceptée — le contenu retiré a été rétabli.');
  // Loads the post by its address again, which shows that it is back for the app and not just
  // marked as restored in the console.
  await app.goto(`/post/${post}`);
  await see(app, 'Gagne un téléphone en deux clics');
});
