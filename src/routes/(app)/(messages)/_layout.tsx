/*
 * Stacks the messaging screens without headers, and presents the forward screen as a modal.
 */
import { Stack } from 'expo-router';
import { screenBoundary } from '#/ui/ScreenBoundary';

export default function Layout() {
  return (
    <Stack screenLayout={screenBoundary} screenOptions={{ headerShown: false }}>
      <Stack.Screen name="forward" options={{ presentation: 'modal' }} />
    </Stack>
  );
}
