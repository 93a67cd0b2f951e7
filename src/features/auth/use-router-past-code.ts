import { type ImperativeRouter, useNavigation, useRouter } from 'expo-router';
import { useMoveOn } from '#/ui/navigation';

/**
 * Leads on once a code was taken. Neither the form that asked for it, with what was typed there, nor a second copy of
 * the screen that the person came from may lie behind them.
 */
export function useRouterPastCode(): Pick<ImperativeRouter, 'replace'> {
  const router = useRouter();
  const navigation = useNavigation();
  const moveOn = useMoveOn();
  return {
    replace(to) {
      // As in `useRouterInPlace`.
      if (!navigation.isFocused()) return;
      const { index, routes } = navigation.getState()!;
      // Below a new account lies the sign-in screen, which its profile form then replaces.
      const area = routes.findLastIndex(({ name }) => name === '(app)' || name === '(auth)');
      const steps = area < 0 ? 1 : index - area;
      moveOn(
        to,
        () => router.dismiss(steps),
        () => router.dismissTo(to),
      );
    },
  };
}
