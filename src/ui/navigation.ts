import { type Href, router, useNavigationContainerRef } from 'expo-router';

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

/** Back to the feed as it was left: `dismissTo` would open a second one above a post that was opened from it. */
export function useBackToFeed() {
  const navigation = useNavigationContainerRef();
  return () =>
    navigation.dispatch({
      type: 'POP_TO',
      payload: { name: '(feed)', params: { screen: 'index', pop: true } },
    });
}
