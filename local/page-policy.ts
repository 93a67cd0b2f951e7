import { createHash } from 'node:crypto';

const BOT_CHECK = 'https://challenges.cloudflare.com';
const POLICY = /<meta http-equiv="content-security-policy"[^>]*>/;

/**
 * Has the page run no script but its own, whatever a text on it smuggles in. `hosts` are addresses besides its
 * own and secure ones: the local backend's.
 */
export function withPolicy(page: string, hosts: string[] = [], botCheck = BOT_CHECK): string {
  const own = page.replace(POLICY, '');
  const scripts = [...own.matchAll(/<script>([\s\S]*?)<\/script>/g)].map(
    ([, script]) => `'sha256-${createHash('sha256').update(script!).digest('base64')}'`,
  );
  const checker = new URL(botCheck).origin;
  const policy = [
    "default-src 'self'",
    `script-src 'self' 'wasm-unsafe-eval' ${checker} ${scripts.join(' ')}`,
    `frame-src ${checker}`,
    "style-src 'self' 'unsafe-inline'",
    "font-src 'self' data:",
    ['img-src', "'self' https: data: blob:", ...hosts].join(' '),
    ['connect-src', "'self' https: wss: data: blob:", ...hosts].join(' '),
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ');
  return own.replace(
    '<head>',
    () => `<head><meta http-equiv="content-security-policy" content="${policy}">`,
  );
}
