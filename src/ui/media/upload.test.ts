/*
 * Runs the upload functions against a fake backend, and checks what they send, what they return
 * and which message they fail with. One object plays both the functions client and the storage
 * bucket, so a test sets the replies on it and then reads the calls it received. Its mocks are
 * reset before each test, so no reply carries over to the next.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  createScannerImageUrls,
  uploadPageImage,
  uploadPostImage,
  uploadProfileImage,
  uploadScannerImage,
  uploadSupportMedia,
} from './upload';

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses must be hoisted as well.
 */
const backend = vi.hoisted(() => ({
  invoke: vi.fn(),
  createSignedUrls: vi.fn(),
  upload: vi.fn(),
}));
// Each bucket name gives the same object, so these tests don't notice which bucket was asked for.
vi.mock('#/core/client', () => ({
  supabase: { functions: { invoke: backend.invoke }, storage: { from: () => backend } },
}));

beforeEach(() => vi.resetAllMocks());
afterEach(() => vi.useRealTimers());

/**
 * A refusal as the functions client reports it: no data, and an error whose `context` is the
 * response with its body still unread.
 */
const refused = (body: string) => ({
  data: null,
  error: Object.assign(new Error('non-2xx'), { context: new Response(body, { status: 400 }) }),
});
const post = () => uploadPostImage('me', 'AAAA', 'image/jpeg', 'POST');
const scan = () => uploadScannerImage('me', 'skin_analysis', 'AAAA', 'image/jpeg');

describe('an upload', () => {
  it.each([
    [post, { ok: true, ref: 'post-media/a', url: 'https://x' }, 'post-media/a'],
    [post, { ok: true, ref: null, url: 'https://x' }, 'https://x'],
    [scan, { ok: true, path: 'me/a.jpg' }, 'me/a.jpg'],
  ])('returns what %o is told', async (send, data, reference) => {
    backend.invoke.mockResolvedValue({ data, error: null });
    expect(await send()).toBe(reference);
  });

  // A reply without a usable reference counts as a failure even when it says ok, and for a scan
  // `ref` is no substitute for `path`. A refusal whose body isn't JSON falls back to the error's
  // own message.
  it.each([
    [post, { data: { ok: true }, error: null }, "ERR-MEDIA-000: échec de l'envoi"],
    [scan, { data: { ok: true, ref: 'a/b' }, error: null }, "ERR-MEDIA-000: échec de l'envoi"],
    [
      post,
      { data: { ok: false, error: { message: 'ERR-A-001: x' } }, error: null },
      'ERR-A-001: x',
    ],
    [post, refused('{"error":{"message":"ERR-MEDIA-002: y"}}'), 'ERR-MEDIA-002: y'],
    [post, refused('<html>'), 'non-2xx'],
  ])('fails with the message of the reply', async (send, reply, message) => {
    backend.invoke.mockResolvedValue(reply);
    await expect(send()).rejects.toThrow(message);
  });

  it('gives up after 90 seconds', async () => {
    vi.useFakeTimers();
    // Never settles, so the time limit alone can end the upload.
    backend.invoke.mockReturnValue(new Promise(() => {}));
    // The expectation is attached before the clock moves; otherwise the promise would reject with
    // nobody listening, and Vitest would report an unhandled rejection.
    const outcome = expect(post()).rejects.toThrow("ERR-NET-TIMEOUT: envoi de l'image trop long");
    await vi.advanceTimersByTimeAsync(90_000);
    await outcome;
    // The time limit must leave no timer running behind it.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('names what the picture is for', async () => {
    backend.invoke.mockResolvedValue({ data: { ok: true, ref: 'a/b' }, error: null });
    await uploadProfileImage('me', 'cover', 'AA', 'image/jpeg');
    await uploadPageImage('me', 'page', 'boutique_cover', 'AA', 'image/jpeg');
    // `toEqual` compares the whole body, so this also shows that the account's id is not sent.
    expect(backend.invoke.mock.calls.map(([, { body }]) => body)).toEqual([
      { kind: 'PROFILE_COVER', base64: 'AA', mimeType: 'image/jpeg' },
      { kind: 'PAGE_BOUTIQUE_COVER', pageId: 'page', base64: 'AA', mimeType: 'image/jpeg' },
    ]);
  });
});

describe('addresses of scan photos', () => {
  const signed = (path: string, url: string | null) => ({ path, signedUrl: url, error: null });

  it('come from storage where the function gives none', async () => {
    backend.invoke.mockResolvedValue({ data: { ok: true, urls: { a: 'https://a' } }, error: null });
    backend.createSignedUrls.mockResolvedValue({
      data: [signed('b', 'https://b'), signed('c', null)],
      error: null,
    });
    expect(await createScannerImageUrls(['a', 'b', 'c'])).toEqual({
      a: 'https://a',
      b: 'https://b',
      c: null,
    });
    // Storage is asked just for the paths that the function left out, and for 3600 seconds. It
    // signs b but not c, which therefore ends as null.
    expect(backend.createSignedUrls).toHaveBeenCalledWith(['b', 'c'], 3600);
  });

  it('survive a function that is down, and tell when storage is, too', async () => {
    backend.invoke.mockRejectedValue(new Error('down'));
    // Holds for one call; the second half of the test sets a reply without data, which must reject
    // instead of returning null for the photo.
    backend.createSignedUrls.mockResolvedValueOnce({
      data: [signed('a', 'https://a')],
      error: null,
    });
    expect(await createScannerImageUrls(['a'])).toEqual({ a: 'https://a' });
    backend.createSignedUrls.mockResolvedValue({ data: null, error: { message: 'storage down' } });
    await expect(createScannerImageUrls(['a'])).rejects.toThrow('storage down');
  });

  it('need no call for no photos', async () => {
    expect(await createScannerImageUrls([])).toEqual({});
    expect(backend.invoke).not.toHaveBeenCalled();
  });
});

it('puts support photos into the own folder, as JPEG or PNG only', async () => {
  backend.upload.mockResolvedValue({ data: {}, error: null });
  // Bytes above 127 and a zero show that the data arrives as raw bytes, not as text in some
  // encoding.
  const path = await uploadSupportMedia('me', btoa('\xff\x00z'), 'image/jpeg');
  expect(path).toMatch(/^me\/\d{13}-[0-9a-z]{8}\.jpeg$/);
  const [sentTo, bytes, options] = backend.upload.mock.calls[0]!;
  expect([sentTo, [...new Uint8Array(bytes)]]).toEqual([path, [255, 0, 122]]);
  expect(options).toMatchObject({ upsert: false, cacheControl: '31536000' });
  // This type has no entry among the extensions, so the upload fails before any path is built from
  // it.
  await expect(uploadSupportMedia('me', 'AA', 'image/x/../../y')).rejects.toThrow('ERR-MEDIA-001');
});
