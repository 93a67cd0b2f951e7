import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { router, useGlobalSearchParams, useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { allowBlockedScreenExit } from '#/core/block-back';
import { queryClient } from '#/core/query';
import { type RealtimeRefreshSpec, useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';
import { pageMembershipQuery } from '#/features/pages/manage-access';
import {
  hiddenPagesQuery,
  type ManagedPage,
  managedPagesQuery,
} from '#/features/pages/managed-pages';
import i18n from '#/i18n';
import { showToast } from '#/ui/toast';
import { textsLostBy } from '#/ui/typed-texts';
import { showLostTexts } from './LostTexts';
import { type Move, type PageRef, quotaMove, suspensionMove } from './page-standing';

function follow(move: Move | null) {
  if (!move) return;
  // One notice may take the place of another.
  allowBlockedScreenExit();
  if (move.kind === 'feed') {
    router.replace('/(app)/(feed)');
  } else {
    const params = { pageId: move.page.id, pageName: move.page.name };
    const leave = () => router.replace({ pathname: `/(app)/(modals)/${move.kind}`, params });
    void textsLostBy(leave).then((texts) => showLostTexts({ texts }));
  }
}

/** Leads to the notice of a Page that was suspended, or that the person's plan no longer covers. */
export function usePageSuspensionGuard() {
  const userId = useAccountId();
  // A read that fails keeps the last result, so no notice is lifted by a bad network.
  const pages = useQuery({ ...managedPagesQuery(userId ?? ''), enabled: !!userId });
  const pageIds = pages.data?.map(({ id }) => id) ?? [];
  const hidden = useQuery({ ...hiddenPagesQuery(pageIds), enabled: pages.isSuccess });
  const watched: RealtimeRefreshSpec[] = [
    { table: 'page_members', filter: `account_id=eq.${userId}` },
    { table: 'accounts', filter: `id=eq.${userId}` },
  ];
  if (pageIds.length > 0) {
    watched.push(
      { table: 'pages', filter: `id=in.(${pageIds.join(',')})` },
      { table: 'tier_limits', filter: 'limit_key=eq.PAGES_PER_PROFILE', event: 'UPDATE' },
    );
  }
  useRealtimeRefresh('page-suspension-guard', userId ? watched : [], () => {
    void pages.refetch();
    void hidden.refetch();
  });

  useReturnToProfile(userId ?? '', pages);
  useForgetLeftPages(pages.data);
  useNewNames(pages.data);
  useRedirects(
    pages.data?.filter((page) => page.verification_status === 'SUSPENDED'),
    hidden.data && pages.data?.filter(({ id }) => hidden.data.includes(id)),
  );
}

/** Reads anew what is shown of a Page: some of it, such as who ordered what, is for its team alone. */
const forgetPage = (id: string) =>
  void queryClient.resetQueries({
    predicate: ({ queryKey }) => JSON.stringify(queryKey).includes(id),
  });

/** Also takes the Page's orders from the screen of somebody who was acting as themselves. */
function useForgetLeftPages(pages: ManagedPage[] | undefined) {
  const known = useRef<string[]>([]);
  useEffect(() => {
    if (!pages) return;
    const ids = pages.map(({ id }) => id);
    for (const id of known.current) {
      const isLeft = !ids.includes(id);
      // Whoever acts as the Page first keeps what they were writing.
      if (isLeft && !isActingAsPage(useIdentityStore.getState().active, id)) forgetPage(id);
    }
    known.current = ids;
  }, [pages]);
}

/** Whoever is no longer on the team of the Page that they act as is themselves again. */
function useReturnToProfile(userId: string, { data, refetch }: UseQueryResult<ManagedPage[]>) {
  const { active, setActive } = useIdentityStore();
  const isMember = !data || data.some(({ id }) => isActingAsPage(active, id));
  const removedFrom = active.type === 'PAGE' && !isMember ? active : undefined;
  useEffect(() => {
    if (!removedFrom) return;
    let isCurrent = true;
    // A Page may be newer than the last read.
    void refetch().then(({ data: now, isError }) => {
      if (!isCurrent || isError || now?.some(({ id }) => id === removedFrom.pageId)) return;
      const reason = i18n.t('pages:switchProfile.removedFromTeam', { name: removedFrom.pageName });
      const leave = () => {
        forgetPage(removedFrom.pageId);
        // Or an open screen of the Page would still offer to act as it.
        queryClient.setQueryData(pageMembershipQuery(userId, removedFrom.pageId).queryKey, null);
        setActive({ type: 'PROFILE' });
      };
      void textsLostBy(leave).then((texts) => showLostTexts({ reason, texts }));
      showToast(reason, 'info');
    });
    return () => {
      isCurrent = false;
    };
  }, [userId, removedFrom, refetch, setActive]);
}

/** The Page that somebody acts as may get another name or photo, also from a colleague. */
function useNewNames(pages: ManagedPage[] | undefined) {
  const { active, setActive } = useIdentityStore();
  const page = pages?.find(({ id }) => isActingAsPage(active, id));
  const { id: pageId, name: pageName, avatar_url: pageAvatarUrl = null } = page ?? {};
  useEffect(() => {
    if (!pageId || !pageName) return;
    const now = useIdentityStore.getState().active;
    if (now.type !== 'PAGE' || now.pageId !== pageId) return;
    if (now.pageName === pageName && now.pageAvatarUrl === pageAvatarUrl) return;
    setActive({ type: 'PAGE', pageId, pageName, pageAvatarUrl });
  }, [pageId, pageName, pageAvatarUrl, setActive]);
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
