import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { describe, expect, it, vi } from 'vitest';
import { testBackend } from '../../tests/test-backend.ts';
import { signToken } from '../tokens.ts';
import { functionsOf } from './index.ts';

const backend = await testBackend();
const run = functionsOf(`${import.meta.dirname}/fixtures`);

async function call(name: string, body: object = {}) {
  const request = new Request(`${backend.url}/functions/v1/${name}`, {
    method: 'POST',
    body: JSON.stringify(body),
  });
  const response = await run(request, backend);
  return [response.status, await response.json()];
}

describe('the functions gateway', () => {
  it('refuses unknown names', async () => {
    expect((await call('nothing'))[0]).toBe(404);
    expect((await call('..%2Fecho'))[0]).toBe(404);
  });

  it('survives a function that throws', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    expect((await call('broken'))[0]).toBe(500);
    expect(log).toHaveBeenCalled();
    log.mockRestore();
  });
});

it('answers results, refusals and failures in one form', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await call('echo', { act: 'greet' })).toEqual([200, { ok: true, greeting: 'hello' }]);
  expect(await call('echo', { act: 'refuse' })).toEqual([
    422,
    { ok: false, error: { code: 'ERR-TEST-001', message: 'ERR-TEST-001: non' } },
  ]);
  expect((await call('echo', { act: 'other' }))[0]).toBe(400);
  const failure = await call('echo', { act: 'fail' });
  expect(failure[0]).toBe(500);
  expect(JSON.stringify(failure[1])).not.toContain('secret');
  log.mockRestore();
});

describe('each function of ours', () => {
  const SUPABASE = join(import.meta.dirname, '../../supabase');
  const names = readdirSync(join(SUPABASE, 'functions')).filter((name) =>
    existsSync(join(SUPABASE, 'functions', name, 'index.ts')),
  );

  it('is called without the platform’s check, which would refuse some and let strangers pass', () => {
    const config = readFileSync(join(SUPABASE, 'config.toml'), 'utf8');
    const listed = [...config.matchAll(/^([a-z-]+) = \{ verify_jwt = false \}$/gm)];
    expect(listed.map(([, name]) => name)).toEqual(names);
  });

  it('finds what it imports, where there is neither our bundler nor our packages', () => {
    const read = (file: string) => readFileSync(join(SUPABASE, file), 'utf8');
    const { imports } = JSON.parse(read('functions/import_map.json'));
    const { dependencies } = JSON.parse(read('../package.json'));
    const [files, packages, lost] = [new Set<string>(), new Set<string>(), new Set<string>()];
    const walk = (file: string) => {
      if (files.has(file)) return;
      files.add(file);
      for (const [, name] of read(file).matchAll(/\b(?:from |import |import\()'([^']+)'/g)) {
        const target = join(dirname(file), name!);
        if (name! in imports) packages.add(name!);
        else if (/^\.\.?\/.*\.ts$/.test(name!) && existsSync(join(SUPABASE, target))) walk(target);
        else lost.add(`${file}: ${name}`);
      }
    };
    for (const name of names) walk(`functions/${name}/index.ts`);
    expect([...lost]).toEqual([]);
    expect(files.size).toBeGreaterThan(names.length);
    const named = [...packages].sort().map((name) => {
      const [, owner, rest] = /^((?:@[^/]+\/)?[^/]+)(.*)$/.exec(name)!;
      return [name, `npm:${owner}@${dependencies[owner!]}${rest}`];
    });
    expect(imports).toEqual(Object.fromEntries(named));
  });

  /** These check a signature, or have nothing for strangers. */
  const OPEN = [
    ...['email-unsubscribe', 'google-mobile', 'scanner-photo-urls'],
    ...['identity-verification-callback', 'payment-callback'],
  ];
  const id = crypto.randomUUID();
  const picture = readFileSync(join(SUPABASE, 'seed/media/serum.jpg'), 'base64');
  const photos = {
    ...{ contentHash: 'a'.repeat(64), storagePaths: ['a.jpg'], pageId: null },
    ...{ quality: 'GO', scanPassId: null },
  };
  const REQUESTS: Record<string, object> = {
    'beauty-assistant': {
      ...{ conversationId: null, pageId: null, message: 'Bonjour' },
      ...{ contextKind: 'NONE', contextId: null },
    },
    'identity-verification-documents': { requestId: id },
    'identity-verification-evidence': { requestId: id, base64: picture },
    'identity-verification-evidence-read': { requestId: id },
    'identity-verification-start': { requestId: id, declaredPhone: '+242066123456' },
    'media-upload': { kind: 'PROFILE_AVATAR', base64: picture, mimeType: 'image/jpeg' },
    'payment-initiate': { paymentId: id, network: 'MTN', phoneE164: '+242066123456' },
    'product-import': { pageId: id, imageBase64: picture, mimeType: 'image/jpeg' },
    'product-lookup': {
      ...{ ...photos, declaredBrandContext: 'INTERNATIONAL', detectedGtin: null, qrUrl: null },
    },
    'scan-share-photos': { code: 'ABCDEF', pageId: id },
    'skin-lookup': { ...photos, zone: 'FACE' },
  };
  const publicKey = { apikey: backend.anonKey };
  const forged = signToken({ role: 'service_role', sub: id }, 'another secret');

  it.each(names.filter((name) => !OPEN.includes(name)))(
    '%s does nothing for strangers',
    async (name) => {
      const log = vi.spyOn(console, 'error').mockImplementation(() => {});
      for (const headers of [
        {},
        { apikey: '' },
        publicKey,
        { ...publicKey, authorization: `Bearer ${backend.anonKey}` },
        { ...publicKey, authorization: `Bearer ${forged}` },
        { apikey: forged },
        { apikey: 'sb_secret_guessed' },
      ]) {
        const reply = await fetch(`${backend.url}/functions/v1/${name}`, {
          method: 'POST',
          headers: headers as Record<string, string>,
          body: JSON.stringify(REQUESTS[name] ?? {}),
        });
        expect([401, 403], `${JSON.stringify(headers)} ${await reply.text()}`).toContain(
          reply.status,
        );
      }
      log.mockRestore();
    },
  );
});
