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
    return navigation.addListener('beforeRemove', (event) => {
      if (exitAllowed) exitAllowed = false;
      else event.preventDefault();
    });
  }, [navigation, enabled]);
}
