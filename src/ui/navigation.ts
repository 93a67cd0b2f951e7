import { type Href, router } from 'expo-router';

/** Goes back, or replaces the screen by `route` if it was opened from a link. */
export function goBackOr(route: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(route);
}
