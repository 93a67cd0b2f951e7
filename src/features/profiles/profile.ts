import { queryOptions } from '@tanstack/react-query';
import { authorChanged } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount, unwrapJson } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';
import type { ProfileColumns } from './edit/profile-form';
import { fetchFriends } from './friends/friends';
import { formerPhotosQuery, type PhotoKind } from './photos/former-photos';

interface Photos {
  avatar_url: string | null;
  cover_url: string | null;
}

async function fetchProfile(accountId: string) {
  if (!isId(accountId)) return null;
  const [row, details, photos, accounts] = await Promise.all([
    supabase
      .from('profiles')
      .select('account_id, handle, display_name, is_verified, created_at')
      .eq('account_id', accountId)
      .maybeSingle(),
    supabase.rpc('get_profile_details', { p_account_id: accountId }),
    supabase.rpc('get_account_photos', { p_account_id: accountId }),
    supabase.rpc('get_accounts_author_info_batch', { p_account_ids: [accountId] }),
  ]);
  const profile = unwrap(row);
  const { avatar_url = null, cover_url = null } = unwrapJson<Photos | null>(photos) ?? {};
  const [account] = unwrap(accounts);
  // None for whom the person blocked.
  const [{ bio, city, country } = { bio: null, city: null, country: null }] = unwrap(details);
  const isSanctioned = account?.status === 'SUSPENDED' || account?.status === 'BANNED';
  return (
    profile && {
      ...profile,
      bio,
      city,
      country,
      avatar_url,
      cover_url,
      is_deleted: account?.status === 'DELETED',
      is_premium: account?.subscription_tier === 'PREMIUM' && !isSanctioned,
    }
  );
}

/** A profile with the photos that the signed-in person may see. */
export type Profile = NonNullable<Awaited<ReturnType<typeof fetchProfile>>>;

/** Null when the account does not exist or has no profile yet. */
export const profileQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['profile', accountId],
    queryFn: () => fetchProfile(accountId),
  });

const count = { count: 'exact', head: true } as const;

/** The numbers in the head of a profile. */
export const profileCountsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['profile', accountId, 'counts'],
    queryFn: async () => {
      const [posts, following, friends] = await Promise.all([
        supabase
          .from('posts')
          .select('id', count)
          .eq('author_account_id', accountId)
          .eq('status', 'PUBLISHED'),
        supabase
          .from('follows')
          .select('id', count)
          .eq('follower_account_id', accountId)
          .not('target_page_id', 'is', null),
        fetchFriends(accountId, 0, 0),
      ]);
      return {
        posts: unwrapCount(posts),
        following: unwrapCount(following),
        friends: friends.totalCount,
      };
    },
  });

export type ProfileCounts = Awaited<
  ReturnType<NonNullable<ReturnType<typeof profileCountsQuery>['queryFn']>>
>;

/** Shows what was saved at once, and reloads the rest without waiting for it. */
function showSaved(accountId: string, saved: Partial<Profile>) {
  const { queryKey } = profileQuery(accountId);
  queryClient.setQueryData(queryKey, (profile) => profile && { ...profile, ...saved });
  void queryClient.invalidateQueries({ queryKey });
  authorChanged();
}

/** Saves other photos, or none. The database moves the former ones to the album. */
async function savePhotos(accountId: string, photos: Partial<Photos>) {
  unwrap(
    await supabase
      .from('profile_photos')
      .upsert({ ...photos, account_id: accountId }, { onConflict: 'account_id' }),
  );
  showSaved(accountId, photos);
  void queryClient.invalidateQueries(formerPhotosQuery({ authorAccountId: accountId }));
}

export const savePhoto = (accountId: string, kind: PhotoKind, photo: string | null) =>
  savePhotos(accountId, { [`${kind}_url`]: photo });

/** Saves the photos first. Saving them again after a failure adds nothing to the album. */
export async function saveProfile(
  accountId: string,
  change: Partial<ProfileColumns>,
  photos: Partial<Photos>,
) {
  if (Object.keys(photos).length > 0) await savePhotos(accountId, photos);
  if (Object.keys(change).length === 0) return;
  unwrap(
    await supabase
      .from('profiles')
      .update(change)
      .eq('account_id', accountId)
      .select('account_id')
      .single(),
  );
  showSaved(accountId, change);
}
