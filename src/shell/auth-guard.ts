import { router, useSegments, useUnstableGlobalHref } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { allowBlockedScreenExit } from '#/core/block-back';
import { useRealtimeRefresh } from '#/core/realtime';
import { plainAddress } from '#/core/return-path';
import { refreshAccountStatus, useSessionStore } from '#/core/session';
import { hasLandingPage } from '#/platform/landing';
import { guardDecision } from './guard-decision';

function signIn(returnTo: string) {
  allowBlockedScreenExit();
  router.replace({ pathname: '/(auth)/signin', params: { returnTo } });
}

/** Keeps everybody on screens that fit their session and their account's status. */
export function useAuthGuard() {
  const { session, locked, accountStatus, isLoading, signOut } = useSessionStore();
  const segments: string[] = useSegments();
  const path = plainAddress(useUnstableGlobalHref());
  const userId = session?.user.id;

  useRealtimeRefresh(
    'account-suspension-guard',
    userId ? [{ table: 'accounts', filter: `id=eq.${userId}` }] : [],
    refreshAccountStatus,
  );

  const hasSession = !!session && !locked;
  const place = segments.join('/');
  const guard = useEffectEvent(() => {
    const decision = guardDecision(hasSession, accountStatus, { segments, path, hasLandingPage });
    if (decision.kind === 'go') {
      allowBlockedScreenExit();
      router.replace(decision.to);
    }
    if (decision.kind !== 'sign-in') return;
    if (!decision.signOutFirst) signIn(decision.returnTo);
    else {
      signOut()
        .catch(() => undefined)
        .then(() => signIn(decision.returnTo));
    }
  });
  // In the first render a phone's router still names the start, whatever the link has opened that started the app:
  // a decision on that would take the link's place.
  const [isPlaced, setPlaced] = useState(false);
  useEffect(() => setPlaced(true), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the decision is taken again whenever one of these changes.
  useEffect(() => {
    if (isPlaced && !isLoading) guard();
  }, [isPlaced, isLoading, hasSession, accountStatus, place, path]);

  const isSigningIn = segments[0] === '(auth)';
  // Codes and Google's reply are taken on screens outside the sign-in area: the next place counts.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another place is what it is about
  useEffect(() => {
    if (!isSigningIn) useSessionStore.setState({ isArriving: false });
  }, [isSigningIn, place]);
}
