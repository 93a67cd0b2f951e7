import { router, useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';
import { ignoreLateTaps, onBrowserBack } from '#/platform/late-taps';

/** On a busy phone the second of two taps arrives late. */
const SECOND_TAP_MS = 3000;

interface Routes {
  routes: readonly { state?: unknown }[];
}

const countScreens = (state: unknown): number =>
  (state as Routes | undefined)?.routes.reduce(
    (sum, route) => sum + 1 + countScreens(route.state),
    0,
  ) ?? 0;

const NONE = { address: '', at: 0 };
let last = NONE;
const { push } = router;

// Here and not in each button: whatever opens a screen, a double tap opens it once.
router.push = (href, options) => {
  const address = JSON.stringify(href);
  if (address === last.address && Date.now() - last.at < SECOND_TAP_MS) return;
  last = { address, at: Date.now() };
  push(href, options);
};

/** Lets a screen that was closed be opened again at once, and keeps second taps off a new one. */
export function useSingleTaps() {
  const navigation = useNavigationContainerRef();
  // The browser's back may bring a state with as many screens.
  useEffect(
    () =>
      onBrowserBack(() => {
        last = NONE;
      }),
    [],
  );
  useEffect(() => {
    let count = 0;
    return navigation.addListener('state', ({ data }) => {
      const before = count;
      count = countScreens(data.state);
      if (count > before) ignoreLateTaps();
      if (count < before) last = NONE;
    });
  }, [navigation]);
}
