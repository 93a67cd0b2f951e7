import { randomBytes, randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import type { IdentityService } from '../../supabase/functions/_shared/identity/service.ts';
import { SIGNATURE_HEADER, sign } from '../../supabase/functions/_shared/signature.ts';
import type { Backend, Service } from '../backend.ts';

const callbackSecret = randomBytes(32).toString('hex');
export const IDENTITY_PAGE = '/stand-in/identity/';
const PHOTOS = `${IDENTITY_PAGE}photos/`;

/** The picture of that name among the demo's. */
const readPhoto = (address: string) =>
  readFile(join(import.meta.dirname, '../../supabase/seed/media', basename(address))).catch(
    () => null,
  );

/** Plays the identity service: its page, served here, asks what the check shall find. */
export const localIdentity = (backend: Backend): IdentityService => ({
  callbackSecret,
  async startCheck(reference) {
    // As the service does: a check that was broken off goes on, until it has found something.
    const { rows } = await backend.db.query<{ id: string }>(
      'select id from identity_verification_sessions where request_id = $1 and decision is null',
      [reference],
    );
    const id = rows[0]?.id ?? randomUUID();
    return { id, clientToken: id, url: `${backend.url}${IDENTITY_PAGE}${id}` };
  },
  loadPhoto: readPhoto,
});

/** Everybody's papers name them as their profile does. */
async function nameOfPapers(backend: Backend, session: string): Promise<string> {
  const { rows } = await backend.db.query<{ name: string }>(
    `select upper(display_name) as name
     from identity_verification_sessions s join identity_verification_requests r on r.id = s.request_id
       left join pages on pages.id = r.page_id
       join profiles on profiles.account_id = coalesce(r.account_id, pages.owner_account_id)
     where s.id = $1`,
    [session],
  );
  return rows[0]?.name ?? 'SPECIMEN';
}

/** Tells the backend how a check went, as the service does. */
export async function sendIdentityNews(
  backend: Backend,
  session: string,
  status: string,
): Promise<Response> {
  const photo = (name: string) => `${backend.url}${PHOTOS}${name}.jpg`;
  const isOther = status === 'Declined';
  const body = JSON.stringify({
    session_id: session,
    status,
    decision: {
      id_verifications: [
        {
          portrait_image: photo('aicha'),
          front_image: photo('carte-recto'),
          back_image: photo('carte-verso'),
          full_name: await nameOfPapers(backend, session),
          date_of_birth: '1997-04-12',
          document_type: 'Identity Card',
          document_number: 'SPECIMEN 0412',
          nationality: 'SEN',
          issuing_state_name: 'Senegal',
          expiration_date: '2031-04-11',
          status: 'Approved',
          warnings: [],
        },
      ],
      face_matches: [
        {
          source_image: photo('aicha'),
          target_image: photo(isOther ? 'estelle' : 'aicha'),
          score: isOther ? 31 : 94,
          status,
          warnings: isOther ? [{ short_description: 'Low face match similarity' }] : [],
        },
      ],
      liveness_checks: [{ score: 97, method: 'PASSIVE', status: 'Approved', warnings: [] }],
      ip_analyses: [
        {
          ip_city: 'Dakar',
          ip_country: 'Senegal',
          isp: 'Sonatel',
          distance_from_id_document: { distance: 12.4, direction: 'SW' },
          is_vpn_or_tor: false,
          status: 'Approved',
          warnings: [],
        },
      ],
    },
  });
  return fetch(`${backend.url}/functions/v1/identity-verification-callback`, {
    method: 'POST',
    headers: { [SIGNATURE_HEADER]: await sign(body, callbackSecret) },
    body,
  });
}

const PAGE = `<!doctype html>
<html lang="fr"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Vérification d’identité (démonstration locale)</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif; }
  body { max-width: 26rem; margin: 8vh auto; padding: 0 1.25rem; display: grid; gap: .75rem; }
  h1 { font-size: 1.5rem; font-weight: 500; margin: 0; }
  p { margin: 0 0 .75rem; opacity: .7; }
  button { font: inherit; padding: .75rem 1rem; border: 1px solid #8886; border-radius: .5rem;
    background: none; color: inherit; cursor: pointer; }
</style>
<h1>Pièce d’identité et selfie</h1>
<p>Page de démonstration locale, à la place de celle du service de vérification. Que trouve-t-il ?</p>
<button value="Approved">Tout concorde</button>
<button value="Declined">Le visage ne correspond pas</button>
<button value="">Quitter sans terminer</button>
<script>
  for (const button of document.querySelectorAll('button')) {
    button.onclick = async () => {
      if (!button.value) return history.back();
      await fetch('', { method: 'POST', body: button.value });
      const back = new URL('/verification', document.referrer || location);
      back.searchParams.set('verificationSessionId', location.pathname.split('/').pop());
      back.searchParams.set('status', button.value);
      location.assign(back);
    };
  }
</script></html>`;

export const identityPage: Service = async (request, backend) => {
  if (request.method === 'POST') {
    const session = new URL(request.url).pathname.slice(IDENTITY_PAGE.length);
    return sendIdentityNews(backend, session, await request.text());
  }
  if (request.url.includes(PHOTOS)) {
    const photo = await readPhoto(new URL(request.url).pathname);
    return new Response(photo && new Uint8Array(photo), { status: photo ? 200 : 404 });
  }
  return new Response(PAGE, { headers: { 'content-type': 'text/html; charset=utf-8' } });
};
