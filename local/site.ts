import { existsSync, readFileSync, statSync } from 'node:fs';
import { extname, join, normalize } from 'node:path';
import { brotliCompressSync, constants } from 'node:zlib';
import type { Backend, Service } from './backend.ts';
import { withPolicy } from './page-policy.ts';
import { webFolder } from './web-build.ts';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
};

const QUICKLY = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } };

/** The page that starts the app, told which backend serves it. */
export function startPage(backend: Backend, settings: Record<string, string> = {}): string {
  const config = JSON.stringify({
    backendUrl: backend.url,
    anonKey: backend.anonKey,
    imageResizing: 'on',
    // A release that is measured here has that of its deployment.
    relayUrl: '',
    ...(backend.settings.auth.captcha && {
      turnstileSiteKey: 'local',
      turnstileScriptUrl: `${backend.url}/auth/v1/stand-in/bot-check/api.js`,
    }),
    ...settings,
  });
  const page = readFileSync(join(webFolder, 'index.html'), 'utf8');
  const told = page.replace('<head>', `<head><script>globalThis.dedevavConfig=${config}</script>`);
  return withPolicy(told, [backend.url, backend.url.replace('http', 'ws')], backend.url);
}

function decodePath(path: string): string {
  try {
    return normalize(decodeURIComponent(path));
  } catch {
    return '/';
  }
}

/** Serves the built web app as a static host would: compressed, and cached where names are unique. */
export function webSite(): Service {
  return async (request, backend) => {
    const path = decodePath(new URL(request.url).pathname);
    const file = join(webFolder, path);
    const isFile = file.startsWith(webFolder) && existsSync(file) && statSync(file).isFile();
    // A missing picture or script is missing; any other address belongs to the app's router. A Page may be
    // called `marie.png`.
    if (!isFile && /^\/((_expo|assets|zxing)\/|[^/]+\.[a-z0-9]+$)/.test(path))
      return new Response('Not found', { status: 404 });
    let caching = 'no-cache';
    if (isFile && /\/(_expo\/static|assets)\/|\.wasm$/.test(path)) {
      caching = 'public, max-age=31536000, immutable';
    } else if (path === '/favicon.ico') {
      // Browsers ask for it at every change of address.
      caching = 'public, max-age=86400';
    }
    const headers: Record<string, string> = {
      'content-type': TYPES[isFile ? extname(file) : '.html'] ?? 'application/octet-stream',
      'cache-control': caching,
    };
    const takesBrotli = request.headers.get('accept-encoding')?.includes('br');
    if (!isFile || path === '/index.html') {
      if (!takesBrotli) return new Response(startPage(backend), { headers });
      headers['content-encoding'] = 'br';
      return new Response(new Uint8Array(brotliCompressSync(startPage(backend), QUICKLY)), {
        headers,
      });
    }
    const compressed = `${file}.br`;
    if (existsSync(compressed) && takesBrotli) {
      headers['content-encoding'] = 'br';
      return new Response(new Uint8Array(readFileSync(compressed)), { headers });
    }
    return new Response(new Uint8Array(readFileSync(file)), { headers });
  };
}
