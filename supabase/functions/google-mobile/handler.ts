import { buildMobileAppRedirect } from '../../../src/features/auth/google/rules.ts';

/**
 * Google posts its reply for the phone to the public site, below `GOOGLE_MOBILE_CALLBACK_PATH`. The site
 * hands it on to here, and the browser is sent into the app.
 */
export async function handler(request: Request): Promise<Response> {
  const link = buildMobileAppRedirect(new URLSearchParams(await request.text()));
  if (!link) return new Response('Bad request', { status: 400 });
  return new Response(null, {
    status: 303,
    headers: { location: link, 'cache-control': 'no-store', 'referrer-policy': 'no-referrer' },
  });
}
