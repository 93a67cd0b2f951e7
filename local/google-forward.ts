import {
  buildMobileAppRedirect,
  GOOGLE_MOBILE_CALLBACK_PATH,
} from '../src/features/auth/google/rules.ts';
import type { Service } from './backend.ts';

export { GOOGLE_MOBILE_CALLBACK_PATH };

/**
 * The page of the public site to which Google posts its reply for the phone: it sends the browser
 * into the app. A real site serves the same at the same path.
 */
export const forwardToApp: Service = async (request) => {
  const link = buildMobileAppRedirect(new URLSearchParams(await request.text()));
  if (!link) return new Response('Bad request', { status: 400 });
  return new Response(null, {
    status: 303,
    headers: { location: link, 'cache-control': 'no-store', 'referrer-policy': 'no-referrer' },
  });
};
