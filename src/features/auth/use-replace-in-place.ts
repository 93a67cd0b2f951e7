import { type ImperativeRouter, useNavigation, useRouter } from 'expo-router';

/**
 * Replaces the screen only while it is still shown. The guard may have led a new account on to its
 * profile meanwhile, and a second replacement there would wipe what is being typed.
 */
export function useReplaceInPlace(): Pick<ImperativeRouter, 'replace'> {
  const router = useRouter();
  const navigation = useNavigation();
  return {
    replace(...to) {
      if (navigation.isFocused()) router.replace(...to);
    },
  };
}
