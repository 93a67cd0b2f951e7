import { queryOptions } from '@tanstack/react-query';
import i18next from 'i18next';
import { supabase } from './client';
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
  const distinct = [...new Set(ids)].filter((id): id is string => !!id);
  const slices: string[][] = [];
  for (let start = 0; start < distinct.length; start += IDS_PER_CALL) {
    slices.push(distinct.slice(start, start + IDS_PER_CALL));
  }
  return slices;
}

async function fetchAccounts(ids: string[]): Promise<AuthorDirectory> {
  const [profiles, accounts, photos] = await Promise.all([
    supabase.from('profiles').select('account_id, display_name, handle').in('account_id', ids),
    supabase.rpc('get_accounts_author_info_batch', { p_account_ids: ids }),
    supabase.rpc('get_account_photos_batch', { p_account_ids: ids }),
  ]);
  const accountOf = new Map(accounts.data?.map((row) => [row.id, row]));
  const photoOf = photos.data as Record<string, { avatar_url: string | null }> | null;
  const authors: AuthorDirectory = {};
  for (const { account_id: id, display_name, handle } of profiles.data ?? []) {
    const key = `account:${id}`;
    const known = cache.get(key);
    const avatarUrl = photos.error ? known?.avatarUrl : photoOf?.[id]?.avatar_url;
    // Without the status, keep what is known: the account may have been deleted.
    if (accounts.error && known) {
      authors[key] = { ...known, avatarUrl: avatarUrl ?? null };
      continue;
    }
    const account = accountOf.get(id);
    const suspended = ['SUSPENDED', 'BANNED', 'DELETED'].includes(account?.status ?? '');
    authors[key] = {
      name: account?.status === 'DELETED' ? i18next.t('common:deletedAccountName') : display_name,
      handle,
      avatarUrl: avatarUrl ?? null,
      isPage: false,
      suspended,
      isPremium: account?.subscription_tier === 'PREMIUM' && !suspended,
    };
  }
  return authors;
}

async function fetchPages(ids: string[]): Promise<AuthorDirectory> {
  const { data } = await supabase.rpc('get_pages_author_info', { p_page_ids: ids });
  const authors: AuthorDirectory = {};
  for (const page of data ?? []) {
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

/** Reads the names and photos of authors. Never fails: authors who can't be read are left out. */
export async function fetchAuthorDirectory(refs: AuthorRef[]): Promise<AuthorDirectory> {
  const cacheAtStart = cache;
  const parts = await Promise.all([
    ...slicesOf(refs.map((ref) => ref.authorAccountId)).map(fetchAccounts),
    ...slicesOf(refs.map((ref) => ref.authorPageId)).map(fetchPages),
  ]);
  const authors: AuthorDirectory = Object.assign({}, ...parts);
  // Somebody else may have signed in meanwhile, who may not see all of this.
  if (cache === cacheAtStart) rememberAuthorDirectory(authors);
  return authors;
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
