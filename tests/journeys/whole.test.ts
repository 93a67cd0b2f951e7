/*
 * Plays one long journey in three browser sessions: a newcomer who becomes a seller, a member who
 * reads, reports and buys, and a staff member at the console. Each step relies on the data that
 * earlier steps left in the shared backend and on the screen where each page was left, so the
 * order is fixed and no part runs alone. Many waits are for something another session caused,
 * which has to show up without a reload. At the end the clock is moved past the deletion delay and
 * the database is searched for remains.
 */
import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { makeStaff } from '../person.ts';
import { fill, PASSWORD, signIn } from './accounts.ts';
import { button, drawPhotos, openPlace, WIDE } from './browser.ts';
import { rememberSession } from './device.ts';
import { addPhotos, photoOf, seen } from './scans.ts';

const EMAIL = 'nadege@example.com';
/**
 * The international form of `061234567`, which she types at sign-up. Codes sent by SMS are looked
 * up under this form.
 */
const PHONE = '+242061234567';
const DAY = 24 * 3_600_000;

const place = openPlace(async (backend) => {
  backend.settings.paymentSeconds = 1;
  // Brings the operators.
  await runTimedWork(backend);
});

const shop = 'Tresses de Nadège';
/**
 * Takes the latest message to the address. Call it only after the screen says that a code was
 * sent: without a message the lookup throws.
 */
const codeSentTo = (address: string) => place.backend.outbox.last(address)!.code!;
/** On top of what else has a control of this name: screens below another one stay mounted. */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click();

/** The console at a desk. */
async function openConsole(address: string) {
  const page = await place.device({ viewport: WIDE });
  // The session is put in place without a sign-in screen. By default `makeStaff` gives the
  // `SUPER_ADMIN` role and a token with `aal2`, past the second factor.
  await rememberSession(page, await makeStaff(place.backend), address);
  return page;
}

/** The tables in which any of these texts is left. */
async function tablesWith(texts: string[]) {
  const { db } = place.backend;
  // Table names can't be bound as parameters, so `%I` quotes them where needed before they are put
  // into the next query.
  const { rows } = await db.query<{ name: string }>(
    `select format('%I.%I', schemaname, tablename) as name from pg_tables
     where schemaname in ('public', 'private', 'auth')`,
  );
  const found = [];
  for (const { name } of rows) {
    // Casting the whole row to text searches every column without naming one. The empty select
    // list is valid in Postgres: a hit is a row without columns. `%` and `_` inside a text would
    // act as wildcards.
    const { rows } = await db.query(
      `select from ${name} as entry where entry::text like any ($1) limit 1`,
      [texts.map((text) => `%${text}%`)],
    );
    if (rows.length > 0) found.push(name);
  }
  return found;
}

// Some ten journeys in one.
vi.setConfig({ testTimeout: 600_000 });

test('somebody joins, is judged, sells, and leaves, with buyers and staff beside her', async () => {
  const staff = await openConsole('/dashboard');
  const fanta = await place.open(await place.member('Fanta'));
  const nadege = await place.device();

  // A stranger becomes a member.
  await nadege.goto('/');
  await press(nadege, 'Commencer →');
  await press(nadege, 'Continuer avec mon e-mail');
  await press(nadege, 'Nouveau ? Créer mon compte');
  await fill(nadege, 'Adresse e-mail', EMAIL);
  await fill(nadege, 'Mot de passe', PASSWORD);
  await fill(nadege, 'Numéro de téléphone', '061234567');
  await press(nadege, 'Créer mon compte');
  await nadege.getByRole('heading', { name: 'Code reçu par e-mail' }).waitFor();
  await fill(nadege, 'Code de vérification', codeSentTo(EMAIL));
  await press(nadege, 'Vérifier');
  await fill(nadege, "Nom d'affichage", 'Nadège');
  await fill(nadege, 'Identifiant public', 'nadege.l');
  await nadege.getByRole('radio', { name: 'Féminin' }).click();
  await press(nadege, 'Pays');
  await press(nadege, 'Cameroun');
  await press(nadege, 'Créer mon profil');
  await press(nadege, 'Suivant');
  await press(nadege, "C'est parti");

  // What she publishes reaches others, who can report it.
  await press(nadege, 'Publier');
  await fill(nadege, 'Contenu de la publication', 'Teint clair en trois jours');
  await press(nadege, 'Publier');
  await seen(nadege, 'Teint clair en trois jours');
  // The reload makes the feed load again now that the post exists.
  await fanta.reload();
  await seen(fanta, 'Teint clair en trois jours');
  await press(fanta, "Plus d'options");
  await press(fanta, 'Signaler la publication');
  await fanta.getByText('Produit dangereux ou non conforme').click();
  await seen(fanta, 'Signalement envoyé');

  // A suspension closes the app under her hands; the appeal that staff accept opens it again.
  await press(staff, 'File de modération');
  await press(staff, 'Dossier Publication');
  // Three days can't run out during the test, so only the accepted appeal can bring her back.
  await staff.getByLabel('Durée de la suspension (jours)').fill('3');
  await press(staff, 'Suspendre');
  await press(staff, 'Confirmer');
  // Her page is neither reloaded nor moved here: the suspension has to reach it by itself.
  await press(nadege, 'Voir la décision et contester');
  await press(nadege, 'Contester cette décision');
  await fill(nadege, 'Argument de la contestation', 'C’est la lumière du matin.');
  await press(nadege, 'Envoyer la contestation');
  await press(nadege, 'Continuer');
  await press(staff, 'Retour');
  await press(staff, 'Contestations');
  await press(staff, /Nadège/);
  await press(staff, 'Accepter — lever la sanction');
  await nadege.waitForURL(({ pathname }) => pathname === '/');

  // She opens a shop, and puts something on its shelf.
  await press(nadege, 'Profil');
  await press(nadege, 'Changer de profil');
  await press(nadege, 'Créer une Page');
  await press(nadege, 'Boutique');
  await fill(nadege, 'Nom de la Page (obligatoire)', shop);
  await fill(nadege, 'Identifiant de la Page (obligatoire)', 'tresses');
  await fill(nadege, 'Numéro (obligatoire)', '066123456');
  await fill(nadege, 'Ville (obligatoire)', 'Brazzaville');
  await press(nadege, 'Pays (obligatoire)');
  // The `^` keeps out a country whose name merely ends in Congo.
  await press(nadege, /^Congo/);
  await press(nadege, 'Créer la Page');
  await press(nadege, 'Gérer la Page');
  // From here on she acts as the shop, until she switches back to her own profile before the
  // export.
  await press(nadege, `Devenir ${shop}`);
  await press(nadege, 'Produits');
  await press(nadege, 'Ajouter un produit');
  await fill(nadege, 'Nom du produit', 'Beurre de karité');
  await press(nadege, 'Soin corps');
  await fill(nadege, 'Prix (facultatif)', '2500');
  await addPhotos(nadege, [photoOf('karite')], 'Ajouter une photo');
  // The button to remove the photo appears once it is attached; creating the product sooner could
  // leave the photo out.
  await button(nadege, 'Retirer cette photo').waitFor();
  await press(nadege, 'Créer le produit');
  await nadege.waitForURL(/\/shop\//);

  // Only a shop with a plan can be verified: she pays for one with her phone.
  await press(nadege, 'Retour');
  await press(nadege, 'Retour');
  await press(nadege, 'Abonnement');
  await press(nadege, 'Choisir Pro');
  await press(nadege, 'Continuer');
  // The shop's number `066123456`, typed with spaces as people write it.
  await nadege.getByRole('textbox', { name: 'Numéro Mobile Money' }).fill('06 612 34 56');
  await nadege.getByRole('radio', { name: 'Fleuve Money' }).click();
  await press(nadege, 'Envoyer la demande');
  await seen(nadege, 'Demande transmise à ton opérateur');
  // By then the operator may have confirmed it.
  await press(nadege, /^(Annuler|Continuer)$/);
  await seen(nadege, '30 crédits restants');
  await press(nadege, 'Retour');
  await seen(nadege, 'Formule actuelle');
  await press(nadege, 'Retour');

  // Staff follow each level of its verification: a phone, an identity, a business.
  await press(staff, 'Retour');
  await press(staff, /Vérification/);
  await press(nadege, 'Vérification');
  // Expects the staff page on the list of requests and leaves it inside the opened one, which is
  // why staff press `Retour` before each later call. The `· 1` shows that exactly one request
  // waits at this level.
  const askFor = async (level: number) => {
    await press(nadege, `Demander la vérification — Niveau ${level}`);
    await seen(staff, `Niveau ${level} · 1`);
    await press(staff, 'Ouvrir la demande');
    await press(staff, 'Autoriser');
  };
  await askFor(1);
  await press(nadege, "Mon numéro n'est pas encore confirmé — y aller");
  await fill(nadege, 'Mot de passe actuel', PASSWORD);
  await press(nadege, 'Confirmer');
  await press(nadege, 'Envoyer le code');
  await nadege.getByRole('heading', { name: 'Code reçu par SMS' }).waitFor();
  await fill(nadege, 'Code de vérification', codeSentTo(PHONE));
  await press(nadege, 'Vérifier');
  await press(nadege, 'Confirmer mon numéro');
  // Level 1 is settled by the phone code once staff have allowed the attempt. Levels 2 and 3 come
  // back to staff, who must approve the result.
  await seen(nadege, 'Validé');
  await press(staff, 'Retour');
  await askFor(2);
  await press(nadege, 'Démarrer ma vérification');
  await press(nadege, 'Continuer');
  await press(nadege, 'Tout concorde');
  await seen(staff, 'Résultat à trancher');
  await press(staff, 'Approuver');
  await seen(staff, 'Approuvée');
  await press(staff, 'Retour');
  await askFor(3);
  await addPhotos(nadege, await drawPhotos(nadege, 1), 'Ajouter une preuve');
  // The count shows that the upload is done. One proof out of three possible is enough to send.
  await seen(nadege, '1 / 3 preuves envoyées');
  await press(nadege, 'Envoyer pour examen');
  await seen(staff, 'Résultat à trancher');
  await press(staff, 'Voir les preuves');
  await press(staff, 'Approuver');
  await seen(nadege, 'Le badge Vérifié·e est actif sur cette Page.');

  // Others find the shop, and what they order reaches it.
  await press(fanta, 'Continuer');
  await fanta.getByText(/^Rechercher des comptes/).click();
  // Typed without its accent, the word still has to find `Beurre de karité`.
  await fanta.getByRole('searchbox').fill('karite');
  await fanta.getByText('Beurre de karité').first().click();
  await press(fanta, 'Ajouter au panier');
  await seen(fanta, 'Ajouté au panier');
  await press(fanta, 'Panier');
  await press(fanta, `Commander auprès de ${shop}`);
  await press(fanta, 'Notifier la boutique de ta commande');
  await seen(fanta, 'Boutique notifiée');
  await press(nadege, 'Retour');
  await press(nadege, 'Réservations');
  await seen(nadege, /1× Beurre de karité/);
  // One piece at 2500 makes the total 2500, read on the shop's side after the buyer ordered in her
  // own session.
  await seen(nadege, 'Total 2500 XAF');

  // The plan's credits pay for a look at what a supplier sent.
  await nadege.goto('/');
  await press(nadege, 'Scanner');
  await press(nadege, 'Vérifier un produit');
  await addPhotos(nadege, [photoOf('serum')]);
  await nadege.getByRole('radio', { name: 'Marque internationale connue' }).click();
  // Nothing so far has spent any of the plan's 30 credits, so the balance is whole before this
  // scan takes 1.
  await seen(nadege, 'Coût : 1 crédit · Solde : 30');
  await press(nadege, 'Vérifier');
  await press(nadege, 'Oui, mes photos sont bonnes');
  await seen(nadege, 'Aucune anomalie majeure relevée');

  // A question to the support is answered where she asked it.
  await nadege.goto('/');
  await press(nadege, 'Support client');
  await press(nadege, 'Signaler un problème');
  await fill(nadege, 'Titre', 'Ma vitrine');
  await fill(nadege, 'Description', 'Comment changer ses couleurs ?');
  await press(nadege, 'Envoyer');
  await seen(nadege, 'En attente');
  await press(staff, 'Retour');
  await press(staff, 'Tickets de support');
  await press(staff, /Ma vitrine/);
  await press(staff, 'Résolue');
  await seen(nadege, 'Résolue');

  // She takes her data along, and goes.
  await nadege.goto('/');
  await press(nadege, 'Page');
  // The `^` matters: the shop's name, `Tresses de Nadège`, contains hers too, but doesn't begin
  // with it.
  await press(nadege, /^Nadège/);
  await press(nadege, 'Profil');
  await press(nadege, 'Paramètres');
  await press(nadege, 'Mes données');
  await press(nadege, 'Générer mon export');
  await seen(nadege, EMAIL);
  await seen(nadege, PHONE);
  await press(nadege, 'Retour');
  // This press opens the deletion screen, which names the shop that would go too; the same name
  // pressed there starts the confirmation.
  await press(nadege, 'Supprimer mon compte');
  await seen(nadege, shop);
  await press(nadege, 'Supprimer mon compte');
  await fill(nadege, 'Tape « nadege.l » pour confirmer.', 'nadege.l');
  await fill(nadege, 'Mot de passe actuel', PASSWORD);
  await press(nadege, 'Confirmer');
  await seen(nadege, 'Il reste 30 jours');

  // A month later the account is erased, and its shop with it.
  const { backend } = place;
  // Only the clock differs in this copy; the database is the same one. 31 days lie safely beyond
  // the 30 promised, whereas exactly 30 could fall just short of the deadline.
  await runTimedWork({ ...backend, now: () => backend.now() + 31 * DAY });
  // She does nothing here: losing the account must send her open page to the sign-in screen.
  await nadege.waitForURL('**/signin*');
  await signIn(nadege, EMAIL);
  await seen(nadege, /^Aucun compte ne correspond/);
  await fanta.goto('/');
  // Hers was the only post, so the other member's feed is empty again.
  await seen(fanta, /^Aucune publication pour l'instant/);
  // Fragments catch more than whole values: `61234567` is found in both `061234567` and
  // `+242061234567`. The last two come from her appeal and her support question, so free text is
  // searched for as well.
  const traces = [EMAIL, 'nadege.l', '61234567', '612 3456', 'la lumière du matin', 'ses couleurs'];
  expect(await tablesWith(traces)).toEqual([]);
});
