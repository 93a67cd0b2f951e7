import {
  type Href,
  router,
  useIsFocused,
  useNavigation,
  useNavigationContainerRef,
} from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

/** Goes back, or replaces the screen by `route` if it was opened from a link. */
export function goBackOr(route: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(route);
}

/**
 * Leaves finished steps behind and goes on to another screen. `router.replace` would take along the
 * screens behind this one: they share its stack, and a screen of another area does not lie in that.
 */
export function useMoveOn() {
  const navigation = useNavigationContainerRef();
  return (route: Href, leave = router.back, goOn?: () => void) => {
    if (!router.canGoBack()) {
      router.replace(route);
      return;
    }
    // One after the other, or the steps would stay in the browser's history: what changes at once
    // is a single entry there.
    const stop = navigation.addListener('state', () => {
      stop();
      // By default nothing is opened twice: people may have come from there.
      setTimeout(goOn ?? (() => router.navigate(route)));
    });
    leave();
  };
}

/** `Redirect` to a screen of another area, with `useMoveOn`. */
export function MoveOn({ href }: { href: Href }) {
  const moveOn = useMoveOn();
  const isFocused = useIsFocused();
  const go = useEffectEvent(() => moveOn(href));
  useEffect(() => {
    if (isFocused) go();
  }, [isFocused]);
  return null;
}

/**
 * Back to the feed as it was left. Only one area of its name holds it: a post that is opened from elsewhere gets
 * another one. `dismissTo` would stop there, and open a second feed above the post.
 */
export function useBackToFeed() {
  const areas = useNavigation('/(app)');
  return () => {
    const { key, routes } = areas.getState()!;
    const feed = routes.find(({ name, state, params = {} }) => {
      // On phones an area has no state before somebody moves in it.
      const first = 'screen' in params ? params.screen : 'index';
      const screens = state?.routes.map((each) => each.name) ?? [first];
      return name === '(feed)' && screens.includes('index');
    });
    // Where the app was opened by another screen's address, none lies behind.
    if (!feed) {
      // Named outright: the area would else open again what a sign-in has led to.
      const params = { screen: 'index', params: {} };
      const anew = { index: 0, routes: [{ name: '(feed)', params }] };
      areas.dispatch({ type: 'RESET', target: key, payload: anew });
      return;
    }
    areas.dispatch({
      type: 'POP_TO',
      target: key,
      source: feed.key,
      payload: { name: '(feed)', params: { screen: 'index', pop: true } },
    });
  };
}
