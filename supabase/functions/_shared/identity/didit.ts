/*
 * Starts identity checks at Didit and loads photos from the addresses it is handed. `didit` reads
 * its settings once, and the service it returns works with those values. Both calls give up after
 * 20 seconds.
 */
import { z } from 'zod';
import type { IdentityService } from './service.ts';

const SESSION = z.object({ session_id: z.string(), session_token: z.string(), url: z.url() });

/** Didit over HTTP; none while the project's settings don't name its workflow. */
export function didit(setting: (name: string) => string | undefined): IdentityService | undefined {
  const key = setting('DIDIT_API_KEY');
  const workflow = setting('DIDIT_WORKFLOW_ID');
  const callbackSecret = setting('DIDIT_WEBHOOK_SECRET');
  // The callback secret is required as well, though no request here sends it: it is handed on with
  // the service.
  if (!key || !workflow || !callbackSecret) return undefined;
  const webOrigin = setting('WEB_ORIGIN');

  return {
    callbackSecret,
    async startCheck(reference, phone) {
      const response = await fetch('https://verification.didit.me/v3/session/', {
        method: 'POST',
        headers: { 'x-api-key': key, 'content-type': 'application/json' },
        body: JSON.stringify({
          workflow_id: workflow,
          vendor_data: reference,
          contact_details: { phone },
          // Where the web page leads back to.
          callback: webOrigin && `${webOrigin}/verification`,
        }),
        signal: AbortSignal.timeout(20_000),
      });
      if (!response.ok) throw new Error(`identity check: ${response.status}`);
      // Throws when a field is missing, so a half-formed session never gets out.
      const session = SESSION.parse(await response.json());
      return { id: session.session_id, clientToken: session.session_token, url: session.url };
    },
    // Null means that the photo can't be had, as after a 404; a throw, as after a 503, means that
    // a later try may work.
    async loadPhoto(address) {
      if (!address.startsWith('https://')) return null;
      const response = await fetch(address, { signal: AbortSignal.timeout(20_000) });
      if (response.ok) return new Uint8Array(await response.arrayBuffer());
      // The body goes unread, so it is cancelled to free the connection.
      await response.body?.cancel();
      // An address that has run out stays so; anything else may pass.
      if (response.status < 500) return null;
      throw new Error(`identity photo: ${response.status}`);
    },
  };
}
