import { type ImperativeRouter, useNavigation, useRouter } from 'expo-router';

/**
 * Leads on only from the screen that is still shown. People have often gone elsewhere before a reply comes, or
 * the guard has led a new account on to its profile: another step from here would wipe what they type there.
 */
export function useRouterInPlace(): Pick<ImperativeRouter, 'push' | 'replace'> {
  const router = useRouter();
  const navigation = useNavigation();
  return {
    push(...to) {
      if (navigation.isFocused()) router.push(...to);
    },
    replace(...to) {
      if (navigation.isFocused()) router.replace(...to);
    },
  };
}
