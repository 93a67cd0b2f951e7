import { queryOptions } from '@tanstack/react-query';
import i18next from 'i18next';
import { supabase } from './client';
import type { Database } from './database.gen';
import { queryClient } from './query';
import { onPersonLeaves } from './sign-out';

/** The author of a row. If both ids are set, the account is used. */
export interface AuthorRef {
  authorAccountId?: string | null;
  authorPageId?: string | null;
}

export interface AuthorInfo {
  name: string;
  handle: string;
  avatarUrl: string | null;
  isPage: boolean;
  suspended: boolean;
  isPremium: boolean;
}

export type AuthorDirectory = Record<string, AuthorInfo>;

/** Ids are part of a request's address, whose length is limited. */
const IDS_PER_CALL = 100;

let cache = new Map<string, AuthorInfo>();
onPersonLeaves(clearAuthorDirectoryCache);

export function authorKey({ authorAccountId, authorPageId }: AuthorRef): string {
  if (authorAccountId) return `account:${authorAccountId}`;
  return authorPageId ? `page:${authorPageId}` : 'unknown';
}

/** The id of the Page or account itself, which also picks the colour of an avatar without a photo. */
export const authorId = ({ authorAccountId, authorPageId }: AuthorRef): string | undefined =>
  authorAccountId ?? authorPageId ?? undefined;

export const getCachedAuthorInfo = (ref: AuthorRef) => cache.get(authorKey(ref));
export const getAllCachedAuthors = (): AuthorDirectory => Object.fromEntries(cache);

export function rememberAuthorDirectory(authors: AuthorDirectory): void {
  for (const [key, author] of Object.entries(authors)) cache.set(key, author);
}

export function clearAuthorDirectoryCache(): void {
  cache = new Map();
}

/** The distinct ids, in lists that are short enough for one request each. */
export function slicesOf(ids: (string | null | undefined)[]): string[][] {
  const all = distinct(ids);
  const slices: string[][] = [];
  for (let start = 0; start < all.length; start += IDS_PER_CALL) {
    slices.push(all.slice(start, start + IDS_PER_CALL));
  }
  return slices;
}

type Functions = Database['public']['Functions'];

/** What the backend tells of authors, see `get_authors`. */
export interface AuthorRows {
  accounts: (Functions['get_accounts_author_info_batch']['Returns'][number] & {
    name: string;
    handle: string;
    avatar_url: string | null;
  })[];
  pages: Functions['get_pages_author_info']['Returns'];
}

/**
 * Call before reading; what it returns makes authors of the reply, and remembers them unless the person has
 * left meanwhile: somebody else may have signed in, who may not see all of this.
 */
export function expectAuthors(): (reply: AuthorRows) => AuthorDirectory {
  const cacheAtStart = cache;
  return (reply) => {
    const authors = describeAuthors(reply);
    if (cache === cacheAtStart) rememberAuthorDirectory(authors);
    return authors;
  };
}

function describeAuthors({ accounts, pages }: AuthorRows): AuthorDirectory {
  const authors: AuthorDirectory = {};
  for (const { id, name, handle, status, subscription_tier, avatar_url } of accounts) {
    const suspended = ['SUSPENDED', 'BANNED', 'DELETED'].includes(status);
    authors[`account:${id}`] = {
      name: status === 'DELETED' ? i18next.t('common:deletedAccountName') : name,
      handle,
      avatarUrl: avatar_url,
      isPage: false,
      suspended,
      isPremium: subscription_tier === 'PREMIUM' && !suspended,
    };
  }
  for (const page of pages) {
    const suspended = page.verification_status === 'SUSPENDED';
    authors[`page:${page.id}`] = {
      name: page.name,
      handle: page.handle,
      avatarUrl: page.avatar_url,
      isPage: true,
      suspended,
      isPremium: (page.subscription_tier ?? 'FREE') !== 'FREE' && !suspended,
    };
  }
  return authors;
}

const distinct = (ids: (string | null | undefined)[]) =>
  [...new Set(ids)].filter((id): id is string => !!id);

/** Reads the names and photos of authors. Never fails: authors who can't be read are left out. */
export async function fetchAuthorDirectory(refs: AuthorRef[]): Promise<AuthorDirectory> {
  const takeAuthors = expectAuthors();
  const accounts = distinct(refs.map((ref) => ref.authorAccountId));
  const pages = distinct(refs.map((ref) => ref.authorPageId));
  if (accounts.length + pages.length === 0) return {};
  const { data } = await supabase.rpc('get_authors', {
    p_account_ids: accounts,
    p_page_ids: pages,
  });
  return data ? takeAuthors(data as unknown as AuthorRows) : {};
}

/** The same, for a screen; until it is read, all authors who are known already. */
export const authorsQuery = (refs: AuthorRef[]) =>
  queryOptions({
    queryKey: ['authors', [...new Set(refs.map(authorKey))].sort()],
    queryFn: async () => {
      if (refs.length > 0) await fetchAuthorDirectory(refs);
      return getAllCachedAuthors();
    },
    staleTime: 60_000,
    placeholderData: getAllCachedAuthors,
  });

/** Whatever names a person or Page reads them again, once they have another name or photo. */
export function authorChanged(): void {
  for (const key of ['authors', 'posts']) void queryClient.invalidateQueries({ queryKey: [key] });
}
