/*
 * Sends photos through the page's own pickers and checks what is refused, what is shrunk and what
 * arrives in storage. The pictures are drawn in the browser and handed back to the test as buffers
 * by `drawPhoto`, then given to the file dialog by `choose`. The steps build on one page: a
 * refused file first, then a good photo with bad ones beside it, then the single photo of a
 * profile.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePerson } from '../person.ts';
import { openPlace } from './browser.ts';

const place = openPlace();

/** A photo such as a phone takes: large, and too rich in detail to shrink easily. */
async function drawPhoto(page: Page, type: 'image/jpeg' | 'image/webp', width: number) {
  const url = await page.evaluate(
    ([type, width]) => {
      const canvas = document.createElement('canvas');
      canvas.width = width;
      canvas.height = width * 0.75;
      const context = canvas.getContext('2d')!;
      // Ten rectangles per pixel of width, 30,000 at 3000. Colour, place and size follow from `i`
      // and the canvas alone, so the picture is the same at each run.
      for (let i = 0; i < width * 10; i++) {
        context.fillStyle = `hsl(${(i * 47) % 360} 70% ${30 + ((i * 31) % 50)}%)`;
        const [x, y] = [(i * 7919) % canvas.width, (i * 104729) % canvas.height];
        context.fillRect(x, y, 5 + (i % 40), 5 + (i % 31));
      }
      return canvas.toDataURL(type, 0.98);
    },
    [type, width] as const,
  );
  return Buffer.from(url.slice(url.indexOf(',') + 1), 'base64');
}

async function choose(
  page: Page,
  files: { name: string; mimeType: string; buffer: Buffer }[],
  button = 'Choisir des photos',
) {
  // Listening starts before the click, or the event could be missed; awaiting it here would block
  // the click.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button }).click();
  await (await chooser).setFiles(files);
}

test('a photo is checked, made smaller and stored', async () => {
  const person = await makePerson(place.backend);
  const page = await place.device();
  // Runs before the page's own scripts, so they start up signed in. The expiry lies an hour ahead,
  // so the made-up refresh token isn't needed.
  await page.addInitScript(
    ([id, token]) => {
      const session = {
        access_token: token,
        refresh_token: 'none',
        token_type: 'bearer',
        expires_in: 3600,
        expires_at: Math.floor(Date.now() / 1000) + 3600,
        user: { id, aud: 'authenticated', app_metadata: {}, user_metadata: {}, created_at: '' },
      };
      localStorage.setItem('sb-localhost-auth-token', JSON.stringify(session));
    },
    [person.id, person.token],
  );
  await page.goto('/dev-components');
  await page.getByRole('button', { name: 'Envois' }).click();

  const webp = {
    name: 'a.webp',
    mimeType: 'image/webp',
    buffer: await drawPhoto(page, 'image/webp', 200),
  };
  await choose(page, [webp]);
  await page
    .getByText("Format d'image non pris en charge. Formats acceptés pour l'instant : JPG, PNG.")
    .waitFor();

  const photo = await drawPhoto(page, 'image/jpeg', 3000);
  // Without this the size limit below could be met by a photo that was small from the start.
  expect(photo.length).toBeGreaterThan(2_000_000);
  await choose(page, [webp, { name: 'b.jpg', mimeType: 'image/jpeg', buffer: photo }]);
  await page.getByText('Certaines images ont été ignorées').waitFor();
  // 3000 × 2250 times 0.48: the longer side is brought down to 1440 and the shape kept.
  await page.getByText('1440 × 1080').waitFor();
  // Named and typed as a JPEG, so it passes the check on the format and fails when it is read as a
  // picture.
  const broken = { name: 'c.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no picture') };
  await choose(page, [broken, { name: 'b.jpg', mimeType: 'image/jpeg', buffer: photo }]);
  await page.getByText("1 photo n'a pas pu être ajoutée").waitFor();
  await page.getByRole('button', { name: 'Envoyer' }).click();
  const reference = await page.getByText(/^post-media\//).textContent();

  const stored = await fetch(`${place.backend.url}/storage/v1/object/public/${reference}`);
  const bytes = Buffer.from(await stored.arrayBuffer());
  expect(stored.headers.get('content-type')).toBe('image/jpeg');
  expect(bytes.length).toBeLessThanOrEqual(350_000);
  expect(bytes.length).toBeGreaterThan(50_000);

  await choose(page, [broken], 'Changer la photo');
  await page.getByText('uploadFailed').waitFor();
  await choose(
    page,
    [{ name: 'b.jpg', mimeType: 'image/jpeg', buffer: photo }],
    'Changer la photo',
  );
  await page.getByText(/^profile-media\//).waitFor();
});
