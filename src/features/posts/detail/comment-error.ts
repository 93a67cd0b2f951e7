import { classifySupabaseError, errorText, humanizeValidationError } from '#/core/errors';

/** Why a comment was refused: the app's own text, or else the backend's. */
export function commentErrorText(error: unknown): string {
  const message = error instanceof Error ? error.message : '';
  const reason = humanizeValidationError(message);
  const isReason = reason !== message && classifySupabaseError(message) === 'generic';
  return isReason ? reason.charAt(0).toUpperCase() + reason.slice(1) : errorText(error);
}
