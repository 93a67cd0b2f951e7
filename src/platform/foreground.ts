import { AppState } from 'react-native';

/** Tells whenever the app comes to the front of the phone or leaves it. */
export function onForegroundChange(listener: (inFront: boolean) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
}
