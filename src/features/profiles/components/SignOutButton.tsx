/*
 * Signs out through the session store and moves to the sign-in screen only once that has
 * succeeded. The button stays busy after a success, as its screen is being replaced, and is freed
 * after a failure so that the person can try again.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { StyleProp, ViewStyle } from 'react-native';
import { errorText } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { showToast } from '#/ui/toast';

/** Signs out at once. Whoever signs in next begins at the feed, and not where the last person left. */
export function SignOutButton({ title, style }: { title?: string; style?: StyleProp<ViewStyle> }) {
  const { t } = useTranslation('feed');
  const signOut = useSessionStore((state) => state.signOut);
  const [isLeaving, setLeaving] = useState(false);
  const leave = async () => {
    setLeaving(true);
    try {
      await signOut();
      // Replacing takes this screen's place in the history, where a push would leave it there to
      // go back to.
      router.replace('/(auth)/signin');
    } catch (error) {
      setLeaving(false);
      showToast(errorText(error), 'danger');
    }
  };
  return (
    <Button
      compact
      kind="quietDanger"
      title={title ?? t('main.signOut')}
      busy={isLeaving}
      onPress={leave}
      style={style}
    />
  );
}
