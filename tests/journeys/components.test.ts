/*
 * Drives the /dev-components page in a browser and checks how shared building blocks behave:
 * layers and the back button, relative times, date ranges, moderated pictures, the theme, paged
 * lists, control sizes and focus. The tests get their devices from one shared `place`, and
 * openComponents loads the page and presses a section's button. Three tests take these steps by
 * hand, because a fake clock or a request listener has to be in place before the page loads.
 * Checks on a changing screen wait or poll instead of reading once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, faultyControls, openPlace } from './browser.ts';

const place = openPlace();

async function openSection(page: Page, section: string) {
  await button(page, section).click();
  // The pressed state tells that the section is really on. Without this wait the next step could
  // still act on the section shown before.
  await page.getByRole('button', { name: section, exact: true, pressed: true }).waitFor();
}

async function openComponents(section: string) {
  const page = await place.device();
  await page.goto('/dev-components');
  await openSection(page, section);
  return page;
}

test('escape and back close the top layer and stay on the page', async () => {
  const page = await openComponents('Calques');
  const dialog = page.getByRole('dialog');

  await button(page, 'Menu').click();
  await dialog.waitFor();
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  // Focus has to return to the button that opened the layer, so that keyboard users go on from
  // where they were. It is polled since it may move a moment after the dialog is gone.
  await expect
    .poll(() => button(page, 'Menu').evaluate((it) => it === document.activeElement))
    .toBe(true);

  await button(page, 'Formulaire').click();
  await button(page, 'Poser une question').click();
  await page.getByText('Quitter sans publier ?').waitFor();
  await page.goBack();
  await dialog.waitFor({ state: 'detached' });
  // Leaving the page would have removed the dialog too, so the path tells a closed layer from a
  // page that was left.
  expect(new URL(page.url()).pathname).toBe('/dev-components');
});

test('a layer that closes as a page opens or goes leaves no trace in the history', async () => {
  const page = await openComponents('Calques');
  await button(page, 'Menu').click();
  await button(page, 'Ouvrir une autre page').click();
  // The new page starts at its first section; the old one stays underneath as it was.
  await page.getByRole('heading', { name: 'Boutons' }).waitFor();
  await openSection(page, 'Calques');
  await button(page, 'Dialogue').click();
  await button(page, 'Quitter').click();
  await page.getByRole('heading', { name: 'Au-dessus de l’écran' }).waitFor();
  // Polled because the page that was left may take a moment to disappear; a second heading would
  // mean that it is still there.
  await expect.poll(() => page.getByRole('heading', { name: 'Composants' }).count()).toBe(1);

  await page.goBack();
  // The device starts on about:blank and goto adds one entry. Had the menu or the dialogue left an
  // entry behind, this single step back would end on /dev-components.
  await expect.poll(() => page.url()).toBe('about:blank');
});

test('back closes the question before the photo viewer', async () => {
  const page = await openComponents('Images');
  await button(page, 'Voir les photos').click();
  await button(page, 'Photo suivante').click();
  await button(page, 'Photo précédente').waitFor();
  await button(page, 'Options de la photo').click();
  await button(page, 'Supprimer cette ancienne photo').click();
  const question = page.getByText('Supprimer cette photo ?', { exact: true });
  await question.waitFor();

  // The first step back takes away the question alone: the options button, which belongs to the
  // viewer, must still be there.
  await page.goBack();
  await question.waitFor({ state: 'detached' });
  await button(page, 'Options de la photo').waitFor();

  await page.goBack();
  await button(page, 'Options de la photo').waitFor({ state: 'detached' });
  await button(page, 'Voir les photos').waitFor();
});

test('how long ago something was stays true while the screen is open', async () => {
  const page = await place.device();
  // The clock is replaced before the page loads, so that the page's dates and timers follow it
  // from the start.
  await page.clock.install();
  await page.goto('/dev-components');
  await openSection(page, 'Personnes');
  await page.getByText('il y a 1 j', { exact: true }).first().waitFor();
  // 24 × 3,600,000 ms is one day, so "1 j" must become "2 j" without a reload.
  await page.clock.fastForward(24 * 3_600_000);
  await page.getByText('il y a 2 j', { exact: true }).first().waitFor();
});

test('a range of days is drawn over the calendar, in either direction', async () => {
  const page = await place.device();
  // Months count from 0, so 2 is March: the calendar starts from 10 March 2025, the month of the
  // days picked below.
  await page.clock.install({ time: new Date(2025, 2, 10, 12) });
  await page.goto('/dev-components');
  await openSection(page, 'Champs');
  await button(page, 'Choisir la plage de dates').click();
  // Gives the middle of a day's button for raw mouse moves. boundingBox gives null for a button
  // that is not visible, and the test then fails here.
  const centreOf = async (day: string) => {
    const { x, y, width, height } = (await button(page, `${day} mars 2025`).boundingBox())!;
    return [x + width / 2, y + height / 2] as const;
  };
  // Waits for the calendar to stand still.
  await button(page, 'jeudi 20 mars 2025').hover();
  // The drag starts on the 20th and goes back to the 12th, yet the range must read 12 → 20: its
  // ends are put in order.
  await page.mouse.down();
  await page.mouse.move(...(await centreOf('mercredi 12')), { steps: 5 });
  // Beside the month nothing changes.
  await page.mouse.move(5, 5, { steps: 5 });
  // Released at (5, 5), away from the days: the range must keep the 12th as its end.
  await page.mouse.up();
  await button(page, 'Valider').click();
  await page.getByText('12/03/2025 → 20/03/2025').waitFor();
  await button(page, 'Effacer les dates').click();
  await page.getByText('Choisir les dates').waitFor();
});

test('a masked picture is never loaded, a blurred one shows once asked for', async () => {
  const page = await place.device();
  const requested: string[] = [];
  // Attached before goto, so that requests of the first load count as well.
  page.on('request', (request) => requested.push(request.url()));
  await page.goto('/dev-components');
  await openSection(page, 'Images');
  await page.getByText('Image masquée par la modération').waitFor();
  await button(page, 'Afficher quand même').click();
  await page.getByRole('img', { name: 'Photo révélée' }).waitFor();
  expect(requested.filter((url) => url.includes('masked'))).toEqual([]);
});

test('the theme changes at once and is kept', async () => {
  const page = await openComponents('Commandes');
  const background = () =>
    page.evaluate(() => getComputedStyle(document.documentElement).backgroundColor);
  await expect.poll(() => background()).toBe('rgb(255, 255, 255)');
  await button(page, 'Sombre').click();
  await expect.poll(background).toBe('rgb(18, 18, 18)');
  // A reload drops what the page holds in memory, so the dark background afterwards has to come
  // from a stored choice.
  await page.reload();
  await expect.poll(background).toBe('rgb(18, 18, 18)');
});

test('a list brings its next pages, and tells when one fails', async () => {
  const page = await openComponents('Listes');
  // The wheel acts on what lies under the pointer, hence the hover over a row before it turns.
  const scrollDown = async () => {
    await page.getByText('Maison Karité').first().hover();
    await page.mouse.wheel(0, 1500);
  };
  await page.getByText('Produit 1', { exact: true }).waitFor();
  // Scrolls again at each poll, since new rows move the end of the list further down. The pattern
  // takes Produit 41, 57 or 120 but not Produit 40, the last row of the second page.
  await expect
    .poll(async () => {
      await scrollDown();
      // Whichever row of the third page, or later, a busy machine stops at.
      return page.getByText(/^Produit (4[1-9]|[5-9]\d|\d{3})$/).count();
    })
    .toBeGreaterThan(0);

  await button(page, 'Suite en échec').click();
  await page.getByText('Produit 1', { exact: true }).waitFor();
  const failure = page.getByText('La suite n’a pas pu être chargée.');
  await expect
    .poll(async () => {
      await scrollDown();
      return failure.count();
    })
    .toBe(1);
  await page.getByText('Produit 20', { exact: true }).waitFor();
  await button(page, 'Réessayer').click();
  // Seeing the busy state first proves that the retry began. The idle button waited for next would
  // otherwise match the one from before the click.
  await page.locator('[aria-busy=true]').waitFor();
  await button(page, 'Réessayer').and(page.locator('[aria-busy=false]')).waitFor();
  // Back online, the list is read again: whoever stands at its end is not left waiting.
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  // The message must go and then come back, as the next page still fails. Waiting for it to show
  // first would be met by the old message.
  await failure.waitFor({ state: 'detached' });
  await failure.waitFor();

  // Nothing scrolls here, so the list has to go on by itself until row 41 is there.
  await button(page, 'Pages vides').click();
  await page.getByText('Produit 41', { exact: true }).waitFor();

  await button(page, 'En échec').click();
  await button(page, 'Réessayer').waitFor();
});

test('every control is named and as large as a finger', async () => {
  const page = await openComponents('Commandes');
  for (const section of ['Commandes', 'Champs', 'Personnes', 'Calques', 'Images']) {
    await openSection(page, section);
    // An empty list means no faulty control; the message names the section that failed.
    await expect.poll(() => faultyControls(page), { message: section }).toEqual([]);
  }
  await page.goto('/signin');
  // Without this wait, a page with no controls yet would pass the check.
  await button(page, 'English').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
});

test('a field shows that it has the focus, and its error is read out with it', async () => {
  const page = await openComponents('Champs');
  const email = page.getByRole('textbox', { name: 'Adresse e-mail' });
  const id = await email.getAttribute('aria-describedby');
  // The id is matched as an attribute, since a generated id may hold characters that a # selector
  // would need escaped.
  await expect
    .poll(() => page.locator(`[id="${id}"]`).innerText())
    .toContain('Cette adresse n’est pas complète.');

  for (const name of ['Nom', 'Chercher un produit', 'Préoccupations']) {
    const field = page.getByLabel(name, { exact: true });
    // The border is read from the field's parent and compared with its colour before the focus, so
    // no fixed colour is needed.
    const edge = () => field.evaluate((it) => getComputedStyle(it.parentElement!).borderColor);
    const before = await edge();
    await field.focus();
    await expect.poll(edge).not.toBe(before);
  }
});
