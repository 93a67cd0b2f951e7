import type { Href } from 'expo-router';
import type { AuthorRef } from './authors';

/** The screen of a person or Page; null when neither is known. */
export function authorRoute({ authorAccountId, authorPageId }: AuthorRef): Href | null {
  if (authorPageId) return { pathname: '/(app)/page/[id]', params: { id: authorPageId } };
  if (authorAccountId) return { pathname: '/(app)/account/[id]', params: { id: authorAccountId } };
  return null;
}
