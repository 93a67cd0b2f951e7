/*
 * Reads an account's own profile and its two totals as separate cached queries. The profile query
 * joins the account with its profile and photos and flattens them into one object, while the
 * totals are counted by the database. Both keys begin with 'own-profile' and the account id, so
 * invalidating that shorter key reaches the counts too.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount } from '#/core/errors';

/** A person as they see themselves. */
export interface Profile {
  accountId: string;
  handle: string;
  displayName: string;
  bio: string | null;
  avatarUrl: string | null;
  coverUrl: string | null;
  city: string | null;
  country: string | null;
  isVerified: boolean;
  createdAt: string;
  subscriptionTier: 'FREE' | 'PREMIUM';
}

async function fetchOwnProfile(accountId: string): Promise<Profile | null> {
  const account = unwrap(
    await supabase
      .from('accounts')
      .select(
        'subscription_tier, profiles(handle, display_name, bio, city, country, is_verified, created_at), profile_photos(avatar_url, cover_url)',
      )
      .eq('id', accountId)
      .maybeSingle(),
  );
  // A missing account and an account without a profile both give null, which is a result and not
  // an error. Missing photos alone only leave both picture fields null.
  if (!account?.profiles) return null;
  const { profiles: profile, profile_photos: photos } = account;
  return {
    accountId,
    handle: profile.handle,
    displayName: profile.display_name,
    bio: profile.bio,
    avatarUrl: photos?.avatar_url ?? null,
    coverUrl: photos?.cover_url ?? null,
    city: profile.city,
    country: profile.country,
    isVerified: profile.is_verified,
    createdAt: profile.created_at,
    subscriptionTier: account.subscription_tier,
  };
}

export interface ProfileCounts {
  posts: number;
  friends: number;
}

async function fetchOwnCounts(accountId: string): Promise<ProfileCounts> {
  // With head set, the count comes without rows. The const assertion keeps 'exact' a literal, as
  // select does not accept a plain string there.
  const count = { count: 'exact', head: true } as const;
  // Neither count needs the other, so they run together. The account can be on either side of a
  // friendship, hence the filter on both columns.
  const [posts, friends] = await Promise.all([
    supabase
      .from('posts')
      .select('id', count)
      .eq('author_account_id', accountId)
      .eq('status', 'PUBLISHED'),
    supabase
      .from('friendships')
      .select('id', count)
      .eq('status', 'ACCEPTED')
      .or(`account_a_id.eq.${accountId},account_b_id.eq.${accountId}`),
  ]);
  return { posts: unwrapCount(posts), friends: unwrapCount(friends) };
}

/** None when the account has no profile. */
export const ownProfileQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['own-profile', accountId],
    queryFn: () => fetchOwnProfile(accountId),
  });

export const ownCountsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['own-profile', accountId, 'counts'],
    queryFn: () => fetchOwnCounts(accountId),
  });
