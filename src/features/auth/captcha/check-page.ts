import { config } from '#/config';
import type { Language } from '#/i18n/languages';

export const captchaEnabled = () => config.turnstileSiteKey !== '';

export interface CheckPageProps {
  theme: 'light' | 'dark';
  language: Language;
  /** A token when the check was passed; null when it failed or the token ran out. */
  onToken: (token: string | null) => void;
  /** The check itself could not be loaded. */
  onUnavailable: () => void;
}

const MAX_TOKEN_LENGTH = 4096;

export const asToken = (value: unknown): string | null =>
  typeof value === 'string' && value !== '' && value.length < MAX_TOKEN_LENGTH ? value : null;

/** Where the page of the check may lead: to itself, and to the service that runs the check. */
export function isAllowedAddress(address: string, allowed: readonly string[]): boolean {
  if (address === 'about:blank') return true;
  try {
    const { origin } = new URL(address);
    return allowed.some((own) => new URL(own).origin === origin);
  } catch {
    return false;
  }
}

const inScript = (value: unknown) => JSON.stringify(value).replaceAll('<', '\\u003c');

/** The page that runs the check inside a web view and posts what comes of it. */
export function checkPageHtml({ theme, language }: Pick<CheckPageProps, 'theme' | 'language'>) {
  const options = { sitekey: config.turnstileSiteKey, theme, language, size: 'flexible' };
  return `<!doctype html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>body { margin: 0; background: transparent } #w { display: flex; justify-content: center }</style>
<script>
const post = (message) => window.ReactNativeWebView.postMessage(JSON.stringify(message));
const noToken = () => post({ token: null });
function onTurnstileLoad() {
  turnstile.render('#w', {
    ...${inScript(options)},
    callback: (token) => post({ token }),
    'expired-callback': noToken,
    'error-callback': noToken,
  });
}
const script = document.createElement('script');
script.src = ${inScript(`${config.turnstileScriptUrl}?render=explicit&onload=onTurnstileLoad`)};
script.async = true;
script.onerror = () => post({ unavailable: true });
document.head.append(script);
</script>
</head>
<body><div id="w"></div></body>
</html>`;
}
