import { Redirect } from 'expo-router';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { mayEnterApp, useSessionStore } from '#/core/session';
import { LandingPage } from '#/features/landing/LandingPage';
import { hasLandingPage } from '#/platform/landing';
import { useColors } from '#/ui/theme';

/** The start address: shows strangers the landing page and members their feed. */
export function SplashScreen() {
  const colors = useColors();
  const isOpen = useSessionStore(mayEnterApp);
  const isStranger = useSessionStore(({ session, isLoading }) => !session && !isLoading);
  if (isOpen) return <Redirect href="/(app)/(feed)" />;
  if (isStranger && hasLandingPage) return <LandingPage />;
  // The guard is about to open another screen.
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <ActivityIndicator size="large" color={colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
