import { Redirect } from 'expo-router';
import { mayEnterApp, useSessionStore } from '#/core/session';
import { hasLandingPage } from '#/platform/landing';
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export function StartScreen() {
  const isOpen = useSessionStore(mayEnterApp);
  const hasSession = useSessionStore((state) => !!state.session);
  if (isOpen) return <Redirect href="/(app)/(feed)" />;
  if (!hasSession && hasLandingPage) return <UnbuiltScreen fr="Bienvenue" en="Welcome" />;
  return null;
}
