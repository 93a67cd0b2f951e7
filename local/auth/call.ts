import type { Backend } from '../backend.ts';
import type { AuthSettings } from './settings.ts';

/** One request to the authentication service, read and ready to be answered. */
export interface Call {
  backend: Backend;
  settings: AuthSettings;
  request: Request;
  url: URL;
  body: Record<string, unknown>;
  /** The moment at which the request is answered. */
  at: Date;
}

/** A text of the request's body; anything else counts as not given. */
export function text(call: Call, name: string): string {
  const value = call.body[name];
  return typeof value === 'string' ? value : '';
}

export function record(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
}

export const secondsAfter = (at: Date, seconds: number) => new Date(at.getTime() + seconds * 1000);

export const parseUrl = (value: string | null) =>
  value && URL.canParse(value) ? new URL(value) : null;
