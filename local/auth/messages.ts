import type { Backend } from '../backend.ts';
import type { Call } from './call.ts';
import { AuthError } from './errors.ts';

export type CodeType =
  | 'confirmation_token'
  | 'reauthentication_token'
  | 'recovery_token'
  | 'email_change_token_new'
  | 'email_change_token_current'
  | 'phone_change_token';

const TEXTS: Record<CodeType, { subject: string; reason: string; failure: string }> = {
  confirmation_token: {
    subject: 'Confirme ton compte',
    reason: 'Voici ton code pour confirmer ton compte',
    failure: 'Error sending confirmation email',
  },
  recovery_token: {
    subject: 'Ton code de connexion',
    reason: 'Voici ton code pour te connecter ou choisir un nouveau mot de passe',
    failure: 'Error sending recovery email',
  },
  email_change_token_new: {
    subject: 'Confirme ta nouvelle adresse',
    reason: 'Voici ton code pour confirmer ta nouvelle adresse e-mail',
    failure: 'Error sending email change email',
  },
  email_change_token_current: {
    subject: 'Confirme ton changement d’adresse',
    reason: 'Voici ton code pour accepter le changement de ton adresse e-mail',
    failure: 'Error sending email change email',
  },
  phone_change_token: {
    subject: 'Confirme ton numéro',
    reason: 'Voici ton code pour confirmer ton numéro',
    failure: 'Error sending phone change otp',
  },
  reauthentication_token: {
    subject: 'Confirme que c’est toi',
    reason: 'Voici ton code pour confirmer que c’est bien toi',
    failure: 'Error sending reauthentication email',
  },
};

const HOUR = 3_600_000;
const sentLately = new WeakMap<Backend, { kind: string; at: number }[]>();

function countAgainstLimit(call: Call, kind: 'email' | 'sms'): void {
  const now = call.at.getTime();
  const lately = (sentLately.get(call.backend) ?? []).filter(({ at }) => at > now - HOUR);
  if (lately.filter((sent) => sent.kind === kind).length >= call.settings.messagesPerHour) {
    throw new AuthError(429, `over_${kind}_send_rate_limit`, `${kind} rate limit exceeded`);
  }
  sentLately.set(call.backend, [...lately, { kind, at: now }]);
}

/** Sends a one-time code to an address, or to a number when it has no "@". */
export function sendMessage(call: Call, type: CodeType, to: string, code: string): void {
  const kind = to.includes('@') ? 'email' : 'sms';
  countAgainstLimit(call, kind);
  const { subject, reason, failure } = TEXTS[type];
  const minutes = Math.round(call.settings.codeSeconds / 60);
  const body =
    kind === 'sms'
      ? `${code} est ton code. Ne le donne à personne.`
      : `${reason} : ${code}\n\nIl est valable ${minutes} minutes. Ne le donne à personne. ` +
        'Si tu n’as rien demandé, ignore ce message.';
  const address = kind === 'sms' ? `+${to}` : to;
  try {
    call.backend.outbox.send({ kind, to: address, subject, body, code }, call.at.getTime());
  } catch {
    throw new AuthError(500, 'unexpected_failure', failure);
  }
}

const WARNINGS = {
  email: ['Ton adresse e-mail a changé', 'L’adresse e-mail de ton compte vient d’être changée'],
  phone: ['Ton numéro a changé', 'Le numéro de téléphone de ton compte vient d’être changé'],
} as const;

/** Tells whoever reads the former address what was changed, and where to turn. What changed stands without it. */
export function sendWarning(call: Call, changed: keyof typeof WARNINGS, to: string): void {
  const [subject, what] = WARNINGS[changed];
  const help = `${call.backend.url}/account-recovery`;
  const body = `${what}.\n\nSi ce n’est pas toi, écris tout de suite au Support : ${help}`;
  try {
    call.backend.outbox.send({ kind: 'email', to, subject, body }, call.at.getTime());
  } catch (error) {
    console.error('auth: a warning was not sent:', (error as Error).message);
  }
}
