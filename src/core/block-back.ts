import { useNavigation } from 'expo-router';
import { useEffect } from 'react';

let exitAllowed = false;

/** Lets the next removal of a blocked screen through: call it right before leading away from one. */
export function allowBlockedScreenExit(): void {
  exitAllowed = true;
}

/** Keeps the person on this screen until the app itself leads away from it. */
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
