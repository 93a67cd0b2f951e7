/*
 * Takes staff through the entrance to the console and checks what their roles open and close. The
 * entrance tests go through password, e-mailed code and authenticator in the browser, reading the
 * mail from the backend's outbox and working out authenticator codes from the secret. The others
 * start from people who are already signed in, give or take roles through the screens or the
 * database, and look at pages that are open at that time. The last one checks that the console
 * stays hidden from people without a role.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { totpCode } from '../../local/auth/totp.ts';
import { makePerson, makeStaff } from '../person.ts';
import { addAuthenticator, fill, makeAccount, PASSWORD, signIn } from './accounts.ts';
import { button, openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

/**
 * Takes the first match, as a text may stand in several places; it proves that the words are
 * there, not where.
 */
const see = (page: Page, text: string) => page.getByText(text).first().waitFor();
const title = (page: Page, name: string) => page.getByRole('heading', { name }).waitFor();
/** On a phone the console opens with its menu. */
async function greeted(page: Page) {
  await press(page, 'Menu');
  await see(page, 'Bonjour, Awa');
}
/**
 * Uses the backend's clock rather than the test's own, so that both sides work out the code for
 * the same moment.
 */
const codeOf = (secret: string) => totpCode(secret, place.backend.now());
/**
 * Gives a code that surely differs from the right one: 111111 normally, 222222 when the right one
 * happens to be 111111.
 */
const wrong = (code: string) => (code === '111111' ? '222222' : '111111');

/**
 * Creates an account that has the role but no authenticator yet, which is where the first entry
 * starts.
 */
async function makeAdmin(email: string) {
  const id = await makeAccount(place.backend, email);
  await place.backend.db.query(
    `insert into admin_role_assignments (account_id, role_code) values ($1, 'SUPER_ADMIN')`,
    [id],
  );
}

async function confirmAddress(page: Page, email: string) {
  await title(page, 'Confirme ton mot de passe');
  await fill(page, 'Mot de passe', PASSWORD);
  await press(page, 'Continuer');
  await title(page, 'Confirme ton adresse e-mail');
  // Read after the heading has appeared, when the mail should be in the outbox; an earlier read
  // could find none or an older code.
  await fill(page, 'Code à 6 chiffres', place.backend.outbox.last(email)!.code!);
  await press(page, 'Continuer');
}

test('an admin sets up an authenticator at the first entry, and needs only its code from then on', async () => {
  const email = 'chef@example.com';
  await makeAdmin(email);
  const page = await place.device();
  await signIn(page, email, PASSWORD, '/signin?returnTo=/dashboard');
  await title(page, 'Double authentification requise');
  // Nothing else has been opened then: the way in brings all that it needs.
  await page.reload();
  await title(page, 'Double authentification requise');

  // A wrong password is refused without leaving this step, so confirmAddress can go on from the
  // same screen.
  await fill(page, 'Mot de passe', 'motdepasse2');
  await press(page, 'Continuer');
  await see(page, 'E-mail ou mot de passe incorrect.');
  await confirmAddress(page, email);

  await title(page, 'Ajoute le compte à ton application');
  await see(page, 'Clé manuelle');
  // The secret is read off the screen as a person would type it: 32 characters of base32, that is
  // A to Z and 2 to 7.
  const secret = await page.getByText(/^[A-Z2-7]{32}$/).innerText();
  await fill(page, 'Code à 6 chiffres', wrong(codeOf(secret)));
  await press(page, 'Activer');
  await see(page, 'Code incorrect ou expiré.');
  // Its first recording gets lost: the console stays closed, and another try needs no other code.
  await page.route('**/rpc/record_admin_mfa_enrollment*', (route) => route.abort(), { times: 1 });
  await fill(page, 'Code à 6 chiffres', codeOf(secret));
  await press(page, 'Activer');
  await page.getByRole('alert').waitFor();
  // Pressed again without filling the field. The route aborts a single call, so this second
  // recording goes through.
  await press(page, 'Activer');
  await greeted(page);

  // A new device has no session, so it has to sign in, but the code alone is then enough: no
  // password again and no e-mail.
  const later = await place.device();
  await signIn(later, email, PASSWORD, '/signin?returnTo=/dashboard');
  await title(later, 'Code de vérification');
  await fill(later, 'Code à 6 chiffres', codeOf(secret));
  await press(later, 'Code de vérification');
  await greeted(later);
  // From then on it hears of what staff alone may read.
  await press(later, 'Menu');
  await settled(later);
  // Inserted after the page has settled, so the mark on the queue has to come from a change heard
  // while the page is open.
  await place.backend.db.query(
    `insert into moderation_cases (target_type, target_id) values ('post', gen_random_uuid())`,
  );
  const queue = later.getByRole('navigation').getByRole('button', { name: 'File de modération' });
  await expect.poll(() => queue.getAttribute('aria-description')).toBe('Du nouveau');
});

test('an authenticator whose set-up was left half done opens the console after another code by e-mail', async () => {
  const email = 'presse@example.com';
  await makeAdmin(email);
  // The account has an authenticator, but the console has not confirmed its address yet. The code
  // is therefore asked for twice, with password and e-mail in between.
  const codeNow = await addAuthenticator(place.backend, email);

  const page = await place.device();
  await signIn(page, email, PASSWORD, '/signin?returnTo=/dashboard');
  await title(page, 'Code de vérification');
  await fill(page, 'Code à 6 chiffres', codeNow());
  await press(page, 'Code de vérification');
  await confirmAddress(page, email);
  await title(page, 'Code de vérification');
  // codeNow is called again because the first code may have run out in the meantime.
  await fill(page, 'Code à 6 chiffres', codeNow());
  await press(page, 'Code de vérification');
  await greeted(page);
});

test('a role is given, opens the console, and is gone at the next visit after it was taken', async () => {
  const [chief, friend] = [await makeStaff(place.backend), await place.member('Mireille Nsona')];
  // Leaves the chief as the last one who can manage roles; otherwise revoking would not be refused
  // below.
  await place.backend.db.query('delete from admin_role_assignments where account_id <> $1', [
    chief.id,
  ]);
  const page = await place.open(chief, '/roles');
  await see(page, 'Impossible de révoquer le dernier rôle habilité à gérer les rôles admin.');
  await press(page, 'Attribuer un rôle');
  await fill(page, 'Rechercher un compte (nom, identifiant)…', 'mireille');
  await page.getByRole('button', { name: /Mireille/ }).click();
  await page.getByRole('radio', { name: 'Super admin' }).click();
  await press(page, 'Attribuer');
  await see(page, 'Rôle attribué.');
  await press(page, 'Retour à la liste');
  await see(page, 'Mireille Nsona — @');

  // The friend now gets the set-up screen instead of "Page introuvable", so the role has taken
  // effect.
  const theirs = await place.open(friend, '/dashboard');
  await title(theirs, 'Double authentification requise');
  // The newest stands first.
  await button(page, 'Révoquer').first().click();
  await press(page, 'Confirmer');
  // With the friend's role gone, the chief is the last one again and the refusal returns.
  await see(page, 'Impossible de révoquer le dernier');
  await theirs.reload();
  await title(theirs, 'Page introuvable');
});

const REFUSAL = "Tu n'as pas la permission d'effectuer cette action.";

test('who types the address of a place that their role closes finds no form there', async () => {
  const page = await place.open(await makeStaff(place.backend, 'SUPPORT'), '/support/queue');
  for (const address of [
    '/notifications/broadcast',
    '/billing/tier-limits',
    '/billing/app-versions',
    '/billing/pricing',
    '/platform/access-gate',
    '/ai/prompts',
    '/moderation/posts',
    '/roles/assign',
  ]) {
    await page.goto(address);
    await see(page, REFUSAL);
    // Counted after the refusal is on screen, since an empty page would have no text field either.
    // The address is the message, to tell which one failed.
    expect(await page.getByRole('textbox').count(), address).toBe(0);
  }
});

test('a right that a colleague takes is gone from the screen that is open', async () => {
  const [chief, editor] = [
    await makeStaff(place.backend),
    await makeStaff(place.backend, 'SUPPORT'),
  ];
  // A second role beside SUPPORT: once it is taken, the editor stays in the console but loses the
  // versions screen.
  await place.backend.db.query(
    `insert into admin_role_assignments (account_id, role_code) values ($1, 'SUPER_ADMIN')`,
    [editor.id],
  );
  const theirs = await place.open(editor, '/billing/app-versions');
  const version = theirs.getByRole('textbox', { name: /^Version minimale/ }).first();
  await version.fill('0.0.1');

  const page = await place.open(chief, '/roles');
  // The newest stands first.
  await button(page, 'Révoquer').first().click();
  await press(page, 'Confirmer');
  // Waits for the confirmation to close, so that the role is gone before the editor saves.
  await expect.poll(() => button(page, 'Confirmer').count()).toBe(0);

  await button(theirs, 'Enregistrer').first().click();
  await see(theirs, REFUSAL);
  // The form has to leave the screen as well, along with what was typed into it.
  expect(await version.count()).toBe(0);
  await press(theirs, 'Menu');
  await see(theirs, 'Tickets de support');
  // The menu follows the smaller role: support is still there, while a menu entry for the versions
  // would make this text appear twice.
  expect(await theirs.getByText("Versions de l'application").count()).toBe(1);
});

test('the console does not exist for anybody else, who loads nothing of it', async () => {
  const page = await place.open(await makePerson(place.backend));
  const loaded: string[] = [];
  // Attached after the first page was opened, so it records what the visit to /dashboard asks for.
  page.on('request', (request) => loaded.push(request.url()));
  await page.goto('/dashboard');
  await title(page, 'Page introuvable');
  expect(loaded.filter((url) => /\/screens-/.test(url))).toEqual([]);
});
