/*
 * Ends the session and then leaves for the sign-in screen, with the button busy while that action
 * runs.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import type { StyleProp, ViewStyle } from 'react-native';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { useAction } from '#/ui/use-action';

/** Signs out at once, and opens the sign-in screen without a return path. */
export function SignOutButton({ title, style }: { title?: string; style?: StyleProp<ViewStyle> }) {
  const { t } = useTranslation('feed');
  const signOut = useSessionStore((state) => state.signOut);
  const leave = useAction(
    async () => {
      await signOut();
      // Reached only once signOut has resolved; if it throws, the person stays where they are.
      // Replacing takes the current screen out of the history.
      router.replace('/(auth)/signin');
    },
    { toast: true },
  );
  return (
    <Button
      compact
      kind="quietDanger"
      title={title ?? t('main.signOut')}
      busy={leave.busy}
      onPress={leave.run}
      style={style}
    />
  );
}
