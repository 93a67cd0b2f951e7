import type { Backend } from '../backend.ts';
import { type Call, record } from './call.ts';
import { AuthError } from './errors.ts';

/*
 * A stand-in for the bot-check service: a script with the outside one's interface, whose check
 * everybody passes, and tokens that serve once and for five minutes, as the real ones do.
 */

const TOKEN_MS = 300_000;
const issued = new WeakMap<Backend, Map<string, number>>();

function tokensOf(backend: Backend): Map<string, number> {
  const tokens = issued.get(backend) ?? new Map<string, number>();
  issued.set(backend, tokens);
  return tokens;
}

function issueBotCheckToken(backend: Backend): string {
  const tokens = tokensOf(backend);
  for (const [token, end] of tokens) if (end <= backend.now()) tokens.delete(token);
  const token = `local-${crypto.randomUUID()}`;
  tokens.set(token, backend.now() + TOKEN_MS);
  return token;
}

export function requireBotCheck(call: Call): void {
  const reason = call.settings.captcha && refusal(call);
  if (!reason) return;
  const message = `captcha protection: request disallowed (${reason})`;
  throw new AuthError(400, 'captcha_failed', message);
}

function refusal(call: Call): string | null {
  const token = record(call.body.gotrue_meta_security).captcha_token;
  if (typeof token !== 'string' || !token) return 'no captcha_token found in request';
  const tokens = tokensOf(call.backend);
  const end = tokens.get(token);
  tokens.delete(token);
  if (!end) return 'invalid-input-response';
  return end <= call.at.getTime() ? 'timeout-or-duplicate' : null;
}

const SCRIPT = `(() => {
  const script = document.currentScript;
  const widgets = new Map();
  const check = async ({ options, box }) => {
    box.textContent = options.language === 'en' ? 'Local bot check…' : 'Vérification locale…';
    try {
      const reply = await fetch(new URL('token', script.src), { method: 'POST' });
      const { token } = await reply.json();
      box.textContent = options.language === 'en' ? '✓ Local bot check passed' : '✓ Vérification locale réussie';
      options.callback?.(token);
    } catch {
      options['error-callback']?.('network');
    }
  };
  window.turnstile = {
    render(target, options) {
      const element = typeof target === 'string' ? document.querySelector(target) : target;
      const dark = options.theme === 'dark';
      const box = document.createElement('div');
      box.style.cssText = 'box-sizing:border-box;width:100%;padding:20px;border:1px solid;border-radius:4px;font:14px sans-serif;'
        + (dark ? 'color:#eee;background:#222;border-color:#555' : 'color:#222;background:#fafafa;border-color:#ccc');
      element.append(box);
      const id = 'local-' + (widgets.size + 1);
      widgets.set(id, { options, box });
      check(widgets.get(id));
      return id;
    },
    reset: (id) => check(widgets.get(id ?? [...widgets.keys()].at(-1))),
    remove: (id) => { widgets.get(id)?.box.remove(); widgets.delete(id); },
  };
  const ready = new URL(script.src).searchParams.get('onload');
  if (ready) window[ready]?.();
})();`;

export const botCheckScript = async () =>
  new Response(SCRIPT, { headers: { 'content-type': 'text/javascript; charset=utf-8' } });

export const botCheckToken = async (call: Call) => ({ token: issueBotCheckToken(call.backend) });
