import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { router, useGlobalSearchParams, useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useIdentityStore } from '#/core/actor';
import { allowBlockedScreenExit } from '#/core/block-back';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { useRealtimeRefresh } from '#/core/realtime';
import { useSessionStore } from '#/core/session';
import i18n from '#/i18n';
import { showToast } from '#/ui/toast';
import { type Move, type PageRef, quotaMove, suspensionMove } from './page-standing';

async function fetchMemberPageIds(accountId: string): Promise<string[]> {
  const rows = unwrap(
    await supabase
      .from('page_members')
      .select('page_id')
      .eq('account_id', accountId)
      .not('accepted_at', 'is', null)
      .order('page_id'),
  );
  return rows.map((row) => row.page_id);
}

async function fetchSuspendedPages(pageIds: string[]): Promise<PageRef[]> {
  return unwrap(
    await supabase
      .from('pages')
      .select('id, name')
      .in('id', pageIds)
      .eq('verification_status', 'SUSPENDED'),
  );
}

async function fetchQuotaHiddenPages(pageIds: string[]): Promise<PageRef[]> {
  const standing: { page_id: string; visible: boolean }[] = unwrap(
    await supabase.rpc('get_pages_quota_status', { p_page_ids: pageIds }),
  );
  const hidden = standing.filter((row) => !row.visible).map((row) => row.page_id);
  if (hidden.length === 0) return [];
  return unwrap(await supabase.from('pages').select('id, name').in('id', hidden));
}

function follow(move: Move | null) {
  if (!move) return;
  // One notice may take the place of another.
  allowBlockedScreenExit();
  if (move.kind === 'feed') {
    router.replace('/(app)/(feed)');
  } else {
    const params = { pageId: move.page.id, pageName: move.page.name };
    router.replace({ pathname: `/(app)/(modals)/${move.kind}`, params });
  }
}

/** Leads to the notice of a Page that was suspended, or that the person's plan no longer covers. */
export function usePageSuspensionGuard() {
  const userId = useSessionStore((state) => state.session?.user.id);
  // A read that fails keeps the last answer, so no notice is lifted by a bad network.
  const members = useQuery({
    queryKey: ['guard', 'member-pages', userId],
    queryFn: () => fetchMemberPageIds(userId!),
    enabled: !!userId,
  });
  const pageIds = members.data ?? [];
  const hasPages = pageIds.length > 0;
  const suspended = useQuery({
    queryKey: ['guard', 'suspended-pages', pageIds],
    queryFn: () => fetchSuspendedPages(pageIds),
    enabled: hasPages,
  });
  const hidden = useQuery({
    queryKey: ['guard', 'quota-hidden-pages', pageIds],
    queryFn: () => fetchQuotaHiddenPages(pageIds),
    enabled: hasPages,
  });
  const refreshStatus = () => {
    if (!hasPages) return;
    void suspended.refetch();
    void hidden.refetch();
  };

  const own = (table: string, column: string) =>
    userId ? [{ table, filter: `${column}=eq.${userId}` }] : [];
  useRealtimeRefresh(
    'page-suspension-guard-memberships',
    own('page_members', 'account_id'),
    members.refetch,
  );
  useRealtimeRefresh(
    'page-suspension-guard-status',
    hasPages ? [{ table: 'pages', filter: `id=in.(${pageIds.join(',')})` }] : [],
    refreshStatus,
  );
  useRealtimeRefresh('page-suspension-guard-quota', own('accounts', 'id'), refreshStatus);
  useRealtimeRefresh(
    'page-suspension-guard-limit',
    hasPages
      ? [{ table: 'tier_limits', filter: 'limit_key=eq.PAGES_PER_PROFILE', event: 'UPDATE' }]
      : [],
    refreshStatus,
  );

  useReturnToProfile(members);

  const none: PageRef[] | undefined = members.data && !hasPages ? [] : undefined;
  useRedirects(none ?? suspended.data, none ?? hidden.data);
}

/** Whoever is no longer on the team of the Page that they act as is themselves again. */
function useReturnToProfile({ data, refetch }: UseQueryResult<string[]>) {
  const { active, setActive } = useIdentityStore();
  const removedFrom =
    data && active.type === 'PAGE' && !data.includes(active.pageId) ? active : undefined;
  useEffect(() => {
    if (!removedFrom) return;
    let isCurrent = true;
    // A Page may be newer than the last answer.
    void refetch().then(({ data: pageIds, isError }) => {
      if (!isCurrent || isError || pageIds?.includes(removedFrom.pageId)) return;
      setActive({ type: 'PROFILE' });
      showToast(
        i18n.t('pages:switchProfile.removedFromTeam', { name: removedFrom.pageName }),
        'info',
      );
    });
    return () => {
      isCurrent = false;
    };
  }, [removedFrom, refetch, setActive]);
}

function useRedirects(suspended: PageRef[] | undefined, hidden: PageRef[] | undefined) {
  const active = useIdentityStore((state) => state.active);
  const segments: string[] = useSegments();
  const { id } = useGlobalSearchParams<{ id?: string }>();
  /** Suspensions that the person knows of; those older than this visit count as known. */
  const seen = useRef<Set<string> | null>(null);

  const redirect = useEffectEvent(() => {
    if (!suspended) return;
    const ids = suspended.map((page) => page.id);
    seen.current = new Set(seen.current ? ids.filter((known) => seen.current?.has(known)) : ids);
    const whereabouts = { segments, id, active };
    const move = suspensionMove(suspended, seen.current, whereabouts);
    if (move?.kind === 'page-suspended') seen.current.add(move.page.id);
    if (move || suspended.length > 0) follow(move);
    else if (hidden) follow(quotaMove(hidden, whereabouts));
  });
  const place = segments.join('/');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the way is chosen again whenever one of these changes.
  useEffect(() => redirect(), [suspended, hidden, active, place, id]);
}
