import type { Href } from 'expo-router';
import type { AuthorRef } from './authors';

export const pageRoute = (id: string) =>
  ({ pathname: '/(app)/page/[id]', params: { id } }) as const;

/** The screen of a person or Page; null when neither is known. */
export function authorRoute({ authorAccountId, authorPageId }: AuthorRef): Href | null {
  if (authorPageId) return pageRoute(authorPageId);
  if (authorAccountId) return { pathname: '/(app)/account/[id]', params: { id: authorAccountId } };
  return null;
}
