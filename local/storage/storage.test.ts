/*
 * Drives storage through the client library and plain fetches, against a real test backend. Most
 * cases share one backend with two buckets: a private one where each person may use only the
 * folder named by their id, and a public one without limits or row rules. Since that backend's
 * objects and clock carry over between cases, they use their own file names or a new person. The
 * last case starts backends of its own to check what survives a restart.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeAll, describe, expect, it } from 'vitest';
import { clientOf, startTestBackend } from '../../tests/backend.ts';
import { makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { type RunningBackend, startBackend } from '../server.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;

beforeAll(async () => {
  // The policy covers only test-private and only logged-in people. No rule here lets anybody write
  // to test-public, so the later cases fill it with the service key. The limit of 100 bytes is
  // small enough to test on both sides.
  await backend.db.pg.exec(`
    insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
      ('test-private', 'test-private', false, 100, '{image/png,text/*}'),
      ('test-public', 'test-public', true, null, null);
    create policy own on storage.objects for all to authenticated
      using (bucket_id = 'test-private' and storage.foldername(name) = array[auth.uid()::text])
      with check (bucket_id = 'test-private' and storage.foldername(name) = array[auth.uid()::text]);
  `);
  ana = await makePerson(backend);
  bob = await makePerson(backend);
});

const shelf = (person: Person) => person.client.storage.from('test-private');
const text = { contentType: 'text/plain' };

describe('a private bucket', () => {
  it('gives an object back to its owner, and to nobody else', async () => {
    // The space in the name checks that names survive the encoding in addresses.
    const path = `${ana.id}/note one.txt`;
    expect((await shelf(ana).upload(path, 'hello', text)).error).toBeNull();
    expect(await (await shelf(ana).download(path)).data?.text()).toBe('hello');

    const visitor = clientOf(backend).storage.from('test-private');
    // Another person and a visitor must see the same: the object seems not to exist. Removing it
    // gives an empty list instead of an error, because the row rules hide the row from them.
    for (const other of [shelf(bob), visitor]) {
      expect((await other.download(path)).error?.message).toBeTruthy();
      expect((await other.createSignedUrl(path, 60)).error?.message).toBe('Object not found');
      expect((await other.remove([path])).data).toEqual([]);
      expect((await other.list(ana.id)).data).toEqual([]);
    }
    // The client puts this address together without asking the backend, so the refusal can only
    // show in the fetch.
    const address = visitor.getPublicUrl(path).data.publicUrl;
    expect((await fetch(address)).status).toBe(400);
    // Proves that the removals tried above took nothing away.
    expect((await shelf(ana).exists(path)).data).toBe(true);
  });

  it('takes nothing into a foreign folder', async () => {
    // Both ways are tried because replacing runs a different statement, an insert with an update
    // on conflict, which the row rules must refuse as well.
    for (const upsert of [false, true]) {
      const { error } = await shelf(bob).upload(`${ana.id}/x.txt`, 'mine', { ...text, upsert });
      expect(error).toMatchObject({ statusCode: '403' });
    }
  });

  it('replaces only when asked to', async () => {
    const path = `${ana.id}/twice.txt`;
    await shelf(ana).upload(path, 'first', text);
    // Without upsert the insert meets the existing row and fails. The bytes of this attempt are
    // dropped, and the first object must stay readable.
    const again = await shelf(ana).upload(path, 'second', text);
    expect(again.error).toMatchObject({
      statusCode: '409',
      message: 'The resource already exists',
    });
    expect(await (await shelf(ana).download(path)).data?.text()).toBe('first');
    expect((await shelf(ana).upload(path, 'third', { ...text, upsert: true })).error).toBeNull();
    expect(await (await shelf(ana).download(path)).data?.text()).toBe('third');
  });

  it('keeps the size and type limits, for plain bytes and for forms', async () => {
    // The blobs hold only zeros, so it is the declared type that counts, not the content. The
    // client sends a blob as a form, and the strings of the other cases as plain bytes.
    const png = (size: number) => new Blob([new Uint8Array(size)], { type: 'image/png' });
    const webp = new Blob(['x'], { type: 'image/webp' });
    const upload = (name: string, body: Blob) => shelf(ana).upload(`${ana.id}/${name}`, body);
    expect((await upload('fits.png', png(100))).error).toBeNull();
    // The limit itself is still allowed: 100 bytes fit, 101 don't.
    expect((await upload('big.png', png(101))).error).toMatchObject({ statusCode: '413' });
    expect((await upload('x.webp', webp)).error?.message).toBe(
      'mime type image/webp is not supported',
    );
  });

  it('signs addresses that work without a login until they expire', async () => {
    const path = `${ana.id}/signed one.txt`;
    await shelf(ana).upload(path, 'secret', text);
    // The second path names nothing that Ana can see. It must fail alone, without spoiling the
    // address of the first.
    const { data } = await shelf(ana).createSignedUrls([path, `${bob.id}/none.txt`], 60);
    expect(data?.map((entry) => Boolean(entry.signedUrl))).toEqual([true, false]);
    const address = data![0]!.signedUrl!;
    expect(await (await fetch(address)).text()).toBe('secret');
    // Changes the file name in the path to "other one.txt" while the token still names the old
    // one, so the signed key no longer matches.
    const elsewhere = address.replace('signed', 'other');
    expect((await fetch(elsewhere)).status).toBe(400);
    // One second more than the 60 that the address was signed for. The backend's own clock moves,
    // so the test needn't wait.
    backend.advance(61_000);
    const late = await fetch(address);
    expect([late.status, (await late.json()).error]).toEqual([400, 'InvalidJWT']);
  });

  it('lists one level, and removes', async () => {
    // Ana's folder holds files of earlier cases, so the exact lists below need somebody new.
    const cara = await makePerson(backend);
    // Uploaded in reverse, so that the list shows sorting and not the order of arrival.
    await shelf(cara).upload(`${cara.id}/b.txt`, 'b', text);
    await shelf(cara).upload(`${cara.id}/a.txt`, 'a', text);
    const names = async (path?: string) =>
      (await shelf(cara).list(path)).data?.map((entry) => entry.name);
    // At the top there is just the person's own folder, since the row rules hide all others.
    expect(await names()).toEqual([cara.id]);
    expect(await names(cara.id)).toEqual(['a.txt', 'b.txt']);
    expect((await shelf(cara).remove([`${cara.id}/a.txt`])).data).toHaveLength(1);
    expect(await names(cara.id)).toEqual(['b.txt']);
  });
});

it('serves public objects with caching and ranges, and lets nobody write them', async () => {
  const keeper = clientOf(backend, backend.serviceKey).storage.from('test-public');
  await keeper.upload('a/b.txt', '0123456789', { ...text, cacheControl: '31536000' });
  const address = keeper.getPublicUrl('a/b.txt').data.publicUrl;
  const whole = await fetch(address);
  expect(await whole.text()).toBe('0123456789');
  expect(whole.headers.get('cache-control')).toBe('max-age=31536000');
  // Sending the tag back must save the transfer.
  const again = await fetch(address, { headers: { 'if-none-match': whole.headers.get('etag')! } });
  expect(again.status).toBe(304);
  // The three forms of a range over ten bytes: both ends, from a byte to the end, and the last two
  // bytes.
  for (const [range, expected] of [
    ['bytes=2-4', '234'],
    ['bytes=7-', '789'],
    ['bytes=-2', '89'],
  ] as const) {
    const part = await fetch(address, { headers: { range } });
    expect([part.status, await part.text()]).toEqual([206, expected]);
  }
  // Ana is logged in, but no row rule lets her write to this bucket.
  const refused = await ana.client.storage.from('test-public').upload('a/b.txt', 'x', text);
  expect(refused.error).toMatchObject({ statusCode: '403' });
});

it('never serves a file as a page', async () => {
  const keeper = clientOf(backend, backend.serviceKey).storage;
  const page = '<script>alert(1)</script>';
  // Starts like a picture but names a page as well, so a check of only the beginning would let it
  // through.
  const disguised = { contentType: 'image/jpeg;,text/html' };
  expect((await keeper.from('post-media').upload('a.jpg', page, disguised)).error?.message).toBe(
    'mime type image/jpeg;,text/html is not supported',
  );
  // This bucket takes every type, so here the protection has to come from the headers at serving.
  const open = keeper.from('test-public');
  for (const contentType of ['text/html', 'image/svg+xml', disguised.contentType]) {
    await open.upload('page', page, { contentType, upsert: true });
    const { publicUrl } = open.getPublicUrl('page').data;
    const { headers } = await fetch(publicUrl.replace('/storage/', '/sb/storage/'));
    expect([headers.get('content-type'), headers.get('x-content-type-options')]).toEqual([
      'application/octet-stream',
      'nosniff',
    ]);
    // The function serveObject doesn't set this header, so it has to be added around it.
    expect(headers.get('content-security-policy')).toContain('sandbox');
  }
});

it('keeps objects in the data folder from one run to the next', async () => {
  // A folder of its own, as the backend has to be closed and started again on the same data.
  const dataDir = mkdtempSync(join(tmpdir(), 'storage-'));
  const shelfOf = (running: RunningBackend) =>
    clientOf(running, running.serviceKey).storage.from('app-assets');
  const first = await startTestBackend({ dataDir });
  const png = { contentType: 'image/png' };
  // Address parsing resolves "a/../", so the object arrives at the top level. The name is read
  // from the list below instead of being assumed.
  expect((await shelfOf(first).upload('a/../b.png', 'bytes', png)).error).toBeNull();
  await first.close();
  const second = await startBackend({ dataDir });
  const [kept] = (await shelfOf(second).list()).data!;
  expect(await (await shelfOf(second).download(kept!.name)).data?.text()).toBe('bytes');
  await second.close();
  rmSync(dataDir, { recursive: true });
});
