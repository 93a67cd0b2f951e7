import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import i18n from '#/i18n';

export interface Requirements {
  needsTerms: boolean;
  needsPhone: boolean;
}

async function readRequirements(accountId: string): Promise<Requirements> {
  const { data } = await supabase
    .from('accounts')
    .select('terms_accepted_at, declared_phone')
    .eq('id', accountId)
    .maybeSingle();
  return { needsTerms: !data?.terms_accepted_at, needsPhone: !data?.declared_phone };
}

/** What the account has not given yet. What can't be read is asked for again: that does no harm. */
export const requirementsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['onboarding-requirements', accountId],
    queryFn: () => readRequirements(accountId),
  });

async function isHandleTaken(handle: string, accountId: string): Promise<boolean> {
  const { data } = await supabase
    .from('profiles')
    .select('account_id')
    .eq('handle', handle)
    .neq('account_id', accountId)
    .limit(1);
  return !!data?.length;
}

/** Whether somebody else has the handle. If that can't be read, the database refuses it later. */
export const handleTakenQuery = (handle: string, accountId: string) =>
  queryOptions({
    queryKey: ['handle-taken', accountId, handle],
    queryFn: () => isHandleTaken(handle, accountId),
  });

/** The Page that a code stands for; null when it stands for none. */
export async function resolveFollowCode(code: string) {
  const [page] = unwrap(await supabase.rpc('resolve_follow_code', { p_code: code }));
  return page ? { ...page, code } : null;
}

export type FollowedPage = NonNullable<Awaited<ReturnType<typeof resolveFollowCode>>>;

interface NewProfile {
  handle: string;
  displayName: string;
  gender: 'MALE' | 'FEMALE';
  /** Its French name. */
  country: string;
  followCode: string | null;
  termsAccepted: boolean;
  declaredPhone: string | null;
}

/** May be sent again: a profile that exists is left as it is. */
export async function createProfile(accountId: string, profile: NewProfile): Promise<void> {
  unwrap(
    await supabase.rpc('complete_onboarding_profile', {
      p_handle: profile.handle,
      p_display_name: profile.displayName,
      p_gender: profile.gender,
      p_follow_code: profile.followCode,
      p_age_confirmed: true,
      p_terms_accepted: profile.termsAccepted,
      p_declared_phone: profile.declaredPhone,
      // Pushes and e-mails are written in it.
      p_language: i18n.language,
    }),
  );
  const setCountry = () =>
    supabase
      .from('profiles')
      .update({ country: profile.country })
      .eq('account_id', accountId)
      .select('account_id')
      .single();
  // The profile stands without it, and the country can be set there later.
  if ((await setCountry()).error) await setCountry();
}
