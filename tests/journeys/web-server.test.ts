/*
 * Runs a real nginx with the deployment's configuration before a local backend, and checks what it
 * serves, relays, refuses and logs. The setup fills a temporary folder with a start page, links to
 * the built web files and generated settings, then starts nginx there and waits until it answers.
 * All tests share that server, its `origin` and its access log; most go through `call`, one
 * through a browser page. At the end nginx is stopped first and the folder removed after it.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import {
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { startPage } from '../../local/site.ts';
import { webFolder } from '../../local/web-build.ts';
import { openPlace } from './browser.ts';
import { rememberSession } from './device.ts';

// The web server of a deployment, with the very configuration that it is given.
const CONFIGURATION = join(import.meta.dirname, '../../deploy/nginx.conf');
const BROTLI = '/usr/lib/nginx/modules/ngx_http_brotli_static_module.so';
/**
 * In CI the suite always runs, so a missing Brotli module makes nginx fail to start there instead
 * of being skipped unnoticed.
 */
const isMissing = !process.env.CI && !existsSync(BROTLI);

/**
 * Port 0 lets the system pick an unused port. The probe has to be fully closed before the number
 * is returned, because nginx binds the same port itself.
 */
async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as { port: number };
  server.close();
  await once(server, 'close');
  return port;
}

describe.skipIf(isMissing)(`behind nginx${isMissing ? ' (skipped: not installed)' : ''}`, () => {
  const place = openPlace();
  const folder = mkdtempSync(join(tmpdir(), 'nginx-'));
  let server: ChildProcess;
  let origin: string;

  beforeAll(async () => {
    const port = await freePort();
    origin = `http://localhost:${port}`;
    const { backend } = place;
    // One build runs against any backend: the page names it.
    writeFileSync(join(folder, 'index.html'), startPage(backend, { relayUrl: `${origin}/sb` }));
    // The build's own `index.html` and names that begin like it, such as `index.html.br`, stay
    // out: they would hold a page other than the one just written.
    for (const name of readdirSync(webFolder)) {
      if (!name.startsWith('index.html')) symlinkSync(join(webFolder, name), join(folder, name));
    }
    // A numeric address needs no name lookup, which nginx would otherwise do at request time for a
    // host held in a variable.
    const upstream = backend.url.replace('localhost', '127.0.0.1');
    const log = `access_log ${folder}/access.log addresses`;
    const settings = [`listen ${port}`, log, `root ${folder}`, `set $backend ${upstream}`];
    writeFileSync(join(folder, 'dedevav.settings'), settings.map((line) => `${line};\n`).join(''));
    const temporary = ['client_body', 'proxy', 'fastcgi', 'uwsgi', 'scgi'];
    writeFileSync(
      join(folder, 'nginx.conf'),
      `load_module ${BROTLI};
       ${process.getuid?.() === 0 ? 'user root;' : ''}
       daemon off;
       pid ${folder}/nginx.pid;
       events {}
       http {
         include /etc/nginx/mime.types;
         ${temporary.map((name) => `${name}_temp_path ${folder}/${name};`).join('\n')}
         include ${CONFIGURATION};
       }`,
    );
    // With `daemon off` the spawned process is the nginx master itself, which the teardown can
    // signal. Errors go to the inherited stderr rather than to a log file.
    const options = ['-c', join(folder, 'nginx.conf'), '-e', 'stderr'];
    const env = { ...process.env, PATH: `${process.env.PATH}:/usr/sbin` };
    server = spawn('nginx', options, { env, stdio: ['ignore', 'inherit', 'inherit'] });
    // Any HTTP reply ends the wait, whatever its status; only a failed connection is tried again.
    await vi.waitFor(() => fetch(origin), 30_000);
  });
  afterAll(async () => {
    // `kill` returns false when the process has already ended. Waiting for `exit` would then hang,
    // as the event has passed.
    if (server.kill('SIGQUIT')) await once(server, 'exit');
    rmSync(folder, { recursive: true });
  });

  // Headers of the caller come last, so they can replace the key. They must be a plain object,
  // since spreading a `Headers` instance yields nothing. Redirects are not followed, so that a
  // test can read them.
  const call = (path: string, init: RequestInit = {}) =>
    fetch(`${origin}${path}`, {
      ...init,
      redirect: 'manual',
      headers: { apikey: place.backend.anonKey, ...init.headers },
    });

  test('the app opens at any address, and a message arrives live, all by way of the relay', async () => {
    const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
    const page = await place.device({ baseURL: origin });
    const asked = new Set<string>();
    page.on('request', (request) => asked.add(new URL(request.url()).origin));
    // The wait for the socket starts along with the navigation; started afterwards, it could miss
    // a socket that opened during loading.
    const [live] = await Promise.all([
      page.waitForEvent('websocket'),
      rememberSession(page, ana, '/messages'),
    ]);
    await page.getByText("Aucune conversation pour l'instant.").waitFor();
    expect(live.url()).toContain(`${origin.replace('http', 'ws')}/sb/realtime/`);

    const { data } = await bob.client.rpc('start_direct_conversation', {
      p_other_account_id: ana.id,
    });
    await bob.client.from('messages').insert({
      conversation_id: data.id,
      sender_account_id: bob.id,
      body: 'Bonjour Ana',
    });
    await page.getByRole('button', { name: /Bob.*Bonjour Ana/s }).waitFor();
    // Listening began before the first navigation, so a single direct request to the backend's own
    // address would show up here as a second origin.
    expect([...asked]).toEqual([origin]);

    // An inline script runs during `append`, so the flag would already exist at the `return`.
    // False means that the browser refused to run it.
    const smuggled = await page.evaluate(() => {
      const script = document.createElement('script');
      script.textContent = 'globalThis.smuggled = true';
      document.body.append(script);
      return 'smuggled' in globalThis;
    });
    expect(smuggled).toBe(false);
  });

  test('code comes compressed and is kept, pages are asked for anew, and no file is no page', async () => {
    const [script] = readdirSync(join(webFolder, '_expo/static/js/web'));
    const { status, headers } = await call(`/_expo/static/js/web/${script}`, {
      headers: { 'accept-encoding': 'gzip, br' },
    });
    expect([status, headers.get('content-encoding'), headers.get('cache-control')]).toEqual([
      200,
      'br',
      'public, max-age=31536000, immutable',
    ]);
    const headersOf = async (path: string) => Object.fromEntries((await call(path)).headers);
    // The address ends in `.js` but names no file, and still gets the HTML page; under
    // `/_expo/static`, a missing file is a 404 instead.
    expect(await headersOf('/boutique/marie.js')).toMatchObject({
      'cache-control': 'no-cache',
      'content-type': 'text/html',
      'content-security-policy': "frame-ancestors 'none'",
      'referrer-policy': 'strict-origin-when-cross-origin',
      'strict-transport-security': 'max-age=31536000',
      'x-content-type-options': 'nosniff',
    });
    expect(await headersOf('/sb/auth/v1/settings')).not.toHaveProperty('cache-control');
    expect((await call('/_expo/static/js/web/gone.js')).status).toBe(404);
    expect((await call('/.fingerprint')).status).toBe(404);
  });

  // The last column is the relay's mark. It tells apart two equal statuses: a 404 with `1` came
  // from the backend, a 404 with null did not pass through the relay.
  test.each([
    ['answers for the backend', '/sb/auth/v1/settings', {}, 200, '1'],
    ['tells the backend’s own refusals', '/sb/rest/v1/nothing', {}, 404, '1'],
    ['takes no other path', '/sb/metrics', {}, 404, null],
    ['takes no path in disguise', '/sb/rest/v1/%2e%2e/metrics', {}, 404, null],
    ['takes no page of another site', '/sb/rest/v1/x', { origin: 'https://evil.test' }, 403, null],
  ])('the relay %s', async (_, path, headers, status, mark) => {
    const reply = await call(path, { headers: headers as Record<string, string> });
    expect([reply.status, reply.headers.get('x-orv-relay')]).toEqual([status, mark]);
  });

  test('the relay hands on what is known of two hundred people', async () => {
    const { token } = await place.member();
    // 200 ids of 36 characters and 199 commas make 7399 characters, so this tests a very long
    // address. Random ids match nobody, hence the empty list.
    const ids = Array.from({ length: 200 }, () => crypto.randomUUID());
    const reply = await call(`/sb/rest/v1/profiles?select=handle&account_id=in.(${ids})`, {
      headers: { authorization: `Bearer ${token}` },
    });
    expect([reply.status, await reply.json()]).toEqual([200, []]);
  });

  test('the log keeps no token that stands in an address', async () => {
    await call('/sb/storage/v1/object/sign/scanner-media/a.jpg?token=jeton', {
      headers: { referer: `${origin}/desabonnement?t=jeton` },
    });
    const log = readFileSync(join(folder, 'access.log'), 'utf8');
    // The quote right after `a.jpg` shows the address cut before its `?`. This check also keeps
    // the next one from passing on an empty log.
    expect(log).toContain('"GET /sb/storage/v1/object/sign/scanner-media/a.jpg" ');
    expect(log).not.toContain('jeton');
  });

  test('stored files run no scripts, and Google’s reply leads into the app', async () => {
    const file = await call('/sb/storage/v1/object/public/post-media/a.svg');
    expect(file.headers.get('content-security-policy')).toContain('sandbox');

    const state = `m${'0a'.repeat(32)}`;
    const body = new URLSearchParams({ state, id_token: 'aaa.bbb.ccc' });
    // The form fields move from the request body into the query of the app's link, and a 303 makes
    // the browser follow with GET.
    const reply = await call('/auth/google-mobile', { method: 'POST', body });
    expect([reply.status, reply.headers.get('location')]).toEqual([
      303,
      `dedevav://auth-callback?state=${state}&id_token=aaa.bbb.ccc`,
    ]);
  });
});
