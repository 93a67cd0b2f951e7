import { type Href, router } from 'expo-router';

/** Goes back; a screen opened from a link has nothing behind it and is replaced by `route`. */
export function goBackOr(route: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(route);
}
