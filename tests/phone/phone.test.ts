/*
 * Runs the whole app on played phones against one real test backend and judges it by the words on
 * its screens. Each test opens a phone of its own, mostly signs in, and then steers it by links,
 * presses and the back button. Handing `kept` from a closed phone to a new one plays a restart,
 * with storage as the only thing that survives. What goes wrong inside the app doesn't throw but
 * gathers in `faults`, so a test has to check that list itself. The database is shared, and
 * changes that one test makes there remain for the next.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { DEMO_PASSWORD, seedDemo } from '../../supabase/seed/index.ts';
import { testBackend } from '../test-backend.ts';
import { openPhone } from './device.ts';

const backend = await testBackend();
await seedDemo(backend);

/** She is an admin of a brand with ranges. */
const EMAIL = 'christelle@demo.example';
/**
 * A query in brackets, so that it can stand as a value inside the other queries.
 */
const me = `(select id from accounts where email = '${EMAIL}')`;
const brand = `(select id from pages where handle = 'ndolobeaute')`;

/** What the routes with an id show, each as a query. */
const SHOWN = {
  'page/[id]': brand,
  'shop/[id]': brand,
  'checkout/[pageId]': brand,
  'gamme/[id]': `select id from product_ranges where page_id = ${brand}`,
  'produit/[id]': `select id from products where page_id = ${brand} and deleted_at is null`,
  'ingredient/[id]': 'select id from ingredients',
  'post/[id]': `select id from posts where author_account_id = ${me}`,
  'post/stats/[id]': `select id from posts where author_account_id = ${me}`,
  'account/[id]': `select account_id from profiles where handle = 'ornella.mb'`,
  'album/[id]': `select account_id from profiles where handle = 'ornella.mb'`,
  '(messages)/[id]': `select conversation_id from conversation_members where account_id = ${me}`,
  'product-authenticity/[id]': `select id from product_authenticity_scans where account_id = ${me}`,
  'skin-analysis/[id]': `select id from skin_analyses where account_id = ${me}`,
};

/**
 * The outer select turns any of these queries into one row with a column `id`, whatever its own
 * column is called. Which of several matches comes is open, as nothing sorts them.
 */
async function idOf(route: keyof typeof SHOWN): Promise<string> {
  const { rows } = await backend.db.query<{ id: string }>(`select (${SHOWN[route]} limit 1) as id`);
  return rows[0]!.id;
}

/** The members' screens: all but those about one certain thing that SHOWN doesn't name. */
async function memberScreens(): Promise<string[]> {
  const folder = join(import.meta.dirname, '../../src/routes/(app)');
  // The file tree is the list of routes, so a new screen is tested without being named here.
  // "shop/[id].tsx" becomes "/(app)/shop/[id]", and "(feed)/index.tsx" becomes "/(app)/(feed)".
  // Layouts are no screens of their own.
  let addresses = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.tsx') && !file.endsWith('_layout.tsx'))
    .map((file) => `/(app)/${file.replace(/(\/?index)?\.tsx$/, '')}`);
  for (const route of Object.keys(SHOWN) as (keyof typeof SHOWN)[]) {
    // The part in brackets, "[pageId]" for the checkout and "[id]" for the others.
    const [name] = route.match(/\[\w+\]/)!;
    const shown = route.replace(name, await idOf(route));
    // Also fills in routes that go on after the id, since only the beginning has to match. The
    // slash in front keeps "page/[id]" from matching in the middle of a longer name.
    addresses = addresses.map((address) => address.replace(`/${route}`, `/${shown}`));
  }
  // What still has a bracket needs an id that SHOWN doesn't give.
  return addresses.filter((address) => !address.includes('['));
}

type Phone = Awaited<ReturnType<typeof openPhone>>;

/**
 * Expects the welcome screen of a phone that nobody is signed in on. `press` waits for its button
 * and afterwards until the app is quiet, so the next screen is normally there when this returns.
 */
async function signIn(phone: Phone) {
  await phone.press('Continuer avec mon e-mail');
  await phone.type('Adresse e-mail', EMAIL);
  await phone.type('Mot de passe', DEMO_PASSWORD);
  await phone.press('Continuer');
}

/**
 * The faults are searched along with the texts so that they appear in the message when the wait
 * fails. Part of a text is enough.
 */
const shown = (phone: Phone, text: string) =>
  expect.poll(() => [...phone.texts(), ...phone.faults].join('\n')).toContain(text);

test('a member signs in and opens the screens of the app', async () => {
  const phone = await openPhone(backend);
  await signIn(phone);
  for (const address of await memberScreens()) {
    await phone.open(address);
    // The ranges of a shop are shown only after this press, so opening the address alone wouldn't
    // test them.
    if (address.includes('/shop/')) await phone.press('Nos gammes');
    // splice empties the list, so a fault counts for the address where it arose and not for the
    // following ones. A soft failure lets the loop go on to the remaining screens.
    expect.soft(phone.faults.splice(0), address).toEqual([]);
    expect(phone.texts(), address).not.toEqual([]);
    // Leaves the screen again, so that they don't pile up over the whole loop.
    phone.back();
  }
});

test('a link that starts the app leads a stranger on after signing in, and closes what is open', async () => {
  const phone = await openPhone(backend, { link: 'dedevav://settings/theme' });
  await signIn(phone);
  // Nobody opened this screen after signing in: the link from the start was kept until then.
  await shown(phone, 'Automatique (selon l');

  // There the tour lies over the screen.
  await backend.db.query(
    `update account_settings set home_tour_seen_at = null where account_id = ${me}`,
  );
  await phone.open('/(app)/(feed)');
  await expect.poll(() => phone.has('Suivant')).toBe(true);
  await phone.open('/settings/language');
  // `has` also looks below the screen in front, so the tour must be gone and not merely covered.
  await expect.poll(() => phone.has('Suivant')).toBe(false);
  expect(phone.faults).toEqual([]);
});

test('the way back leads to where people came from', async () => {
  const phone = await openPhone(backend);
  await signIn(phone);
  await shown(phone, 'Rechercher des comptes');
  // A post that is opened from elsewhere lies in an area of its own, of the same name as the feed's.
  await phone.open(`/account/${await idOf('account/[id]')}`);
  await phone.press('Voir la publication');
  // Lies on top of the opened post. When the report is sent, both have to give way to the feed.
  await phone.open(`/report/post/${await idOf('post/[id]')}/reason`);
  await phone.press('Spam ou publicité non désirée');
  await phone.press('Continuer');
  await shown(phone, 'Rechercher des comptes');
  // The phone's own button finds nothing behind it.
  phone.back();
  await phone.settle();
  await shown(phone, 'Rechercher des comptes');

  // The thanks for a plan that has ended lead on to the plans.
  await backend.db.query(`update accounts set subscription_tier = 'FREE' where id = ${me}`);
  // Gives the way back a known place. After the thanks have led on to the plans, one step back
  // must reach the settings and not the thanks again.
  await phone.open('/settings');
  await phone.open('/premium-benefits');
  await shown(phone, 'Choisis ta formule');
  phone.back();
  await shown(phone, 'Aide et assistance');
  expect(phone.faults).toEqual([]);
});

test('a push that starts the app opens what it is about, for who has to sign in first too', async () => {
  const { rows } = await backend.db.query<{ id: string }>(
    `select conversation_id as id from conversation_members where account_id = ${me} limit 1`,
  );
  // The same data serves both starts below: first for a stranger, then for somebody who is still
  // signed in.
  const push = { type: 'MESSAGE', target_type: 'conversation', target_id: rows[0]!.id };
  const phone = await openPhone(backend, { push });
  await signIn(phone);
  await expect.poll(() => phone.has('Nouveau message')).toBe(true);
  // A closed phone runs no more timers and records no more faults, so the two phones don't disturb
  // each other.
  phone.close();
  const restarted = await openPhone(backend, { push, kept: phone.kept });
  await expect.poll(() => restarted.has('Nouveau message')).toBe(true);
  expect([...phone.faults, ...restarted.faults]).toEqual([]);
});

test('a push about papers opens them as whom it is for, whoever its reader acts as', async () => {
  const { rows } = await backend.db.query<{ id: string }>(`select ${brand} as id`);
  const push = { type: 'IDENTITY_VERIFICATION_REJECTED' };
  // With a page_id the papers are the brand's. The second start leaves it out, which makes them
  // her own.
  const phone = await openPhone(backend, { push: { ...push, page_id: rows[0]!.id } });
  await signIn(phone);
  await shown(phone, 'Vérifier cette Page rassure');
  phone.close();
  // She acts as the brand now.
  const restarted = await openPhone(backend, { push, kept: phone.kept });
  // The app has to switch back from the brand to her before it shows the papers, and says so.
  await expect.poll(() => restarted.has('Tu publies maintenant en ton nom')).toBe(true);
  await shown(restarted, 'Vérifier ton identité rassure');
  expect([...phone.faults, ...restarted.faults]).toEqual([]);
});

/** Chooses an account on Google's page, and returns the link that leads back into the app. */
async function chooseGoogleAccount(page: string): Promise<string> {
  // Takes one step and returns where it leads. Redirects are not followed automatically, because
  // the last one goes to the app's own scheme, which fetch can't open.
  const next = async (address: string, request?: RequestInit) => {
    const { headers } = await fetch(address, { redirect: 'manual', ...request });
    return headers.get('location')!;
  };
  const body = new URLSearchParams({ email: EMAIL, name: 'Christelle' });
  let address = await next(await next(page), { method: 'POST', body });
  // Passes through the web addresses on the way and stops at the first that isn't one: the link
  // into the app.
  while (address.startsWith('http')) address = await next(address);
  return address;
}

test('Google signs somebody in whose app Android ended meanwhile', async () => {
  const phone = await openPhone(backend);
  await phone.press('Continuer avec Google');
  // The app's deeds are plain lines, and one that starts with "browser " holds the address it
  // opened. The lookbehind leaves just the address.
  const [page] = phone.done.flatMap((what) => what.match(/(?<=^browser ).*/) ?? []);
  expect(page).toContain('code_challenge_method=s256');
  phone.close();

  const link = await chooseGoogleAccount(page!);
  // The secret that belongs to the code challenge can reach this phone only through `kept`, so the
  // sign-in succeeds only if the app stored it before it opened the browser.
  const restarted = await openPhone(backend, { kept: phone.kept, link });
  await shown(restarted, 'Rechercher des comptes');
  expect(restarted.faults).toEqual([]);
});

const takenPhoto = () => ({
  canceled: false,
  assets: [{ uri: 'file:///cache/photo.jpg', width: 640, height: 480, base64: 'QQ==' }],
});

test('a photo is there although Android ended the app behind the camera', async () => {
  const camera = 'ExponentImagePicker.launchCameraAsync';
  // The camera never answers, as when Android ends the app behind it. The press still returns,
  // because settling waits for network requests and not for native calls.
  const phone = await openPhone(backend, { answers: { [camera]: () => new Promise(() => {}) } });
  await signIn(phone);
  await phone.open('/skin-analysis/capture');
  await phone.press('Prendre une photo');
  phone.close();

  const answers = { 'ExponentImagePicker.getPendingResultAsync': takenPhoto };
  // No link is given: the app has to find its way back to the capture screen and fetch the pending
  // photo by itself.
  const restarted = await openPhone(backend, { kept: phone.kept, answers });
  await shown(restarted, '1/6 photos');
  expect(restarted.faults).toEqual([]);
});

test.each([
  ['after two refusals the button of the camera leads to the settings', false],
  ['a camera that was allowed only once is asked for again', true],
])('%s', async (_, granted) => {
  // Android says so in both cases until it is asked.
  const closed = { granted: false, canAskAgain: false };
  // The first question gets the same answer in both cases. Only the request tells them apart, so
  // an app that trusts the first answer would send everybody to the settings.
  const answers = {
    'ExponentImagePicker.getCameraPermissionsAsync': () => closed,
    'ExponentImagePicker.requestCameraPermissionsAsync': () => ({ ...closed, granted }),
    'ExponentImagePicker.launchCameraAsync': takenPhoto,
  };
  const phone = await openPhone(backend, { answers, link: 'dedevav://skin-analysis/capture' });
  await signIn(phone);
  await phone.press('Prendre une photo');
  // A refusal must open the settings and give no photo, a permission the other way round.
  expect(phone.done.includes('open settings')).toBe(!granted);
  await expect.poll(() => phone.has('1/6 photos')).toBe(granted);
});

test('a phone whose person signed out without a network stops receiving their messages', async () => {
  // Reads the first phone's switch, even when a later phone calls it. That is why the switch is
  // turned back below although that phone is closed by then.
  const forget = vi.fn(async () => {
    if (phone.isOffline) throw new Error('SERVICE_NOT_AVAILABLE');
  });
  const answers = { 'ExpoPushTokenManager.unregisterForNotificationsAsync': forget };
  const phone = await openPhone(backend, { answers });
  await signIn(phone);
  const { db } = backend;
  // The phone must be registered before it goes offline, or there would be nothing to forget.
  await expect.poll(async () => (await db.query('select id from devices')).rows).toHaveLength(1);
  phone.isOffline = true;
  await phone.open('/profile');
  await phone.press('Déconnexion');
  // This first try fails for lack of a network, so the app has to remember that it is still owed.
  await expect.poll(() => forget.mock.calls.length).toBe(1);
  phone.close();

  phone.isOffline = false;
  // The next start tries again and succeeds, which makes two calls. The start after it must find
  // nothing left to do, so the count stays at two.
  await openPhone(backend, { answers, kept: phone.kept });
  await expect.poll(() => forget.mock.calls.length).toBe(2);
  await openPhone(backend, { answers, kept: phone.kept });
  expect(forget).toHaveBeenCalledTimes(2);
});
