import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText } from '#/core/errors';
import { mayEnterApp, routeAfterAuthenticated, useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadingState } from '#/ui/states';
import { AuthScreen } from './components/AuthScreen';
import { isMobileState } from './google/rules';
import {
  completeMobileIdTokenSignIn,
  completeOAuthExchange,
  oauthErrorKey,
} from './google/sign-in';
import { useRouterInPlace } from './use-router-in-place';

/** Where Google's page leads back to. */
export function AuthCallbackScreen() {
  const { t } = useTranslation(['auth', 'common']);
  const router = useRouterInPlace();
  const reply = useLocalSearchParams<Record<string, string>>();
  const isSignedIn = useSessionStore(mayEnterApp);
  const [error, setError] = useState<string | null>(null);

  async function complete() {
    const result = await (isMobileState(reply.state)
      ? completeMobileIdTokenSignIn({
          state: reply.state,
          idToken: reply.id_token ?? null,
          error: reply.error ?? null,
        })
      : completeOAuthExchange({
          code: reply.code,
          error: reply.error,
          errorDescription: reply.error_description,
        }));
    if (result.status === 'success') {
      await routeAfterAuthenticated(result.session, result.returnTo, router);
    } else if (result.status === 'cancelled') {
      router.replace('/(auth)/signin');
    } else {
      setError(t(`common:error.${oauthErrorKey(result.message)}`));
    }
  }
  const completeOnce = useEffectEvent(() => {
    complete().catch((failure) => setError(errorText(failure)));
  });
  useEffect(() => completeOnce(), []);

  if (!error) return <LoadingState label={t('authCallback.title')} />;
  return (
    <AuthScreen icon="alert-circle-outline" tone="danger" title={t('authCallback.errorTitle')}>
      <ErrorTooltip message={error} />
      <Button
        title={t(isSignedIn ? 'common:continue' : 'authCallback.backButton')}
        onPress={() => router.replace(isSignedIn ? '/(app)/(feed)' : '/(auth)/signin')}
      />
    </AuthScreen>
  );
}
