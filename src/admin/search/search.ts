/*
 * Builds the queries behind the console's lists and turns what the database returns into one row
 * shape. Searches and fixed lists go through `rowsQuery`, while browsing goes through
 * `procedurePages` and loads a page at a time. Account rows are put together from profiles,
 * account records and the author directory; rows for Pages, posts, comments and products come
 * mostly from a single procedure. Nothing is requested when a query is built: its function runs
 * once a component uses the options.
 */
import { queryOptions } from '@tanstack/react-query';
import { authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { readAsStaff } from '../roles';

// What the console searches and browses, all in the one row that `AdminSearchList` shows.

export interface AdminSearchRow {
  /**
   * Handed back when a row is pressed, and also the list key, so it must be unique within a list.
   * It belongs to whatever was searched: an account, a Page, a post, a comment or a product.
   */
  id: string;
  title: string;
  subtitle: string;
  avatarUri: string | null;
}

export type BrowseOrder = 'RECENT' | 'NAME';

/** "ALL", "FREE", or "PREMIUM" for whatever is paid. */
export type TierFilter = 'ALL' | 'FREE' | 'PREMIUM';

export const ADMIN_BROWSE_PAGE_SIZE = 10;

/**
 * Row limits passed to the database: the first for the plain searches, the second for searches by
 * plan and the lists of premium or suspended entries.
 */
const FOUND = 20;
const LISTED = 50;

/**
 * The shared prefix allows these queries to be invalidated together. Whatever changes the result
 * has to be in `queryKey`, such as the text and the tier, or two searches would share one cache
 * entry.
 */
export const rowsQuery = (queryKey: unknown[], queryFn: () => Promise<AdminSearchRow[]>) =>
  queryOptions({ queryKey: ['admin', 'search', ...queryKey], queryFn });

const named = (handle: string, status: string) => `@${handle} — ${status}`;

// Accounts -------------------------------------------------------------------------------------------------

/** By account id; null for those without a photo. */
async function fetchAccountAvatars(ids: (string | null)[]) {
  // Rows written by a Page can come without an account id. Those are dropped, and if none are left
  // the directory isn't asked.
  const refs = ids.filter((id) => id !== null).map((authorAccountId) => ({ authorAccountId }));
  const authors = refs.length > 0 ? await fetchAuthorDirectory(refs) : {};
  // Accepts null as well, so callers can pass a row's author id as it is. An id that the directory
  // doesn't have gives null.
  return (id: string | null) => authors[authorKey({ authorAccountId: id })]?.avatarUrl ?? null;
}

/**
 * The procedure decides who matches and in which order. Account records and photos are then
 * fetched for those ids and joined to the profiles.
 */
async function findAccounts(query: string, limit: number) {
  const profiles = unwrap(
    await supabase.rpc('search_profiles_by_name_or_handle', { p_query: query, p_limit: limit }),
  );
  // No match means no further requests.
  if (profiles.length === 0) return [];
  const ids = profiles.map((profile) => profile.account_id);
  // Both need only the ids, so they run side by side.
  const [accounts, avatarOf] = await Promise.all([
    readAsStaff(
      supabase.from('accounts').select('id, status, subscription_tier').in('id', ids).then(unwrap),
      'PERM-PEOPLE',
    ),
    fetchAccountAvatars(ids),
  ]);
  // Rows of an `in` filter come back in no promised order, so they are looked up by id instead of
  // by position.
  const accountOf = new Map(accounts.map((account) => [account.id, account]));
  // Goes by the profiles to keep the order of the search. A profile without a readable account
  // stays in, with `account` undefined, and its subtitle then shows "?".
  return profiles.map((profile) => ({
    ...profile,
    account: accountOf.get(profile.account_id),
    avatarUri: avatarOf(profile.account_id),
  }));
}

export const searchAdminAccounts = (query: string) =>
  rowsQuery(['accounts', query], async () =>
    (await findAccounts(query, FOUND)).map(
      ({ account_id, display_name, handle, account, avatarUri }) => ({
        id: account_id,
        title: display_name,
        subtitle: named(handle, account?.status ?? '?'),
        avatarUri,
      }),
    ),
  );

/** With the plan in place of the status. */
export const searchAdminAccountsForSubscription = (query: string, tier: TierFilter = 'ALL') =>
  rowsQuery(['account plans', query, tier], async () =>
    (await findAccounts(query, LISTED))
      .filter(({ account }) => tier === 'ALL' || account?.subscription_tier === tier)
      .map(({ account_id, display_name, handle, account, avatarUri }) => ({
        id: account_id,
        title: display_name,
        subtitle: named(handle, account?.subscription_tier ?? '?'),
        avatarUri,
      })),
  );

/** Rows of accounts that were found by something else than their names. */
async function withProfiles(accounts: { id: string; code: string }[]): Promise<AdminSearchRow[]> {
  // Spares two requests when the list is empty.
  if (accounts.length === 0) return [];
  const ids = accounts.map((account) => account.id);
  const [profiles, avatarOf] = await Promise.all([
    supabase.from('profiles').select('account_id, display_name, handle').in('account_id', ids),
    fetchAccountAvatars(ids),
  ]);
  // Profiles arrive in their own order, so they are looked up by id while the rows follow the
  // accounts as given, latest update first.
  const profileOf = new Map(unwrap(profiles).map((profile) => [profile.account_id, profile]));
  return accounts.map(({ id, code }) => {
    const profile = profileOf.get(id);
    return {
      id,
      title: profile?.display_name ?? id,
      subtitle: profile ? named(profile.handle, code) : code,
      avatarUri: avatarOf(id),
    };
  });
}

export const listPremiumAccounts = () =>
  rowsQuery(['premium accounts'], async () => {
    // The select renames the tier to `code`, the field that `withProfiles` puts after the handle.
    // The latest updated come first, at most 50.
    const accounts = await readAsStaff(
      supabase
        .from('accounts')
        .select('id, code:subscription_tier')
        .eq('subscription_tier', 'PREMIUM')
        .order('updated_at', { ascending: false })
        .limit(LISTED)
        .then(unwrap),
      'PERM-PEOPLE',
    );
    return withProfiles(accounts);
  });

export const listSuspendedAccounts = () =>
  rowsQuery(['suspended accounts'], async () => {
    // Here `code` is the status, so suspended and banned accounts can be told apart in one list.
    const accounts = await readAsStaff(
      supabase
        .from('accounts')
        .select('id, code:status')
        .in('status', ['SUSPENDED', 'BANNED'])
        .order('updated_at', { ascending: false })
        .limit(LISTED)
        .then(unwrap),
      'PERM-PEOPLE',
    );
    return withProfiles(accounts);
  });

/**
 * The order is part of the key, so each order keeps its own loaded pages and going back to one
 * doesn't mix them.
 */
export const listAdminAccountsPage = (order: BrowseOrder) =>
  procedurePages<AdminSearchRow>({
    queryKey: ['admin', 'search', 'all accounts', order],
    size: ADMIN_BROWSE_PAGE_SIZE,
    read: async (page) =>
      unwrap(await supabase.rpc('admin_list_accounts_page', { p_order: order, ...page })).map(
        ({ id, display_name, handle, status }) => ({
          id,
          title: display_name ?? (handle ? `@${handle}` : '—'),
          subtitle: handle ? named(handle, status) : status,
          avatarUri: null,
        }),
      ),
  });

// Pages ----------------------------------------------------------------------------------------------------

const findPages = async (filter: {
  /**
   * Null where Pages are listed by status and not by text.
   */
  p_query: string | null;
  p_limit: number;
  p_subscription_tier?: string | null;
  p_verification_status?: string;
}) => unwrap(await supabase.rpc('admin_search_pages', filter));

/**
 * Taken from the procedure's result, so a change in its columns shows up here as a type error.
 */
type FoundPage = Awaited<ReturnType<typeof findPages>>[number];

/**
 * Asks for just the four fields it uses, so rows of other procedures fit too. The caller chooses
 * what stands after the handle: the verification or the plan.
 */
const pageRow = (
  { id, name, handle, avatar_url }: Pick<FoundPage, 'id' | 'name' | 'handle' | 'avatar_url'>,
  code: string,
): AdminSearchRow => ({ id, title: name, subtitle: named(handle, code), avatarUri: avatar_url });

export const searchAdminPages = (query: string) =>
  rowsQuery(['pages', query], async () =>
    (await findPages({ p_query: query, p_limit: FOUND })).map((page) =>
      pageRow(page, page.verification_status),
    ),
  );

/** With the plan in place of the verification. */
export const searchAdminPagesForSubscription = (query: string, tier: TierFilter = 'ALL') =>
  rowsQuery(['page plans', query, tier], async () => {
    // The procedure takes null for no filter; "ALL" is a word of this module's own.
    const p_subscription_tier = tier === 'ALL' ? null : tier;
    const pages = await findPages({ p_query: query, p_limit: LISTED, p_subscription_tier });
    return pages.map((page) => pageRow(page, page.subscription_tier));
  });

export const listPremiumPages = () =>
  rowsQuery(['premium pages'], async () =>
    unwrap(await supabase.rpc('admin_list_premium_pages', { p_limit: LISTED })).map((page) =>
      pageRow(page, page.subscription_tier),
    ),
  );

export const listSuspendedPages = () =>
  rowsQuery(['suspended pages'], async () => {
    // No text, just the status: this reuses the search procedure to list suspended Pages, up to
    // 50.
    const pages = await findPages({
      p_query: null,
      p_limit: LISTED,
      p_verification_status: 'SUSPENDED',
    });
    return pages.map((page) => pageRow(page, page.verification_status));
  });

export const listAdminPagesPage = (order: BrowseOrder) =>
  procedurePages<AdminSearchRow>({
    queryKey: ['admin', 'search', 'all pages', order],
    size: ADMIN_BROWSE_PAGE_SIZE,
    // Browsed rows get a null photo in place of the field that `pageRow` expects.
    read: async (page) =>
      unwrap(await supabase.rpc('admin_list_pages_page', { p_order: order, ...page })).map((row) =>
        pageRow({ ...row, avatar_url: null }, row.verification_status),
      ),
  });

// Contents -------------------------------------------------------------------------------------------------

interface Written {
  id: string;
  author_name: string | null;
  author_handle: string | null;
  /**
   * Decides both the form of the title and where the photo comes from.
   */
  is_page: boolean;
  author_account_id: string | null;
  author_page_avatar_url: string | null;
  body: string | null;
}

async function writtenRows(found: Written[]): Promise<AdminSearchRow[]> {
  // One lookup for all rows. Pages bring their photo along in the row, so the directory serves
  // only the accounts.
  const avatarOf = await fetchAccountAvatars(found.map((row) => row.author_account_id));
  return found.map((row) => ({
    id: row.id,
    title: !row.author_name
      ? (row.author_handle ?? '—')
      : row.is_page
        ? row.author_name
        : `${row.author_name} (@${row.author_handle})`,
    subtitle: row.body ?? '',
    avatarUri: row.is_page ? row.author_page_avatar_url : avatarOf(row.author_account_id),
  }));
}

export const searchAdminPosts = (query: string) =>
  rowsQuery(['posts', query], async () =>
    writtenRows(
      unwrap(await supabase.rpc('admin_search_posts', { p_query: query, p_limit: FOUND })),
    ),
  );

export const searchAdminComments = (query: string) =>
  rowsQuery(['comments', query], async () =>
    writtenRows(
      unwrap(await supabase.rpc('admin_search_comments', { p_query: query, p_limit: FOUND })),
    ),
  );

/**
 * Products have no author to look up: the subtitle names the Page that offers them and the picture
 * is the product's own.
 */
export const searchAdminProducts = (query: string) =>
  rowsQuery(['products', query], async () =>
    unwrap(await supabase.rpc('admin_search_products', { p_query: query, p_limit: FOUND })).map(
      ({ id, name, page_name, page_handle, photo_url }) => ({
        id,
        title: name,
        subtitle: `${page_name} (@${page_handle})`,
        avatarUri: photo_url,
      }),
    ),
  );
