import { router, useNavigation } from 'expo-router';
import { useMoveOn } from '#/ui/navigation';
import type { CheckoutPendingParams } from './pending';

/**
 * Goes on to waiting for the payment, which takes the place of the whole checkout: "back" must not lead into the
 * filled form, from where the same would be paid once more.
 */
export function useOpenPending() {
  const navigation = useNavigation();
  const moveOn = useMoveOn();
  return (params: CheckoutPendingParams) => {
    // On a slow network people have often gone elsewhere meanwhile.
    if (!navigation.isFocused()) return;
    const pending = { pathname: '/(app)/(billing)/checkout/pending', params } as const;
    const goOn = () => router.replace(pending);
    const hasFormerSteps = (navigation.getState()?.routes.length ?? 0) > 1;
    if (hasFormerSteps) moveOn(pending, router.dismissAll, goOn);
    else goOn();
  };
}
