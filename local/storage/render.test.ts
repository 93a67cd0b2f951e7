/*
 * Fetches pictures from a test backend by public and signed addresses and checks the format and
 * size that come back. The setup uploads a 1600 by 800 JPEG and a text that claims to be one. The
 * helper load gives either the status of a failed reply or the decoded format and size, so each
 * case is one comparison.
 */
import sharp from 'sharp';
import { beforeAll, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let shelf: ReturnType<ReturnType<typeof clientOf>['storage']['from']>;
beforeAll(async () => {
  shelf = clientOf(backend, backend.serviceKey).storage.from('post-media');
  const photo = sharp({ create: { width: 1600, height: 800, channels: 3, background: 'red' } });
  await shelf.upload('a.jpg', await photo.jpeg().toBuffer(), { contentType: 'image/jpeg' });
  await shelf.upload('broken.jpg', 'no picture', { contentType: 'image/jpeg' });
});

async function load(address: string, accept = '*/*') {
  const reply = await fetch(address, { headers: { accept } });
  if (!reply.ok) return reply.status;
  const { format, width, height } = await sharp(await reply.arrayBuffer()).metadata();
  return [format, width, height];
}
const resized = (transform: object, path = 'a.jpg') =>
  shelf.getPublicUrl(path, { transform }).data.publicUrl;

it('serves pictures in the size that is asked for, and never larger than they are', async () => {
  const contain = { resize: 'contain' };
  expect(await load(resized({ width: 480, ...contain }))).toEqual(['jpeg', 480, 240]);
  expect(await load(resized({ width: 480, ...contain }), 'image/webp,*/*')).toEqual([
    'webp',
    480,
    240,
  ]);
  // Without a resize mode "cover" applies: the 2:1 picture is cropped to fill the square.
  expect(await load(resized({ width: 100, height: 100 }))).toEqual(['jpeg', 100, 100]);
  expect(await load(resized({ width: 2000, ...contain }))).toEqual(['jpeg', 1600, 800]);
});

it('signs a size together with the address', async () => {
  const { data } = await shelf.createSignedUrl('a.jpg', 60, {
    transform: { width: 160, resize: 'contain' },
  });
  // The size comes from the signed claims, so the added width changes nothing: 160 wide at 2:1 is
  // 80 high.
  expect(await load(`${data!.signedUrl}&width=1600`)).toEqual(['jpeg', 160, 80]);
  expect(await load(data!.signedUrl.replace(/token=.*/, 'token=x'))).toBe(400);
});

it('refuses sizes that make no sense, and files that are no pictures', async () => {
  // The schema ends at 2500.
  expect(await load(resized({ width: 9000 }))).toBe(400);
  // The HTTP status is expected to be 400, although render raises its error with 422.
  expect(await load(resized({ width: 100 }, 'broken.jpg'))).toBe(400);
  expect(await load(resized({ width: 100 }, 'none.jpg'))).toBe(400);
});
