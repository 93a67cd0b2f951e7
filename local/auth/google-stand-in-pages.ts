import type { GoogleAccount } from './google-stand-in.ts';

const escapeHtml = (value: string) =>
  value.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

const page = (body: string) => `<!doctype html>
<html lang="fr"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Connexion Google (démonstration locale)</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif; }
  body { max-width: 26rem; margin: 8vh auto; padding: 0 1.25rem; }
  h1 { font-size: 1.5rem; font-weight: 500; margin: 0 0 .25rem; }
  p { margin: 0 0 1.5rem; opacity: .7; }
  button, input { font: inherit; box-sizing: border-box; width: 100%; padding: .75rem 1rem;
    border: 1px solid #8886; border-radius: .5rem; background: none; color: inherit; }
  button { cursor: pointer; text-align: left; }
  button:hover { background: #8881; }
  button small { display: block; opacity: .7; }
  form { display: grid; gap: .75rem; margin-bottom: .75rem; }
  summary { cursor: pointer; padding: .75rem 0; }
  .main { background: #0b57d0; color: #fff; border: 0; text-align: center; }
  .main:hover { background: #0842a0; }
  .plain { border: 0; text-align: center; }
</style>
${body}</html>`;

const KNOWN: GoogleAccount[] = [
  { name: 'Awa Koné', email: 'awa.kone.google@example.com' },
  { name: 'Mariam Diallo', email: 'mariam.diallo.google@example.com' },
];

export function accountPage(asked: URLSearchParams, used: GoogleAccount[]): string {
  const action = escapeHtml(`?${asked}`);
  const more = KNOWN.filter(({ email }) => !used.some((account) => account.email === email));
  const accounts = [...used, ...more].map(
    ({ name, email }) => `<form method="post" action="${action}">
      <input type="hidden" name="name" value="${escapeHtml(name)}">
      <button name="email" value="${escapeHtml(email)}">${escapeHtml(name)}<small>${escapeHtml(email)}</small></button>
    </form>`,
  );
  return page(`
    <h1>Choisis un compte</h1>
    <p>Page de démonstration locale, à la place de celle de Google.</p>
    ${accounts.join('')}
    <details><summary>Utiliser un autre compte</summary>
      <form method="post" action="${action}">
        <input name="name" placeholder="Nom" aria-label="Nom" maxlength="100">
        <input name="email" type="email" placeholder="Adresse e-mail" aria-label="Adresse e-mail" required maxlength="254">
        <button class="main">Continuer</button>
      </form>
    </details>
    <form method="post" action="${action}"><button class="plain">Annuler</button></form>`);
}

/** Posts the reply to the client's page by itself, as the response mode "form_post" has it. */
export function formPostPage(target: string, reply: URLSearchParams): string {
  const fields = [...reply].map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escapeHtml(value)}">`,
  );
  return page(`<form method="post" action="${escapeHtml(target)}">${fields.join('')}
    <button class="main">Continuer</button></form>
    <script>document.forms[0].submit()</script>`);
}
