import { useNavigation } from 'expo-router';
import { useEffect } from 'react';

let exitAllowed = false;

/** Allows the next exit from a blocked screen: call it right before navigating away. */
export function allowBlockedScreenExit(): void {
  exitAllowed = true;
}

/** Blocks going back from this screen until `allowBlockedScreenExit` is called. */
export function useBlockBackNavigation(enabled = true): void {
  const navigation = useNavigation();
  useEffect(() => {
    if (!enabled) return;
    // What was allowed before this screen opened was not meant for it.
    exitAllowed = false;
    const stopBlocking = navigation.addListener('beforeRemove', (event) => {
      if (exitAllowed) exitAllowed = false;
      else event.preventDefault();
    });
    // An exit to a screen on top removes nothing: it must not count for "back" later.
    const stopWatching = navigation.addListener('focus', () => {
      exitAllowed = false;
    });
    return () => {
      stopBlocking();
      stopWatching();
    };
  }, [navigation, enabled]);
}
