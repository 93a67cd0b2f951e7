import { onlineManager } from '@tanstack/react-query';
import i18next from 'i18next';
import { ERROR_RULES, type ErrorKey } from './error-rules';

export type { ErrorKey };

/** The key, below "common:error.", of the text that tells a person what went wrong. */
export function classifySupabaseError(message: string | null | undefined): ErrorKey {
  if (!message) return 'generic';
  return ERROR_RULES.find(([pattern]) => pattern.test(message))?.[1] ?? 'generic';
}

/** A coded message without its code: "ERR-BEAUTY-001: nom trop court" reads "nom trop court". */
export function humanizeValidationError(message: string): string {
  return message.replace(/^ERR-[A-Z]+-\d+:\s*/, '');
}

/** The message in a failed server function's reply, else the error's own. */
export async function extractFunctionErrorMessage(error: unknown): Promise<string> {
  const reply = (error as { context?: Partial<Response> } | null | undefined)?.context;
  if (typeof reply?.json === 'function') {
    try {
      const body = await (reply.clone?.() ?? (reply as Response)).json();
      const message = body?.error?.message;
      if (typeof message === 'string' && message) return message;
    } catch {
      // Not JSON, or already read: the error's own message has to do.
    }
  }
  return error instanceof Error ? error.message : '';
}

interface ReplyError {
  message: string;
  name?: string;
  code?: string;
  details?: string | null;
}

/** What stands in front of a service answers so in its place when that is down. */
const UNAVAILABLE = [502, 503, 504];

/** An error that the backend returned. */
export class BackendError extends Error {
  readonly code?: string;
  readonly details?: string | null;

  constructor({ name, message, code, details }: ReplyError, status?: number) {
    super(status && UNAVAILABLE.includes(status) ? `ERR-NET-DOWN: ${message}` : message);
    // The client marks a lost connection only by the error's name.
    this.name = name ?? 'BackendError';
    this.code = code;
    this.details = details;
  }
}

type Reply = { data: unknown; error: ReplyError | null; status?: number };
type DataOf<R extends Reply> = Extract<R, { error: null }>['data'];

/** The data of a reply; a failed reply is thrown, so that no caller takes it for an empty one. */
export function unwrap<R extends Reply>(reply: R): DataOf<R> {
  if (reply.error) throw new BackendError(reply.error, reply.status);
  return reply.data;
}

/** `unwrap` for a procedure that returns JSON: only its SQL knows the shape. */
export const unwrapJson = <Shape>(reply: Reply): Shape => unwrap(reply) as Shape;

/** The result of a counting read. */
export function unwrapCount(reply: Reply & { count: number | null }): number {
  unwrap(reply);
  return reply.count ?? 0;
}

/** `unwrap` for a server function, whose own message has to be read from its reply. */
export async function unwrapFunction<T>(reply: { data: T | null; error: unknown }): Promise<T> {
  if (!reply.error) return reply.data as T;
  // Without a response, the cause has the network's own message, which is the useful one.
  const cause = (reply.error as { context?: unknown }).context;
  const message = await extractFunctionErrorMessage(cause instanceof Error ? cause : reply.error);
  // What the function said itself is the better answer.
  const status = message.startsWith('ERR-') ? undefined : (cause as Response | undefined)?.status;
  throw new BackendError({ message }, status);
}

/** Something in a form that has to be corrected. Its message is the text that the person reads. */
export class FormError extends Error {}

/** Whether something was asked for of which nobody knows if it was done. */
export const isUnanswered = (message: string | null | undefined) =>
  !!message?.includes('ERR-NET-UNANSWERED');

/** Whether a failure says nothing about what was asked for: no answer came, or nobody could look at it. */
export const isAnswerLost = (error: unknown) =>
  ['network', 'unavailable'].includes(classifySupabaseError(String(error)));

/** Whether the person lacks the right to what was asked for. */
export const isRefused = (message: string | null | undefined) =>
  /permissionDenied|NotPermitted$/.test(classifySupabaseError(message));

/** What to show for a failure, in the person's language; `generic` when nothing is known of it. */
export function errorText(error: unknown, generic?: string): string {
  if (error instanceof FormError) return error.message;
  const message = error instanceof Error ? String(error) : (error as ReplyError | null)?.message;
  const key = classifySupabaseError(message);
  if (isUnanswered(message)) return i18next.t('common:error.unanswered');
  if (key === 'network') return networkText();
  if (/^(generic|unavailable)$/.test(key) && generic) return generic;
  // Visitors have the texts of few errors.
  return i18next.t(`common:error.${key}`, { defaultValue: i18next.t('common:error.generic') });
}

/** The text for an unreachable backend, or for a device that is offline. */
const networkText = () =>
  i18next.t(`common:error.${onlineManager.isOnline() ? 'network' : 'offline'}`);
