import { useNavigation } from 'expo-router';
import { useEffect } from 'react';

let exitAllowed = false;

/** Lets the next removal of a blocked screen through: call it right before leaving one. */
export function allowBlockedScreenExit(): void {
  exitAllowed = true;
}

/** Keeps the person on this screen until the app itself leads away from it. */
export function useBlockBackNavigation(enabled = true): void {
  const navigation = useNavigation();
  useEffect(() => {
    if (!enabled) return;
    return navigation.addListener('beforeRemove', (event) => {
      if (exitAllowed) exitAllowed = false;
      else event.preventDefault();
    });
  }, [navigation, enabled]);
}
